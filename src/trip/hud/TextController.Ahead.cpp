// The list of what lies ahead: the nearest item on top, the others dimmed by their rank.
#include "trip/hud/TextController.h"
#include "network/followers/TrainController.h"
#include "network/signals/SpeedLimitManager.h"
#include "platform/interface/Tweens.h"
#include "stage/Stage.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

namespace {

// Ranks 0 to 3 get an opacity of 1, 0.7, 0.4 and 0.1.
constexpr float dimmingPerRank = 0.3f;

std::size_t indexOf(TrackItemType type) { return static_cast<std::size_t>(type); }

}  // namespace

TextTypes TextController::GetTextTypeForTrackItem(TrackItemType type) {
  switch (type) {
    case TrackItemType::trackchange:
      return TextTypes::upcomingSwitch;
    case TrackItemType::speedlimit:
      return TextTypes::upcomingLimit;
    case TrackItemType::station:
      return TextTypes::upcomingStation;
    case TrackItemType::Signal:
      return TextTypes::upcomingSignal;
    default:
      return TextTypes::none;
  }
}

// The result points into trackItemData, so use it before the list changes again. It is null for an
// item that is not listed.
const TrackItemList* TextController::GetAvailableItem(Ref<TrackItem> item) const {
  if (!item) return nullptr;
  auto found = std::ranges::find(trackItemData, item->id, &TrackItemList::trackItemId);
  return found == trackItemData.end() ? nullptr : &*found;
}

// Building it ---------------------------------------------------------------------------------------------------------

void TextController::onTrackItemCrossed(Ref<TrackItem> item) {
  // The train also passes what is not listed: signals that face the other way, platforms at which it does not call.
  if (GetAvailableItem(item)) DisableTrackItem(item);
  // Rebuilds the list even if the item was not on it, since the driver's next items and distances
  // may have changed.
  StartLeftPartDataCoroutine(0);
}

void TextController::DisableTrackItem(Ref<TrackItem> item) {
  if (!item) return;
  std::erase_if(trackItemData, [&](const TrackItemList& entry) { return entry.trackItemId == item->id; });
  // The station stays: the driver may still stop, or set back, a little past its stop point.
  if (item->trackItemType != TrackItemType::station)
    slot(GetTextTypeForTrackItem(item->trackItemType)).object().setActive(false);
}

void TextController::StartLeftPartDataCoroutine(int delay) {
  // Requests made while a rebuild is waiting are dropped, along with their delay. Nothing is lost,
  // because the waiting one reads the driver's data only after its own delay.
  if (!leftPartDataCore) leftPartDataCore = start(UpdateLeftPartData(delay));
}

Sequence TextController::UpdateLeftPartData(int delay) {
  co_await seconds(delay);
  // Cleared ahead of the early return below; a handle left set would block later rebuilds.
  leftPartDataCore = nullptr;
  if (!trackItemDisplayed) co_return;  // trains detect items before the HUD is set up
  trackItemData.clear();
  for (TrackItemType type : {TrackItemType::trackchange, TrackItemType::station, TrackItemType::Signal}) listItem(type);
  listLimit();
  // The ranking loop has no end of its own, so the old one must stop before another starts on the
  // same list.
  lowToHighSpeedLimit.stop();
  lowToHighSpeedLimit = start(LowToHighSpeedLimit());
}

void TextController::listItem(TrackItemType type) {
  Ref<TrackItem> item =
      type == TrackItemType::Signal ? driver().nextSignal() : driver().stored_track_item[indexOf(type)];
  // Items at or behind the train, or beyond the horizon, are not listed and their row is hidden.
  // The station's row is left as it is.
  float distance = driver().dist_to_trackitem[indexOf(type)];
  if (item && distance > 0 && distance < horizon)
    trackItemData.add({distance, item->id, type});
  else if (type != TrackItemType::station)
    slot(GetTextTypeForTrackItem(type)).object().setActive(false);
}

// The next limit begins where the current zone ends, so the entry carries the zone's id and the
// distance to that point.
void TextController::listLimit() {
  SpeedLimitManager& zones = *follower().speedLimitManager;
  const SpeedLimitData* zone = zones.GetSpeedLimit();
  // The last zone ends where the train stops: no limit follows on this leg.
  if (zone && zone->distance < zones.distanceToStation)
    trackItemData.add({static_cast<float>(zones.NextSpeedLimitDistance()), zone->id, TrackItemType::speedlimit});
  else
    slot(TextTypes::upcomingLimit).object().setActive(false);
}

// Ranking it ----------------------------------------------------------------------------------------------------------

Sequence TextController::LowToHighSpeedLimit() {
  // Sorted once per rebuild. The loop below does not update these distances, so the order holds
  // until the next rebuild starts this sequence anew.
  std::ranges::sort(trackItemData, {}, &TrackItemList::distance);
  for (bool first = true;; first = false) {
    // The first pass runs even in a standing train, so that a new list appears at once; later
    // passes, 2 s apart, need it to move. They go from the farthest entry to the nearest because
    // showRanked puts each row in front of the others: with three entries the places run 2, 1, 0,
    // and the nearest ends on top.
    if (first || PlayerTrainManager::speed > 0)
      for (int place = trackItemData.count() - 1; place >= 0; --place) rank(trackItemData[place], place);
    co_await seconds(2);
  }
}

void TextController::rank(const TrackItemList& entry, int place) {
  TextTypes type = GetTextTypeForTrackItem(entry._trackItemType);
  std::size_t index = indexOf(entry._trackItemType);
  switch (entry._trackItemType) {
    case TrackItemType::trackchange:
      // Farther away its slot has no text yet.
      if (!driver().stored_track_item[index] || driver().dist_to_trackitem[index] >= switchShownWithin) return;
      break;
    case TrackItemType::speedlimit:
      // Without a current limit neither of the two limit rows is refreshed. Otherwise both get the
      // same place and so the same dimming.
      if (driver().current_speedlimit <= 0) return;
      showRanked(TextTypes::currentspeedLimit, place);
      FeedTextValue(TextTypes::currentspeedLimit);
      break;
    case TrackItemType::Signal:
      refreshSignalLights();
      break;
    default:
      break;
  }
  // The text is written before the row is shown, so it does not appear with an old value.
  FeedTextValue(type);
  showRanked(type, place);
}

void TextController::showRanked(TextTypes type, int place) {
  TextData& shown = slot(type);
  Ref<SceneObject> row = &shown.object();
  // These two rows keep their position in the panel; the others move to the front.
  bool fixedPlace = type == TextTypes::currentspeedLimit || type == TextTypes::upcomingStation;
  if (!fixedPlace && row->siblingIndex() != 0) row->setSiblingIndex(0);
  row->setActive(true);
  if (row->scale().x != 1) scaleTo(row, 1, 0.2f);
  // The station is not dimmed, whatever its rank. The lower bound keeps the opacity from going
  // negative from place 4 on.
  float alpha = type == TextTypes::upcomingStation ? 1 : std::max(0.0f, 1 - dimmingPerRank * static_cast<float>(place));
  // Compares with the value the fade is heading for, so that the repeated passes do not restart a
  // fade under way.
  if (shown.hoverItem && fadeEndAlpha(shown.hoverItem) != alpha) fade(shown.hoverItem, alpha, 0.5f);
}
