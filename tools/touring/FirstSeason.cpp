// The first season as a player meets it: from the main menu through all levels that are offered, by touches alone. It
// ends with a list of how long each of them took.
#include <iostream>

#include "Tour.h"
#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "career/seasons/SeasonChapterScreenController.h"
#include "core/start/MenuController.h"
#include "events/SeasonTrip.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"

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
    const std::string title = path.seasonCardLevelDetails->titleName->text;
    tour.picture(title);
    tap(path.seasonCardLevelDetails->startTripWithAds->mainButton->object());
    if (!SeasonTrip::hasOpened()) throw Error(title + " does not open");

    const double start = realTime();
    for (bool isOver = false; !isOver;) {
      if (!trip.playToReport(1200)) throw Error(title + " does not end");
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
