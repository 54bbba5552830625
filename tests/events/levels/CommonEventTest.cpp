// A season's level without a story. The game has none, so one takes the place of the third lesson.
#include <gtest/gtest.h>

#include "events/EventSystemManager.h"
#include "events/SeasonTrip.h"
#include "events/levels/CommonEvent.h"
#include "freedrive/endscreens/MapViewEndScreenMapViewController.h"
#include "stage/Stage.h"
#include "trip/cab/EngineStartController.h"
#include "trip/ending/EndController.h"

TEST(OrdinaryLevel, ThePlayerTurnsTheKeyAndWhoeverComesTooFastIsBraked) {
  SeasonTrip level;
  ASSERT_TRUE(level.trip.game.startAtMenu());
  const Ref<ListOfEventItem> story = findTemplate("Final Event Prefab/Door Tutorial")->find<ListOfEventItem>();
  const Ref<SceneObject> content = SceneObject::make("ordinary", &story->object());
  const List<Ref<EventBaseClass>> lesson = std::exchange(story->sub_list_of_Event, {content->add<CommonEvent>()});
  ASSERT_TRUE(level.start(EventEnum::doorEvent));
  const Ref<SceneObject> key = &RunningTrip::hub().engineStartController->engineStartButton->object();
  level.driver.wait(3);
  EXPECT_TRUE(key->isActiveInScene()) << "hiding the HUD takes the key away";

  level.driver.startEngine();
  level.driver.setThrottle(50);
  const auto report =
      RunningTrip::hub().smileyMenuController->careerModeEndScreenController->mapViewEndScreenMapViewController;
  level.driver.waitFor(
      "the report", [&] { return report->continueCanvas->alpha == 1; }, 600);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  story->sub_list_of_Event = lesson;
  content->destroyNow();
}
