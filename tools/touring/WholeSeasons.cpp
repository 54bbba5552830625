// A season as a player meets it: from the main menu through all levels that are offered, by touches alone. It takes a
// picture after every cut, of everybody who speaks and of every task, and ends with a list of how long each level took.
#include <iostream>

#include "Tour.h"
#include "career/SeasonMenus.h"
#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "career/seasons/SeasonChapterScreenController.h"
#include "career/seasons/SeasonInGameAds.h"
#include "core/start/MenuController.h"
#include "events/SeasonTrip.h"
#include "events/Staging.h"
#include "events/help/BarFillSystem.h"
#include "events/help/HelpController.h"
#include "events/help/HelpControllerForMessageType.h"
#include "freedrive/endscreens/MapViewEndScreenMapViewController.h"
#include "mapview/MapHands.h"
#include "minigames/cricket/CricketMiniGame.h"
#include "minigames/wires/WireHands.h"
#include "missions/CementHands.h"
#include "missions/bikes/LoadBikeEvent.h"
#include "missions/helicopter/PeopleRecuseEvent.h"
#include "missions/leopards/SpawnLeopardEvent.h"
#include "missions/snow/SnowWayOutEvent.h"
#include "platform/interface/Layout.h"
#include "platform/motion/VirtualCamera.h"
#include "presentation/cameras/CameraController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"

namespace {

template <class Screen>
Screen& screen(ScreenNames name) {
  return *MenuController::ui_manager->MenuScreens[static_cast<int>(name)]->object().find<Screen>();
}

void tap(const Ref<SceneObject>& widget) {
  RunningGame::tap(widget);
  runSeconds(1);
}

std::string minutes(double seconds) {
  return text(static_cast<int>(seconds) / 60) + ":" + padded(static_cast<int>(seconds) % 60, 2);
}

void hold(SeasonTrip& trip, const SceneObject& widget, const std::function<bool()>& isDone, float longest) {
  layOutNow();
  const Vector3 middle = widget.find<Rectangle>()->centre();
  pressTouch(1, {middle.x, middle.y});
  trip.playUntil(isDone, longest);
  releaseTouch(1);
}
void tapAt(SeasonTrip& trip, Vector2 place) {
  pressTouch(1, place);
  trip.driver.wait(0.1f);
  releaseTouch(1);
}

// What a mission asks for besides driving and tapping. Returns false if it is not the moment for it.
bool rideBike(SeasonTrip& trip) {
  const Ref<LoadBikeEvent> mission = currentMission<LoadBikeEvent>();
  const int number = LoadBikeEvent::loadedBikes;
  if (!mission || number == mission->totalBikesToLoad || !mission->bikes[number]->isActiveToMove) return false;
  hold(
      trip, mission->bikes[number]->throttleButton->object(), [=] { return LoadBikeEvent::loadedBikes > number; }, 30);
  return true;
}
bool parkNextWagon(SeasonTrip& trip) {
  if (!isParking()) return false;
  parkWagon(trip.driver);
  return true;
}
bool bowl(SeasonTrip& trip) {
  const Ref<CricketMiniGame> game = findInScenes<CricketMiniGame>();
  if (!game || !game->isMiniGameRunning) return false;
  runUntil([&] { return game->barSystem->currentHit == HitStatus::Out; }, 5);
  tapAt(trip, {float(screenWidth()) / 2, float(screenHeight()) / 3});
  return true;
}
bool joinCables(SeasonTrip& trip) {
  const Ref<WireConnectMiniGame> game = findInScenes<WireConnectMiniGame>();
  if (!game || game->gameStats != WireConnectMiniGameStats::Stats_Running) return false;
  trip.driver.wait(1);
  for (int i = 0; i < game->wireDestinations.count(); ++i) joinAny(*game, i), trip.driver.wait(1);
  return true;
}
bool rescue(SeasonTrip& trip) {
  const Ref<PeopleRecuseEvent> mission = currentMission<PeopleRecuseEvent>();
  if (!mission) return false;
  if (mission->grapPeopleCanvas->interactable) {
    runUntil([&] { return mission->barSystem->currentHit == GrabStatus::grab; }, 10);
    trip.driver.tap(mission->grapPeople->object());
    return true;
  }
  if (!mission->ropeMovementCanvas->interactable) return false;
  hold(
      trip, mission->ropeButton->object(), [&] { return !mission->ropeMovementCanvas->interactable; }, 7);
  return true;
}
bool cutSnow(SeasonTrip& trip) {
  const Ref<SnowWayOutEvent> mission = currentMission<SnowWayOutEvent>();
  if (!mission || mission->snowCutterBtn->canvasGroup->alpha < 1) return false;
  hold(
      trip, mission->snowCutterBtn->object(), [] { return SeasonTrip::report() != nullptr; }, 200);
  return true;
}
bool vaccinate(SeasonTrip& trip) {
  const Ref<SpawnLeopardEvent> mission = currentMission<SpawnLeopardEvent>();
  if (!mission || mission->eventState != SpawnLeopardEvent::State_SpottingLeopards) return false;
  if (mission->shootBtn->isActiveInScene()) {
    trip.driver.tap(mission->shootBtn);
    return true;
  }
  const Camera& camera = *mission->cutsceneController->cutsceneCamera;
  for (const Ref<SpawnLeopard>& place : mission->spawnLeopardMesh)
    for (const Ref<Leopard>& leopard : place->animals) {
      if (!leopard->spotButtonCanvas->object().isActive()) continue;
      const Vector3 seen = camera.worldToScreen(leopard->aimButton->child("touch/disc")->position());
      const Ref<SceneObject> touched = seen.z > 0 ? widgetAt({seen.x, seen.y}) : nullptr;
      if (!touched || touched->findAbove<Leopard>() != leopard) continue;
      tapAt(trip, {seen.x, seen.y});
      trip.driver.wait(0.5f);
      return true;
    }
  return false;
}
// Only the lessons leave it to the player.
bool turnKey(SeasonTrip& trip) {
  const Ref<SceneObject> key = &RunningTrip::hub().engineStartController->engineStartButton->object();
  if (stage::engineRuns() || !FreeDriveMenus::isReachable(key)) return false;
  trip.driver.tap(key);
  return true;
}
bool useHands(SeasonTrip& trip) {
  for (const auto game : {turnKey, rideBike, parkNextWagon, bowl, joinCables, rescue, cutSnow, vaccinate})
    if (game(trip)) return true;
  return false;
}

// A button of the mission itself: the next step, an answer, or a bar that fills while it is held.
Ref<Button> storysButton() {
  const Ref<EventBaseClass> mission = MainController::_eventSystemManager->_currentEvent;
  if (!mission) return nullptr;
  for (const Ref<Button>& button : mission->object().findAllBelow<Button>())
    if (button->object().find<Rectangle>() && button->interactable && usable(button->object())) return button;
  return nullptr;
}

// A season on a map has an end screen of its own.
MapViewEndScreenMapViewController& mapReport() {
  return *RunningTrip::hub().smileyMenuController->careerModeEndScreenController->mapViewEndScreenMapViewController;
}
bool hasReport() { return SeasonTrip::report() || (stage::isCurtainUp() && mapReport().continueCanvas->alpha == 1); }

bool isGuideSpeaking() {
  const auto& cards = RunningTrip::hub().helpController->helpControllerForMessageType->characterHelpMechanisms;
  return std::ranges::any_of(cards, [](const auto& card) { return card->isHelpDone; });
}

// What the player sees, who speaks, and what there is to do.
struct Shot {
  Ref<VirtualCamera> camera = VirtualCamera::chosen();
  CameraPermitType view = stage::cameras().currentAngleTemp;
  CharacterName speaker = conversations().speaker;
  bool isGuided = isGuideSpeaking();
  Shared<ObjectiveData> task = stage::objectives().objectiveData;
  bool operator==(const Shot&) const = default;
};

// By what the screen says. Two levels ask for less than 50.
bool playPart(Tour& tour, SeasonTrip& trip, EventEnum story) {
  const bool isSlow = story == EventEnum::maintenanceSeason || story == EventEnum::filmShoot;
  trip.driver.topSpeed = isSlow ? 45 : 1000;
  Shot taken;
  const auto isNewShot = [&] { return stage::isCurtainUp() && Shot() != taken; };
  bool hasPlayed = false;
  const auto plays = [&] { return stage::isCurtainUp() && (hasPlayed = useHands(trip)); };
  while (trip.playUntil([&] { return hasReport() || isNewShot() || plays() || storysButton(); }, 1200)) {
    if (hasReport()) return true;
    if (std::exchange(hasPlayed, false)) continue;
    if (isNewShot()) {
      const double settled = gameTime() + 1.2f;
      trip.playUntil([=] { return gameTime() > settled; });
      taken = Shot();
      tour.picture(nameOf(story));
      continue;
    }
    const Ref<Button> button = storysButton();
    if (button->object().find<CallingBarFillFunction>())
      trip.driver.hold(button->object(), 1);
    else
      trip.driver.tap(button->object());
  }
  return false;
}

void playSeason(Tour& tour, int season) {
  SeasonTrip trip;
  tour.startAtMenu();
  for (int before = 0; before < season; ++before) {
    for (const Ref<SeasonChapterLevel>& level : MainController::seasonInfo->seasonChapters[before]->seasonChapterLevels)
      MainController::seasonCareerData->ChangeFinishedState(level);
    MainController::seasonCareerData->UnlockChapter(before + 1);
  }
  const auto& levels = MainController::seasonInfo->seasonChapters[season]->seasonChapterLevels;
  tap(MainController::mainMenuScreenController->object().child("tiles/row/seasons/story"));
  auto& lobby = screen<SeasonChapterLobbyScreenController>(ScreenNames::seansonChapterLobby);
  tap(lobby.lobbySampleCards[season]->chapterBtn->object());
  tap(lobby.continueNow->object());

  std::string times;
  for (const Ref<SeasonChapterLevel>& level : levels) {
    if (level->availableState != AvailableState::available) continue;
    auto& path = screen<SeasonChapterScreenController>(ScreenNames::seasonChapter);
    const std::string title = replaced(path.seasonCardLevelDetails->titleName->text, "/", " per ");  // names files too
    tour.picture(title);
    const SeasonInGameAds& offer = *AlertWindow::_instance->seasonInGameAds;  // of the next season, after some levels
    if (screens::isShown(offer.inGameAds)) tap(offer.closeButton->object());
    tap(path.seasonCardLevelDetails->startTripWithAds->mainButton->object());
    if (!SeasonTrip::hasOpened()) throw Error(title + " does not open");

    const double start = realTime();
    for (bool isOver = false; !isOver;) {
      if (!playPart(tour, trip, stage::day()->_chapterEventType)) throw Error(title + " does not end");
      isOver = trip.report()->outcome->text != screens::translated("To be continued");
      tour.picture(title + "-" + trip.report()->outcome->text);
      trip.goOn();
    }
    times += title + ": " + minutes(realTime() - start) + "\n";
    std::cerr << times;
    if (!tour.trip.waitForMenu()) throw Error(title + " does not lead back");
    runSeconds(3);
  }
}

// From flag to flag, and over the map between them.
void playMapSeason(Tour& tour) {
  SeasonTrip trip;
  tour.startAtMenu();
  SeasonMenus::openSeason(MapHands::mapSeason);
  const auto& levels = MainController::seasonInfo->seasonChapters[MapHands::mapSeason]->seasonChapterLevels;
  for (int level = 0; level < levels.count(); ++level) {
    const std::string title = "3-" + padded(level + 1, 2) + "-" + levels[level]->levelDetailsData.title;
    runSeconds(1);
    tour.picture(title);
    MapHands::lookAt(MapHands::flagOf(level)->place->position(), 60);
    runSeconds(1);
    MapHands::tap(&MapHands::flagOf(level)->button->object());
    runSeconds(1);
    tour.picture(title + "-card");
    MapHands::tap(&MapHands::page().startLevel->object());
    if (!SeasonTrip::hasOpened()) throw Error(title + " does not open");
    if (!playPart(tour, trip, stage::day()->_chapterEventType)) throw Error(title + " does not end");
    tour.picture(title + "-end");
    trip.driver.tap(mapReport().continueBtn->object());
    if (!MapHands::waitForMap()) throw Error(title + " does not lead back to the map");
    if (MapHands::stateOf(level) != State_Chapter_Level::finished) throw Error(title + " was lost");
  }
  runSeconds(20);
  tour.picture("all-won");
}

const Stretch firstSeason("first-season", [](Tour& tour) { playSeason(tour, 0); });
const Stretch secondSeason("second-season", [](Tour& tour) { playSeason(tour, 1); });
const Stretch thirdSeason("third-season", playMapSeason);

}  // namespace
