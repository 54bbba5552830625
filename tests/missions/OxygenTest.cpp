// The oxygen for the hospital.
#include "SeasonLevels.h"

#include "missions/oxygen/OxygenEvent.h"
#include "platform/sound/SoundSource.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/hud/TextController.h"

namespace {

TEST_F(SeasonLevels, ForTheOxygenEverySignalIsGreenAlsoTheOneBehindThePlatform) {
  level.isImpatient = true;
  ASSERT_TRUE(level.start(EventEnum::oxygenCylinder));
  const Label& line = *conversations().communicationUIManager->_phoneCommunicationMessenger->characterDialogue;
  const auto begins = [&] { return line.text.starts_with("The hospital"); };
  ASSERT_TRUE(level.playUntil(begins) && level.playUntil([&] { return !begins(); }));
  pressDeveloperKey(Key::space);
  EXPECT_TRUE(level.playUntil(begins, 3)) << "developers are called again";
  for (const char* call : {"Kavitha", "the pilot"}) {
    ASSERT_TRUE(level.playToReport(60)) << call;
    level.goOn();
  }
  ASSERT_TRUE(level.playUntil(stage::isMoving));
  const auto& wagons = stage::train().currentCoach->trainModel;
  ASSERT_EQ(wagons.count(), 6);
  for (int i = 0; i < wagons.count(); ++i) {
    const Ref<SceneObject> deck = wagons[i]->object().child("model/load");
    const auto isTank = [](const Ref<SceneObject>& load) { return load->name().starts_with("tank"); };
    EXPECT_EQ(deck ? std::ranges::count_if(deck->children(), isTank) : 0, i < 5) << "wagon " << i;
  }
  const TextData& signal = stage::hud().slot(TextTypes::upcomingSignal);
  const auto shows = [&](const char* aspect) { return signal.value->text.find(aspect) != std::string::npos; };
  ASSERT_TRUE(level.playUntil([&] { return shows("Green"); }, 20));
  ASSERT_TRUE(level.playUntil([&] { return stage::hasArrived() || shows("Yellow") || shows("Red"); }));
  EXPECT_TRUE(stage::hasArrived()) << stage::toStation() << " m before Mathura: " << signal.value->text;
  ASSERT_TRUE(level.playToReport(60));
  EXPECT_FALSE(currentMission<OxygenEvent>()->tenseMusic->isPlaying()) << "the race is over";
}

}  // namespace
