/*
 * Runs the map season's page from its opening until a trip starts or the player leaves. onStart
 * selects the season, makes the flags and station names and starts open(), which claims won levels
 * before it raises the flags, so that these show the new states, then moves the train and offers
 * the next level. Two members steer the sequences: shown_ is the level whose card is open, and
 * isPlayerBusy_, once set, stays set and keeps the view from rising to the next level and the card
 * from opening by itself.
 */
#include "mapview/page/MapPage.h"

#include "career/GameDataForCareerWeekDays.h"
#include "career/seasons/Seasons.h"
#include "content/delivery/AssetInstaller.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/PlayerData.h"
#include "mapview/page/CameraControl.h"
#include "mapview/page/MapFlag.h"
#include "mapview/train/MapTrainManager.h"
#include "network/cities/CityClass.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "ui/ScreenTools.h"

using namespace screens;
using namespace seasons;
using Zelvoran2::MiniMap::MapTrain::MapTrainManager;

DESCRIPTION(MapPlace, Component, load)
DESCRIPTION(MapPage, Component, places, rig, view, trainSound, flag, stationName, back, season, score, card, title, leg,
            description, startText, startLevel, closeCard, ShowLevel, HideLevel, Leave)

namespace {

constexpr float trainViewHeight = 52;

// Follows the selected season, so a change of chapterSelection changes what every level index here
// means. The same indices serve for flags_.
const List<Ref<SeasonChapterLevel>>& levels() { return all()[progress().chapterSelection]->seasonChapterLevels; }

bool isOffered(int level) { return levels()[level]->availableState == AvailableState::available; }

State_Chapter_Level stateOf(int level) {
  return progress().GetLevelStatus(progress().chapterSelection, levels()[level]->levelDetailsData.assetId);
}

const GameDataForCareerWeekDays& tripOf(int level) { return *levels()[level]->playingData._gameDataForCareerWeekDays; }

std::string nameOfStation(StationName station) {
  const Ref<CityClass> city = MainController::routeInfo->GetCityClassFromStationName(station);
  return city ? cityName(*city) : "";
}

// The menu selects a season before it opens the map.
void selectMapSeason() {
  const auto isMap = [](int season) { return details(season)._seasontype == Seasontype::MapView; };
  if (isMap(progress().chapterSelection)) return;
  // If several seasons are maps, the last one is taken; if none is, the selection stays as it was.
  for (int season = 0; season < all().count(); ++season)
    if (isMap(season)) progress().chapterSelection = season;
}

}  // namespace

void MapPage::onStart() {
  // Has to come first: the season's name, the levels and the flags below are all read through
  // chapterSelection.
  selectMapSeason();
  onTap(back, this, [this] { Leave(); });
  onTap(startLevel, this, [this] { Start(); });
  onTap(closeCard, this, [this] { HideLevel(); });
  season->text = translated(details(progress().chapterSelection).seasonName);
  for (int level = 0; level < levels().count(); ++level) {
    flags_.add(flag->object().copy(flag->object().parent())->find<MapFlag>());
    flags_.back()->object().rename("level " + text(level + 1));
    // The child of places must bear the name of the level's event. Besides pinning the flag, this
    // place later serves as a target for the view and tells the train's load.
    flags_.back()->place = places->child(nameOf(tripOf(level)._chapterEventType));
    onTap(flags_.back()->button, this, [this, level] { ShowLevel(level); });
  }
  flag->object().setActive(false);
  nameStations();
  start(open());
}

void MapPage::nameStations() {
  for (const auto& station : MapTrainManager::instance->_stationNodeItems) {
    const Ref<SceneObject> name = stationName->object().copy(stationName->object().parent());
    name->find<PinnedToMap>()->place = &station->object();
    name->findBelow<Label>()->text = nameOfStation(station->stationName);
  }
  // Hidden only after the copying, so that the copies are made from a visible template.
  stationName->object().setActive(false);
}

// The small train is a pleasure, and no condition: the page is open before it is looked for.
Sequence MapPage::open() {
  const int won = claimWonLevels();
  raiseFlags();
  co_await nextFrame;
  DynamicLoad::instance->CloseLoadingScreenManual(false);
  playMusic();
  parkTrain();
  // After a win, runTrain moves the view on to the next level itself. Otherwise the view goes
  // straight there, from the greatest height the bounds allow.
  if (won >= 0)
    co_await runTrain(won);
  else if (nextLevel() >= 0)
    co_await lookAt(flags_[nextLevel()]->place->position(), rig->CameraBounds().max.y);
  offerNextLevel();
}

void MapPage::playMusic() {
  MainController::soundManager->listener->setEnabled(true);
  MainController::soundManager->PlaySoundOnLoop(soundType::bgLoop);
  const Ref<Listener> ears = rig->gameCamera->object().find<Listener>();
  ears->setEnabled(false), ears->setEnabled(true);  // the one that was enabled last hears
}

// Its card opens by itself, unless the player looks about or leaves.
void MapPage::offerNextLevel() {
  if (!isPlayerBusy_ && shown_ < 0 && nextLevel() >= 0) ShowLevel(nextLevel());
}

// Levels -------------------------------------------------------------------------------------------------------------

int MapPage::claimWonLevels() {
  int last = -1;
  // Several levels may wait to be claimed. Each claim has to change what GetLevelClaimId returns,
  // or the loop would not end. The id is turned into an index, since callers use the result for
  // flags_ and levels().
  for (int id; (id = progress().GetLevelClaimId(progress().chapterSelection)) >= 0;) {
    last = progress().GetLevelIndexSeasonLevel(id);
    progress().ClaimedStatusChanged(id);
  }
  return last;
}

int MapPage::nextLevel() const {
  // The current level counts only if it is both offered and playable; a finished or locked one
  // gives -1, so callers must check before they use it as an index.
  const int next = progress().ReturnCurrentLevelIndex();
  return isOffered(next) && stateOf(next) == State_Chapter_Level::playable ? next : -1;
}

void MapPage::raiseFlags() {
  int won = 0, offered = 0;
  for (int level = 0; level < flags_.count(); ++level) {
    flags_[level]->object().setActive(isOffered(level));
    // Levels that aren't offered are left out of the score too: with five levels, three of them
    // offered and one of these finished, it reads "1 / 3".
    if (!isOffered(level)) continue;
    ++offered;
    won += stateOf(level) == State_Chapter_Level::finished;
    flags_[level]->show(level, stateOf(level), level == nextLevel());
  }
  score->text = text(won) + " / " + text(offered);
}

void MapPage::ShowLevel(int index) {
  shown_ = index;
  const LevelDetailsData& level = levels()[index]->levelDetailsData;
  const GameDataForCareerWeekDays& trip = tripOf(index);
  // A locked level's card can be opened and read, but its start button doesn't react.
  const bool isOpen = stateOf(index) != State_Chapter_Level::locked;
  title->text = translated(level.title);
  // The leg is named by its two ends, so the trip's station list must not be empty.
  leg->text = nameOfStation(trip.stationList.front()->stationName) + " – " +
              nameOfStation(trip.stationList.back()->stationName);
  // Of several descriptions, the last one is shown.
  description->text = level.description.empty() ? "" : translated(level.description.back());
  startText->text = translated(stateOf(index) == State_Chapter_Level::finished ? "PLAY AGAIN" : "START");
  startLevel->interactable = isOpen;
  screens::show(card, true);
}

void MapPage::HideLevel() {
  shown_ = -1;
  screens::show(card, false);
}

void MapPage::Start() {
  // Without an open card there is no level to start, and -1 must not be used as an index.
  if (shown_ < 0) return;
  const int level = shown_;
  start(lockView());
  progress().levelSelection = level;
  progress().ResetChapterSubLevel();
  MainController::playerdata->_showAdsType = ShowAds::Nothing;
  stage::trip().StartTripForCareer(levels()[level], true);
}

// The small train ----------------------------------------------------------------------------------------------------

int MapPage::lastWonLevel() const {
  // Searching from the end finds the finished level with the highest index, which need not be the
  // one won most recently: if 0 and 2 are finished, it is 2.
  for (int level = flags_.count() - 1; level >= 0; --level)
    if (stateOf(level) == State_Chapter_Level::finished) return level;
  return -1;
}

void MapPage::loadTrain(int level) {
  const GameDataForCareerWeekDays& trip = tripOf(level);
  MapTrainManager::instance->_mapTrain->SetPayloadModel(nullptr);
  MapTrainManager::instance->SetTrainDetails(trip.engineId, trip.coachId, flags_[level]->place->find<MapPlace>()->load);
}

void MapPage::parkTrain() {
  const MapTrainManager& railway = *MapTrainManager::instance;
  // Before the first win, the train takes the first level's details and waits where that leg
  // begins. After one, it stands at the last station of the won leg.
  const int level = lastWonLevel();
  loadTrain(std::max(level, 0));
  const auto& leg = tripOf(std::max(level, 0)).stationList;
  const auto station = railway.GetStationNodeItem(level < 0 ? leg.front()->stationName : leg.back()->stationName);
  if (!station) return;
  // The direction to the station's last neighbour decides where the train faces, so the station
  // needs at least one neighbour.
  const Vector3 ahead = station->adjacentNodes.back().nodeItem->position() - station->position();
  railway._mapTrain->MoveTrainToPoint(station->position(), ahead);
  railway._mapTrain->PlaceCompartments();
}

Sequence MapPage::runTrain(int level) {
  const auto& leg = tripOf(level).stationList;
  MapTrainManager& railway = *MapTrainManager::instance;
  MapTrainManager::Station from, to;
  // Fills from and to. If a station is missing, the run is left out and open() goes on to offer
  // the next level.
  if (!railway.AreStationNodeItemsAvailable(leg.front()->stationName, leg.back()->stationName, from, to)) co_return;
  loadTrain(level);
  co_await lookAt(from->position(), trainViewHeight);
  co_await seconds(0.8);  // the clouds part
  railway.FindPathAndStartTrain(from, to, 1, nullptr);
  // The search may leave the train standing; then there is no sound, no following and no rise to
  // the next level.
  if (!railway._mapTrain->isRunning()) co_return;
  trainSound->volume = effectsSlider();
  trainSound->play();
  rig->SetFollowTarget(&railway._mapTrain->object());
  // Waits for the end of the run even if the player has dragged the view away meanwhile, so that
  // the sound lasts as long as the train moves.
  co_await until([&] { return !railway._mapTrain->isRunning(); });
  trainSound->stop();
  if (!isPlayerBusy_ && nextLevel() >= 0) co_await riseTo(flags_[nextLevel()]->place->position());
}

// The rig leans back as it comes down.
Sequence MapPage::lookAt(Vector3 place, float height) {
  rig->SetFollowTarget(nullptr);
  for (int frame = 0; frame < 6; ++frame) {
    const Vector3 forward = rig->object().forward();
    // Steps back from the place along the line of sight until the height is reached. With the
    // place at 0, a height of 52 and forward.y = -0.8, that is 65 units, over which the camera
    // gains 65 * 0.8 = 52. The view must look downwards, or the division fails. It is worked out
    // anew in each frame because the rig's angle changes.
    rig->MovePosition = place - forward * ((height - place.y) / -forward.y);
    // Speed left from an earlier movement would carry the view off the place.
    rig->MoveVelocity = {};
    // Called by hand so that the new position is worked in during this frame, not at some later
    // physics step.
    rig->onPhysicsStep();
    co_await nextFrame;
  }
}

// A tap leaves the view to the train.
bool MapPage::isDragged() const {
  constexpr float tapRadius = 0.02f;  // of the screen's height
  return std::ranges::any_of(touches(), [this](const Touch& touch) {
    // A finger whose beginning wasn't recorded doesn't count as dragging. On a screen 1000 high,
    // one has to be more than 20 away from where it began.
    const auto from = pressedAt_.find(touch.finger);
    return from != pressedAt_.end() &&
           distance(touch.position, from->second) > tapRadius * static_cast<float>(screenHeight());
  });
}

// Until the player takes the view over.
Sequence MapPage::riseTo(Vector3 place) {
  constexpr float duration = 3;
  rig->SetFollowTarget(nullptr);
  // The way from the camera, at the given height, to the point it looks at on the level of the
  // place.
  const auto focus = [this, &place](float height) {
    return rig->object().forward() * ((height - place.y) / -rig->object().forward().y);
  };
  const float low = rig->object().position().y, high = rig->CameraBounds().max.y;
  // Blending the point looked at, not the camera's own position, brings the place to the middle at
  // the end even though height and angle change on the way.
  const Vector3 from = rig->object().position() + focus(low);
  for (float t = 0; t < 1 && !isPlayerBusy_; co_await nextFrame) {
    t += frameTime() / duration;
    const float share = eased(Ease::inOutQuad, clamp01(t));
    // Halfway through, the share is 0.5, so a rise from 52 to 100 has got to 76.
    const float height = blend(low, high, share);
    rig->MovePosition = blend(from, place, share) - focus(height);
  }
}

// Leaving -------------------------------------------------------------------------------------------------------------

void MapPage::onFrame() {
  // Recorded before isDragged() is asked, so that a new touch isn't measured from where the same
  // finger began its last one.
  for (const Touch& touch : touches())
    if (touch.phase == TouchPhase::began) pressedAt_[touch.finger] = touch.position;
  if (isDragged()) {
    isPlayerBusy_ = true;
    rig->SetFollowTarget(nullptr);
  }
  // While the loading screen is up, the back press isn't even asked for.
  if (DynamicLoad::instance->container->isActive() || !takeBackPress()) return;
  // The first press closes an open card, and only the next one leaves the page.
  if (shown_ >= 0) return HideLevel();
  playSound(soundType::goBack);
  Leave();
}

// Nothing moves under the finger any more, and the colours fade. If the next scene can't be opened, the map is as
// before, and the level's card says why.
Sequence MapPage::lockView() {
  const int shown = shown_;
  isPlayerBusy_ = true;
  rig->ChangeCurrentCameraState(CameraMovementState::CantMoveAndZoom);
  view->ChangeCameraState(CameraMovementState::CantMoveAndZoom, true);
  // Gives the loading screen time to appear; if it weren't up yet, the wait below would be over at
  // once.
  co_await seconds(2);
  co_await until([] { return !DynamicLoad::instance->container->isActive(); });
  rig->ChangeCurrentCameraState(CameraMovementState::CanMoveAndZoom);
  // Unlocking comes before the filter is reset, because it stops a fade that might still write the
  // transition. With the transition at 0, the next fade starts from full colour.
  view->ChangeCameraState(CameraMovementState::CanMoveAndZoom, false);
  view->cameraGrayScale->transition = 0;
  view->cameraGrayScale->setEnabled(false);
  playMusic();
  if (shown_ == shown)  // or the player looks at another level by now
    description->text = translated(MainController::assetInstaller->failureReason);
}

// In the season's game mode the menu would send the player straight back.
void MapPage::Leave() {
  // The view is locked before the scene is asked for, so that no drag gets in while it loads.
  start(lockView());
  Game::gamemode = GameMode::custom_mode;
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::MENU, true);
}
