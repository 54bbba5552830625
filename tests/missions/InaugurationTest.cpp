// The Minister's ride.
#include "SeasonLevels.h"

#include "missions/inauguration/InaugurationEvent.h"
#include "platform/sound/SoundSource.h"
#include "trip/cab/CabController.h"
#include "trip/hud/ObjectivesCanvasController.h"

namespace {

// He switches on the wipers, and later the head light. Only the first is switched off again in time.
TEST_F(SeasonLevels, TheMinisterTouchesEverythingAndThePlayerPutsItRight) {
  using enum ObjectiveStatusEnum;
  ASSERT_TRUE(level.start(EventEnum::inauguration));
  const auto task = [](int number) { return currentMission<EventBaseClass>()->_objectiveData[number]; };
  const auto isOn = [](CabItemCategory control) { return stage::cab().settings().switchedOn.contains(control); };
  ASSERT_TRUE(level.playUntil([&] { return stage::objectives().objectiveData == task(1); }));
  EXPECT_TRUE(isOn(CabItemCategory::wiper));
  EXPECT_FALSE(currentMission<InaugurationEvent>()->crowd->isPlaying()) << "it has stayed on the platform";
  driver.press(CabItemCategory::wiper);
  EXPECT_EQ(task(1)->objectiveStatus, Completed);
  ASSERT_TRUE(level.playUntil([&] { return stage::objectives().objectiveData == task(2); }));
  EXPECT_TRUE(isOn(CabItemCategory::headLight));
  EXPECT_EQ(task(2)->objectiveStatus, None);
  ASSERT_TRUE(level.playToReport());
  EXPECT_FALSE(isOn(CabItemCategory::headLight)) << "he has understood";
  EXPECT_EQ(task(2)->objectiveStatus, Failed);
  EXPECT_EQ(task(3)->objectiveStatus, Completed);
  EXPECT_EQ(stateOf(EventEnum::inauguration), State_Chapter_Level::finished);
}

// The tapped switch is then the one that has to be off at the end of that stretch.
TEST_F(SeasonLevels, WhoSwitchesOnSomethingElseForTheMinisterHasItSwitchedOffAgain) {
  level.isImpatient = true;
  ASSERT_TRUE(level.start(EventEnum::inauguration));
  const auto wipers = [] { return currentMission<EventBaseClass>()->_objectiveData[1]; };
  const auto isOn = [](CabItemCategory control) { return stage::cab().settings().switchedOn.contains(control); };
  ASSERT_TRUE(level.playUntil([&] { return stage::objectives().objectiveData == wipers(); }));
  driver.press(CabItemCategory::headLight);
  ASSERT_TRUE(isOn(CabItemCategory::headLight));
  EXPECT_EQ(wipers()->objectiveStatus, ObjectiveStatusEnum::Completed);
  EXPECT_TRUE(level.playUntil([&] { return !isOn(CabItemCategory::headLight); }, 120));
  EXPECT_EQ(wipers()->objectiveStatus, ObjectiveStatusEnum::Completed);
}

TEST(CabControl, PulsesWhileItIsOn) {
  const Ref<SceneObject> scene = SceneObject::make("cab");
  const Ref<CabObject> wipers = SceneObject::make("wipers", scene)->add<CabObject>();
  wipers->_status = CabObject::status::on;
  wipers->start(InaugurationEvent::IndicateCabObject(wipers));
  const auto scaleAfter = [&](float seconds) { return runSeconds(seconds), wipers->object().scale().x; };
  EXPECT_EQ(scaleAfter(1.4f), 1);
  EXPECT_FLOAT_EQ(scaleAfter(0.9f), 1.2f);
  EXPECT_FLOAT_EQ(scaleAfter(1), 1);
  wipers->_status = CabObject::status::off;
  runSeconds(8.2f);
  EXPECT_EQ(scaleAfter(2.3f), 1) << "it is off";
  scene->destroyNow();
}

}  // namespace
