// What the tests of the seasons' levels share: a level that is played by touches, and what it must leave behind.
#pragma once

#include <gtest/gtest.h>

#include "core/records/SeasonCareerData.h"
#include "events/SeasonTrip.h"
#include "events/Staging.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/EndController.h"

struct SeasonLevels : testing::Test {
  SeasonTrip level;
  TestDriver& driver = level.driver;

  static State_Chapter_Level stateOf(EventEnum story) {
    return MainController::seasonCareerData->GetChapterStateLevel(story);
  }
  static bool isTalkedTo() { return conversations().isTalking(); }
  static bool wasSaid(const std::string& line) {
    return std::ranges::count(conversations()._communicationHistory, line, &History::content) == 1;
  }
  static void pressDeveloperKey(Key key) {
    allowDeveloperKeys(true);
    pressKey(key);
    runFrame();
    releaseKey(key);
    runFrame();
    allowDeveloperKeys(false);
  }
  void expectTheMenuAndASoundFreeDrive() {
    ASSERT_TRUE(level.trip.waitForMenu());
    expectASoundFreeDrive();
  }
  void expectASoundFreeDrive() {
    ASSERT_TRUE(level.trip.start());
    ASSERT_TRUE(level.trip.startEngine());
    EXPECT_EQ(timeScale(), 1);
    EXPECT_EQ(Listener::volume, 1);
    EXPECT_TRUE(RunningTrip::hub().drivingControls->container->isActiveInScene());
    EXPECT_FALSE(currentMission<EventBaseClass>());
  }
};
