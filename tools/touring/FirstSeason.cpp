// The first season as a player meets it: from the main menu through all levels that are offered, by touches alone. It
// takes a picture after every cut and of everybody who speaks, and ends with a list of how long each level took.
#include <iostream>

#include "Tour.h"
#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "career/seasons/SeasonChapterScreenController.h"
#include "career/seasons/SeasonInGameAds.h"
#include "core/start/MenuController.h"
#include "events/SeasonTrip.h"
#include "events/Staging.h"
#include "events/help/BarFillSystem.h"
#include "platform/motion/VirtualCamera.h"
#include "presentation/cameras/CameraController.h"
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

// A button of the mission itself: the next step, an answer, or a bar that fills while it is held.
Ref<Button> storysButton() {
  const Ref<EventBaseClass> mission = MainController::_eventSystemManager->_currentEvent;
  if (!mission) return nullptr;
  for (const Ref<Button>& button : mission->object().findAllBelow<Button>())
    if (button->object().find<Rectangle>() && button->interactable && usable(button->object())) return button;
  return nullptr;
}

// What the player sees, and who speaks.
struct Shot {
  Ref<VirtualCamera> camera = VirtualCamera::chosen();
  CameraPermitType view = stage::cameras().currentAngleTemp;
  CharacterName speaker = conversations().speaker;
  bool operator==(const Shot&) const = default;
};

// By what the screen says. Two levels ask for less than 50.
bool playPart(Tour& tour, SeasonTrip& trip, EventEnum story) {
  const bool isSlow = story == EventEnum::maintenanceSeason || story == EventEnum::filmShoot;
  trip.driver.topSpeed = isSlow ? 45 : 1000;
  Shot taken;
  const auto isNewShot = [&] { return stage::isCurtainUp() && Shot() != taken; };
  while (trip.playUntil([&] { return SeasonTrip::report() || storysButton() || isNewShot(); }, 1200)) {
    if (SeasonTrip::report()) return true;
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

const Stretch firstSeason("first-season", [](Tour& tour) {
  SeasonTrip trip;
  tour.startAtMenu();
  const auto& levels = MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels;
  tap(MainController::mainMenuScreenController->object().child("tiles/row/seasons/story"));
  auto& lobby = screen<SeasonChapterLobbyScreenController>(ScreenNames::seansonChapterLobby);
  tap(lobby.lobbySampleCards[0]->chapterBtn->object());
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
});

}  // namespace
