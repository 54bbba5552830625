// What the slots say. Distances are metres, also where speeds are miles an hour.
#include "trip/hud/TextController.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "core/texts/LocalizationManager.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/SpeedLimitManager.h"
#include "platform/motion/Tween.h"
#include "presentation/cameras/RenderCamController.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/stops/Indication.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/hud/SignalStatusController.h"

using namespace stage;

namespace {

// Keys of assets/texts/cab.json.
constexpr std::string_view plainNumber = "{0}";
constexpr std::string_view nextLimit = "<b>Next Speed Limit</b> in<br><b>{0}</b> <sub>meters</sub>";
constexpr std::string_view nextSwitch = "<b>Track Change</b> in<br><b>{0}</b> <sub>meters</sub>";
constexpr std::string_view namedAhead = "<b>{1}</b> in<br><b>{0}</b> <sub>meters</sub>";
constexpr std::string_view namedBehind = "<b>{1}</b><br><b>{0}</b> <sub>meters</sub> behind";
// Has no place for {0}: the number passed with it is the index of the stop and serves to tell one
// stop from the next.
constexpr std::string_view stationWithoutPath = "<b>{1}</b> in<br><b>TBD</b>";
constexpr std::array<std::string_view, 3> signalTexts{
    // by SignalState
    "<b>Red Signal</b> in<br><b>{0}</b> <sub>meters</sub>", "<b>Yellow Signal</b> in<br><b>{0}</b> <sub>meters</sub>",
    "<b>Green Signal</b> in<br><b>{0}</b> <sub>meters</sub>"};

// Places in the driver's arrays that hold one entry for each TrackItemType.
constexpr auto switchAhead = static_cast<std::size_t>(TrackItemType::trackchange);
constexpr auto signalAhead = static_cast<std::size_t>(TrackItemType::Signal);

}  // namespace

void TextController::AllTrackItemValueDisplay() {
  // Ends an earlier loop first, so a second call does not leave two of them feeding the slots.
  trackItemDisplayed.stop();
  trackItemDisplayed = start(TrackItemDistanceUpdate());
}

// Also at a stand, so that the driver reads the new leg before moving off. Unchanged slots cost nothing.
Sequence TextController::TrackItemDistanceUpdate() {
  for (;; co_await seconds(0.2f)) FeedValue();
}

void TextController::FeedValue() {
  // Relies on `none` being the last of TextTypes. Types without a case in FeedTextValue fall
  // through to its default and stay untouched.
  for (int type = 0; type < static_cast<int>(TextTypes::none); ++type) FeedTextValue(static_cast<TextTypes>(type));
}

void TextController::FeedTextValue(TextTypes type) {
  switch (type) {
    case TextTypes::currentspeedLimit:
      // While there is no speed limit object the limit slots keep what they show. With one, a
      // factor of 0 or less means that the limits are lifted, and the slots are cleared.
      if (limits().GetSpeedLimit()) limits().speedLimitFactor > 0 ? feedLimits() : clearLimits();
      break;
    case TextTypes::trainSpeed:
      // The sign is dropped, so a train running backwards shows a positive speed.
      slot(type).Show(plainNumber, std::abs(driver().shownSpeed(PlayerTrainManager::speed)));
      break;
    case TextTypes::upcomingStation:
      feedStation();
      break;
    case TextTypes::upcomingSignal:
      feedSignal();
      break;
    case TextTypes::upcomingSwitch:
      feedSwitch();
      break;
    default:
      break;
  }
}

void TextController::UpdateTextValues(TextTypes type) {
  if (type == TextTypes::currentspeedLimit && !limits().GetSpeedLimit())
    clearLimits();
  else if (type == TextTypes::currentspeedLimit || type == TextTypes::trainSpeed)
    FeedTextValue(type);
}

// Speed limits --------------------------------------------------------------------------------------------------------

void TextController::feedLimits() {
  slot(TextTypes::currentspeedLimit).Show(plainNumber, driver().shownSpeed(driver().current_speedlimit));
  TextData& next = slot(TextTypes::upcomingLimit);
  // The next limit itself stands in the unit label, while `value` tells the distance to it.
  next.unit->text = platform::text(driver().shownSpeed(driver().next_speedlimit));
  // A negative distance leaves the last text in place.
  if (int metres = limits().NextSpeedLimitDistance(); metres >= 0) next.Show(nextLimit, metres);
}

void TextController::clearLimits() {
  slot(TextTypes::currentspeedLimit).Show("--", 0);
  slot(TextTypes::upcomingLimit).object().setActive(false);
  limitMark->setActive(false);
  currentSpeedLimitValue->setActive(false);
  // Speeding may have left the arc and the number red, and without limits that colour would have
  // no meaning.
  speedoMeterIndicationNegative->color = slot(TextTypes::trainSpeed).value->color = gameUIwhite;
}

// The station ---------------------------------------------------------------------------------------------------------

void TextController::feedStation() {
  TextData& station = slot(TextTypes::upcomingStation);
  auto name = [] { return LocalizationManager::TextWritten(driver().NextStationItemName()); };
  // At a stop the look-ahead rests, and its distance is not yet that of the next leg.
  bool known = pathFinder().completion_state == PathCompletionState::full_path && driver().StationChangeActivitiesCheck;
  if (!known) {
    // Passed to Show as its number, so the text is written once for each stop although this runs
    // every 0.2 s.
    int stop = trip().targetStationIndex;
    // Standing at a stop before the station change is done, the slot keeps its old text instead of
    // announcing a leg that has no path yet.
    bool awaitsPath =
        driver().tStatus == PlayerTrainManager::TrainStoppingStatus::stopped && !driver().StationChangeActivitiesCheck;
    if (station.Shows(stationWithoutPath, stop) || awaitsPath) return;
    station.Show(stationWithoutPath, stop, name());
    // The green belonged to the previous stop, so a new one starts in white.
    DistToStationGreen(false);
    return;
  }
  int metres = rounded(driver().distance);
  // The distance itself does not tell the side, so the sign of toStopPoint decides. At 12 m with a
  // negative stop point the text says "behind"; at 0.4 m the number rounds to 0 and the text stays
  // "in".
  const std::string_view words = metres > 0 && driver().toStopPoint() < 0 ? namedBehind : namedAhead;
  // Also returns when nothing has changed, which spares the name lookup and the text on the
  // station's marker below.
  if (metres < 0 || station.Shows(words, metres)) return;
  station.Show(words, metres, name());
  if (Ref<Indication> marker = hub().indication; marker && marker->_distanceToStation)
    marker->_distanceToStation->text = "<b>" + amounts::metres(metres) + "</b>";
}

void TextController::DistToStationGreen(bool setgreen) {
  slot(TextTypes::upcomingStation).value->color = setgreen ? gameUIgreen : gameUIwhite;
}

// The signal ----------------------------------------------------------------------------------------------------------

SignalState TextController::nextAspect() {
  // The signal's object must carry a SignalController, because the result of find is used at once.
  // Gameinstantiator adds one to the children of Signal_Parent that have none.
  Ref<TrackItem> signal = driver().nextSignal();
  return signal ? signal->object().find<SignalController>()->actualState : SignalState::Red;
}

const char* TextController::SignalMessage() const {
  // In the order of SignalState, like signalTexts; a change to that enum has to be followed in
  // both.
  constexpr std::array names{"Red Signal", "Yellow Signal", "Green Signal"};
  return names[static_cast<std::size_t>(nextAspect())];
}

void TextController::feedSignal() {
  // The extra frame allows for either order of the two writers within a frame. After a
  // SignalUpdate in frame 100 this returns in 100 and 101 and writes again from 102. The starting
  // value of -2 lets even frame 0 through.
  if (frameCount() <= signalUpdateFrame_ + 1) return;  // SignalUpdate has the slot; two writers would flicker
  float distance = driver().dist_to_trackitem[signalAhead];
  // The text cuts off decimals, so a signal nearer than 1 m would read as 0 metres; it gets the
  // dashes, as does one at the horizon or beyond.
  if (driver().nextSignal() && distance >= 1 && distance < horizon)
    showSignal(nextAspect(), distance);
  else
    slot(TextTypes::upcomingSignal).Show("----", 0);
}

void TextController::showSignal(SignalState aspect, float distance) {
  showAspect(aspect);
  slot(TextTypes::upcomingSignal).Show(signalTexts[static_cast<std::size_t>(aspect)], truncated(distance));
}

// The state's number is turned round for the texture: Red is 0 and takes texture 2, Green is 2 and
// takes texture 0.
void TextController::showAspect(SignalState aspect) {
  // The lights are in the opposite order to the aspects.
  slot(TextTypes::upcomingSignal).icon->texture = SignalLightRotation[2 - static_cast<std::size_t>(aspect)];
}

// With a signal inside the horizon the slot shows the distance to that signal, and otherwise the
// distance passed in. The passed distance still helps to choose the colour: with a green signal at
// 800 m, 300 gives yellow and 140 gives red. Green itself does not appear here.
void TextController::SignalUpdate(float distance) {
  // Claims the slot: feedSignal and refreshSignalLights compare with this frame and hold back
  // their own text and icon.
  signalUpdateFrame_ = frameCount();
  float toSignal = driver().dist_to_trackitem[signalAhead];
  float toStop = std::abs(driver().toStopPoint());
  if (toSignal > 0 && toSignal < horizon)
    showSignal(distance < 150 || nextAspect() == SignalState::Red ? SignalState::Red : SignalState::Yellow, toSignal);
  else
    showSignal(distance < 200 && toStop < 200 ? SignalState::Red : SignalState::Yellow, distance);

  SceneObject& row = slot(TextTypes::upcomingSignal).object();
  // Initialize shrinks the row to nothing, so it may have to grow first. The tween check keeps
  // repeated calls from starting the growth anew each time.
  if (row.scale().x != 1 && !isTweening(Ref<SceneObject>(&row))) scaleTo(&row, 1, 0.1f);
  row.parent()->setActive(true);
}

void TextController::refreshSignalLights() {
  Ref<TrackItem> signal = driver().stored_track_item[signalAhead];
  if (!signal) return;
  SignalState aspect = nextAspect();
  // While SignalUpdate is writing, its colour may differ from the true aspect, so the icon is left
  // to it. The camera and the status controller below still get the true aspect.
  if (frameCount() > signalUpdateFrame_ + 1) showAspect(aspect);
  if (aspect == SignalState::Red) hub().renderController->SignalRendercamConditionFunc(follower().pathFinder, signal);
  signalStatusController->ChangeSignalStatus(aspect);
  FeedTextValue(TextTypes::upcomingSignal);
}

// The switch ----------------------------------------------------------------------------------------------------------

void TextController::feedSwitch() {
  // The stored distance decides whether there is a switch to show, and the other one supplies the
  // number. The finite check has to come before the truncation, since an infinite value has no
  // whole number. If a condition fails, the last text stays.
  float measured = driver().stored_distance[switchAhead], distance = driver().dist_to_trackitem[switchAhead];
  if (std::isfinite(measured) && truncated(measured) >= 0 && distance < switchShownWithin)
    slot(TextTypes::upcomingSwitch).Show(nextSwitch, truncated(distance));
}
