// The alarm chain in the first season.
#include "SeasonLevels.h"

#include "missions/chainpull/ChainPullEventSeason.h"
#include "trip/cab/CabController.h"
#include "trip/hud/ObjectivesCanvasController.h"

namespace {

// The horn belongs to the start; afterwards the chain is pulled and the player drives on.
TEST_F(SeasonLevels, AfterTheChainTheTrainGoesOnToTheStation) {
  ASSERT_TRUE(level.start(EventEnum::chainPullEventSeason));
  level.isImpatient = true;
  const auto mission = [] { return currentMission<ChainPullEventSeason>(); };
  const auto statusOf = [&](int objective) { return mission()->_objectiveData[objective]->objectiveStatus; };
  driver.topSpeed = 0;
  ASSERT_TRUE(level.playUntil([] { return stage::objectives().objectiveData != nullptr; }, 120));
  driver.wait(0.5f);
  driver.topSpeed = 1000;
  driver.press(CabItemCategory::wiper);
  EXPECT_EQ(statusOf(0), ObjectiveStatusEnum::None) << "nobody hears the wipers";
  driver.press(CabItemCategory::horn);
  EXPECT_EQ(statusOf(0), ObjectiveStatusEnum::Completed);
  float leg = 0;
  ASSERT_TRUE(level.playUntil([&] {
    leg = std::max(leg, stage::toStation());
    return mission()->hissingSound->isPlaying();
  }));
  EXPECT_EQ(statusOf(1), ObjectiveStatusEnum::Completed);
  EXPECT_EQ(radio()._theirLocation->text, "Onboard Chennai Bengaluru Express");
  EXPECT_NEAR(stage::toStation(), leg * 0.7f, 3);  // after 30 %
  ASSERT_TRUE(level.playUntil([&] { return mission()->eventState == ChainPullEventSeason::gaurd_passenger; }, 60));
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  ASSERT_TRUE(level.playUntil([] { return PlayerTrainManager::speed > 70; }, 240));
  EXPECT_FALSE(radio().is_menu_open) << "in the driver's view";
  driver.tap(conversations().communicationUIManager->walkie_talkie_btn->object());
  driver.tap(conversations().communicationUIManager->_communicatorSelection->communicator_btns[0]->object());
  driver.wait(3);
  EXPECT_TRUE(radio().is_menu_open) << "for whoever looks up what was said";
  ASSERT_TRUE(level.playToReport());
  for (int objective = 0; objective < 4; ++objective) EXPECT_EQ(statusOf(objective), ObjectiveStatusEnum::Completed);
  EXPECT_EQ(stateOf(EventEnum::chainPullEventSeason), State_Chapter_Level::finished);
}

// Also in a train that has never reached 40: its driver has lost no more than that task.
TEST_F(SeasonLevels, BothGlassesArriveWhileSheSpeaksOfThem) {
  ASSERT_TRUE(level.start(EventEnum::chainPullEventSeason));
  driver.topSpeed = 30;
  const auto mission = [] { return currentMission<ChainPullEventSeason>(); };
  ASSERT_TRUE(level.playUntil([&] { return mission()->besideCoach->isActiveInScene(); }));
  const SceneObject &guard = *mission()->besideCoach->child("Raman"), &meena = *mission()->besideCoach->child("Meena");
  EXPECT_GT(dot(meena.forward(), normalized(guard.position() - meena.position())), 0.5f) << "her husband comes later";
  float nearest = INFINITY;  // of the husband to his wife, in world units
  ASSERT_TRUE(level.playUntil([&] {
    if (mission()->husband->object().isActiveInScene())
      nearest = distance(mission()->husband->object().position(), mission()->besideCoach->child("Meena")->position());
    return !mission()->besideCoach->isActiveInScene();
  }));
  EXPECT_LT(nearest, 1);
  ASSERT_TRUE(level.playToReport(1200));
  EXPECT_FALSE(SeasonTrip::isLost());
  EXPECT_EQ(mission()->_objectiveData[1]->objectiveStatus, ObjectiveStatusEnum::Failed);
}

}  // namespace
