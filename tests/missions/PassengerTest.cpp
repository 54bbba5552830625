// The passenger in seat 14.
#include "SeasonLevels.h"

#include "missions/passenger/PregnantLadyEvent.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Renderer.h"

namespace {

// As a passenger: to the seat, and to the question.
Ref<PregnantLadyEvent> findSeat14(SeasonTrip& level) {
  if (!level.start(EventEnum::perganentLady) || !level.playToReport(90)) return nullptr;
  level.goOn();
  const auto mission = [] { return currentMission<PregnantLadyEvent>(); };
  if (!level.playUntil([&] { return mission() != nullptr; }, 20)) return nullptr;
  for (const Ref<Button>& next :
       {mission()->findCoachBtn, mission()->enterCoachBtn, mission()->findSeatBtn, mission()->sitBtn}) {
    if (!runUntil([&] { return next->object().isActiveInScene(); }, 30)) return nullptr;
    level.driver.tap(next->object());
  }
  return runUntil([&] { return mission()->miniGame->object().isActiveInScene(); }, 60) ? mission() : nullptr;
}

TEST_F(SeasonLevels, WaterDoesNotHelpAndADoctorDoes) {
  const Ref<PregnantLadyEvent> mission = findSeat14(level);
  ASSERT_TRUE(mission);
  EXPECT_GT(PlayerTrainManager::speed, 40);
  driver.tap(mission->miniGame->wrongButton1->object());
  driver.wait(4);
  EXPECT_EQ(mission->eventState, PregnantLadyEvent::State_MiniGame);
  EXPECT_FALSE(mission->miniGame->wrongButton1->interactable);
  pressDeveloperKey(Key::space);
  EXPECT_TRUE(mission->miniGame->wrongButton1->interactable) << "developers are asked again";
  driver.tap(mission->miniGame->correctButton->object());
  ASSERT_TRUE(runUntil([&] { return VirtualCamera::chosen() == mission->ambulanceView; }, 60));
  driver.wait(1);
  const Box van = mission->ambulance->child("van")->findBelow<Renderer>(Among::all)->worldBounds();
  for (const float height : {van.min.y, van.max.y})
    EXPECT_NEAR(Camera::main()->worldToView({van.centre().x, height, van.centre().z}).y, 0.5f, 0.43f) << "seen whole";
  ASSERT_TRUE(runUntil([&] { return level.report() != nullptr; }, 90));
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  for (const Shared<ObjectiveData>& objective : mission->_objectiveData)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Completed) << objective->objectiveMessage;
  const float toDoor = distance(mission->coachDoor[0]->position(), mission->coach->position());
  EXPECT_LT(toDoor, 6) << "the ambulance stands by the coach";
  level.goOn();
  ASSERT_TRUE(level.playToReport(60));
  EXPECT_EQ(stateOf(EventEnum::perganentLady), State_Chapter_Level::finished);
}

TEST_F(SeasonLevels, WhoThinksTooLongInSeat14Loses) {
  ASSERT_TRUE(findSeat14(level));
  ASSERT_TRUE(runUntil([&] { return level.report() != nullptr; }, 40));
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
}

}  // namespace
