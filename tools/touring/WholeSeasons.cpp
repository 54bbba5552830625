// A season as a player meets it: from the main menu through all levels that are offered, by touches alone. It takes a
// picture after every cut, of everybody who speaks and of every task, and of whatever lasts longer. It ends with a list
// of how long each level took.
// --levels and --platform choose some of them, and where they begin.
#include <iostream>

#include "Tour.h"
#include "career/SeasonMenus.h"
#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "career/seasons/SeasonChapterScreenController.h"
#include "career/seasons/SeasonInGameAds.h"
#include "core/start/MenuController.h"
#include "events/SeasonTrip.h"
#include "events/Staging.h"
#include "events/help/HelpController.h"
#include "events/help/HelpControllerForMessageType.h"
#include "mapview/MapHands.h"
#include "missions/StoryHands.h"
#include "platform/interface/Layout.h"
#include "platform/motion/VirtualCamera.h"
#include "presentation/cameras/CameraController.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"

using namespace hands;

namespace {

template <class Screen>
Screen& screen(ScreenNames name) {
  // The value of the enum is the index into MenuScreens. `Screen` has to be the type that sits on
  // that very screen, because the result of find is dereferenced at once.
  return *MenuController::ui_manager->MenuScreens[static_cast<int>(name)]->object().find<Screen>();
}

void tap(const Ref<SceneObject>& widget) {
  RunningGame::tap(widget);
  // Gives the menu a second to answer, so that the next tap can rely on the screen that this one
  // opens.
  runSeconds(1);
}

std::string minutes(double seconds) {
  // Fractions are cut off, not rounded: 125.9 seconds are 125 / 60 = 2 minutes and 125 % 60 = 5
  // seconds, so "2:05".
  return text(static_cast<int>(seconds) / 60) + ":" + padded(static_cast<int>(seconds) % 60, 2);
}

bool isGuideSpeaking() {
  const auto& cards = RunningTrip::hub().helpController->helpControllerForMessageType->characterHelpMechanisms;
  return std::ranges::any_of(cards, [](const auto& card) { return card->isHelpDone; });
}

// What the player sees, who speaks, and what there is to do.
struct Shot {
  // The initialisers read the running game, so every `Shot()` is a snapshot of this moment and
  // needs a trip under way. The defaulted comparison covers all fields: a change in a single one
  // makes a new shot.
  Ref<VirtualCamera> camera = VirtualCamera::chosen();
  CameraPermitType view = stage::cameras().currentAngleTemp;
  CharacterName speaker = conversations().speaker;
  bool isGuided = isGuideSpeaking();
  int radioLines = conversations()._communicationHistory.count();
  Shared<ObjectiveData> task = stage::objectives().objectiveData;
  bool isWarned = stage::isWarning();
  bool operator==(const Shot&) const = default;
};

// By what the screen says. Two levels ask for less than 50.
bool playPart(Tour& tour, SeasonTrip& trip, EventEnum story) {
  const bool isSlow = story == EventEnum::maintenanceSeason || story == EventEnum::filmShoot;
  trip.driver.topSpeed = isSlow ? 45 : 1000;
  Shot taken;
  // Starting at 0, it lets the first picture come without any change in the shot, as soon as
  // gameTime is past the limit.
  double takenAt = 0;
  const auto isNewShot = [&] {
    // If nothing changes after a picture at 100, the next one is due after 108, or after 140 while
    // the levers are on the screen.
    const double longest = stage::levers().container->isActiveInScene() ? 40 : 8;  // seconds
    return stage::isCurtainUp() && (Shot() != taken || gameTime() > takenAt + longest);
  };
  bool hasPlayed = false;
  // Works as a condition and an action at once: useHands acts on the trip, and hasPlayed remembers
  // that it did something.
  const auto plays = [&] { return stage::isCurtainUp() && (hasPlayed = useHands(trip)); };
  // The order counts, because evaluation stops at the first that holds: the report, then a new
  // shot, then the hands, and the button last. If none comes within the limit of 1200, the loop
  // ends, and the caller gets false.
  while (trip.playUntil([&] { return SeasonTrip::hasReport() || isNewShot() || plays() || storysButton(); }, 1200)) {
    if (SeasonTrip::hasReport()) return true;
    // The hands ended the wait, so there may be no button to press. The flag is cleared in the
    // same step, or the next round would be skipped too.
    if (std::exchange(hasPlayed, false)) continue;
    // Asked again because playUntil does not tell which of the conditions ended it.
    if (isNewShot()) {
      const double settled = gameTime() + 1.2f;
      trip.playUntil([=] { return gameTime() > settled; });
      // The snapshot is taken after the 1.2 seconds, so what changed in the meantime is in this
      // picture and does not call for another.
      taken = Shot();
      takenAt = gameTime();
      tour.picture(nameOf(story));
      continue;
    }
    const Ref<Button> button = storysButton();
    // A button with this component has to be held down; a tap is enough for the others.
    if (button->object().find<CallingBarFillFunction>())
      trip.driver.hold(button->object(), 1);
    else
      trip.driver.tap(button->object());
  }
  return false;
}

// All seasons are open, and this one up to the first level that the tour asks for.
void openSeasons(const Tour& tour, int season) {
  SeasonCareerData& progress = *MainController::seasonCareerData;
  // Finishes the levels of each earlier season and unlocks the one after it. For season 0 there is
  // nothing to do.
  for (int before = 0; before < season; ++before) {
    for (const Ref<SeasonChapterLevel>& level : MainController::seasonInfo->seasonChapters[before]->seasonChapterLevels)
      progress.ChangeFinishedState(level);
    progress.UnlockChapter(before + 1);
  }
  const auto& levels = progress.careerSeasonChapters[season].seasonLevel;
  // Levels are counted from 1 for the tour and from 0 here: --levels=4 gives index 3, and the
  // levels 0 to 2 become finished and claimed. A number beyond the season's end is held to the
  // last level.
  const int first = std::min(tour.firstLevel, levels.count()) - 1;
  for (int level = 0; level < first; ++level) {
    levels[level]->state_Chapter_Level = State_Chapter_Level::finished;
    levels[level]->isClaimed = true;
  }
  levels[first]->state_Chapter_Level = State_Chapter_Level::playable;
  for (const Ref<SeasonChapterLevel>& level : MainController::seasonInfo->seasonChapters[season]->seasonChapterLevels)
    level->playingData._gameDataForCareerWeekDays->fromPlatFormId = tour.platform;
}

void playSeason(Tour& tour, int season) {
  SeasonTrip trip;
  tour.startAtMenu();
  // The progress is changed before the season's screens are opened below, so that they find the
  // levels already unlocked.
  openSeasons(tour, season);
  const auto& levels = MainController::seasonInfo->seasonChapters[season]->seasonChapterLevels;
  tap(MainController::mainMenuScreenController->object().child("tiles/row/seasons/story"));
  auto& lobby = screen<SeasonChapterLobbyScreenController>(ScreenNames::seansonChapterLobby);
  tap(lobby.lobbySampleCards[season]->chapterBtn->object());
  tap(lobby.continueNow->object());

  std::string times;
  for (int number = tour.firstLevel; number <= std::min(tour.lastLevel, levels.count()); ++number) {
    const Ref<SeasonChapterLevel>& level = levels[number - 1];
    // Levels that are not on offer are passed over, and get no line in the list of times.
    if (level->availableState != AvailableState::available) continue;
    auto& path = screen<SeasonChapterScreenController>(ScreenNames::seasonChapter);
    const std::string title = replaced(path.seasonCardLevelDetails->titleName->text, "/", " per ");  // names files too
    tour.picture(title);
    const SeasonInGameAds& offer = *AlertWindow::_instance->seasonInGameAds;  // of the next season, after some levels
    if (screens::isShown(offer.inGameAds)) tap(offer.closeButton->object());
    tap(path.seasonCardLevelDetails->startTripWithAds->mainButton->object());
    if (!SeasonTrip::hasOpened()) throw Error(title + " does not open");

    const double start = realTime();
    // A level may have several parts, each ending in a report. Both isOver and the outcome are
    // read before goOn, which leaves that report. The type of event is asked for anew, since the
    // next part may have another.
    for (bool isOver = false; !isOver;) {
      if (!playPart(tour, trip, stage::day()->_chapterEventType)) throw Error(title + " does not end");
      isOver = SeasonTrip::isOver();
      tour.picture(title + "-" + trip.report()->outcome->text);
      trip.goOn();
    }
    times += title + ": " + minutes(realTime() - start) + "\n";
    // The list so far is printed after each level, so the times are not lost if a later one
    // throws.
    std::cerr << times;
    if (!tour.trip.waitForMenu()) throw Error(title + " does not lead back");
    runSeconds(3);
  }
}

// From flag to flag, and over the map between them.
void playMapSeason(Tour& tour) {
  SeasonTrip trip;
  tour.startAtMenu();
  openSeasons(tour, MapHands::mapSeason);
  SeasonMenus::openSeason(MapHands::mapSeason);
  const auto& levels = MainController::seasonInfo->seasonChapters[MapHands::mapSeason]->seasonChapterLevels;
  const int last = std::min(tour.lastLevel, levels.count());
  for (int level = tour.firstLevel - 1; level < last; ++level) {
    const std::string title = "3-" + padded(level + 1, 2) + "-" + levels[level]->levelDetailsData.title;
    runSeconds(1);
    tour.picture(title);
    // The map is moved to the flag first, and gets a second to arrive, so that the tap finds the
    // button on the screen.
    MapHands::lookAt(MapHands::flagOf(level)->place->position(), 60);
    runSeconds(1);
    MapHands::tap(&MapHands::flagOf(level)->button->object());
    runSeconds(1);
    tour.picture(title + "-card");
    MapHands::tap(&MapHands::page().startLevel->object());
    if (!SeasonTrip::hasOpened()) throw Error(title + " does not open");
    if (!playPart(tour, trip, stage::day()->_chapterEventType)) throw Error(title + " does not end");
    tour.picture(title + "-end");
    trip.driver.tap(SeasonTrip::mapReport().continueBtn->object());
    if (!MapHands::waitForMap()) throw Error(title + " does not lead back to the map");
    // A report also comes after a defeat, so the state of the level decides. The tour stops here,
    // because the way to the next flag depends on this one being won.
    if (MapHands::stateOf(level) != State_Chapter_Level::finished) throw Error(title + " was lost");
  }
  // With --levels=4-6 in a longer season the tour ends here; the closing picture belongs to the
  // season's last level.
  if (last < levels.count()) return;
  runSeconds(20);
  tour.picture("all-won");
}

// Lambdas without captures turn into the plain function pointers that Stretch stores, so the
// season's number is written into each. playMapSeason fits as it is.
const Stretch firstSeason("first-season", [](Tour& tour) { playSeason(tour, 0); });
const Stretch secondSeason("second-season", [](Tour& tour) { playSeason(tour, 1); });
const Stretch thirdSeason("third-season", playMapSeason);

}  // namespace
