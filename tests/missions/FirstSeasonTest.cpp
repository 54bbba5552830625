// The first season's levels, each played by what the screen asks for, from the first word to the last. STORY_SEED=7
// draws other platforms and passers-by, and STORY_PLATFORM=2 chooses where it begins.
#include "SeasonLevels.h"
#include "Setting.h"

#include "core/records/OptionsData.h"
#include "events/Audience.h"
#include "events/Spectator.h"
#include "missions/passenger/PregnantLadyEvent.h"
#include "platform/sound/SoundSource.h"

namespace {

struct Story {
  EventEnum event;
  std::set<std::string> elsewhere = {};              // what only others hear
  float topSpeed = 1000;                             // two of them ask for less than 50
  std::map<std::string, std::string> subjects = {};  // what is being talked about, by the line
};

const std::string rightHand = "/root/hips/spine/chest/shoulder_right/upper_arm_right/lower_arm_right/hand_right/";
const std::string key = "set/Rajendran" + rightHand + "engine_key(Clone)";

void PrintTo(const Story& story, std::ostream* out) { *out << nameOf(story.event); }

struct FirstSeason : SeasonLevels, testing::WithParamInterface<Story> {
  int framesRead = 0;  // of the question in seat 14

  // Only one of the answers in seat 14 is help. The train stops elsewhere for who answers later.
  void helpTheLady(TestDriver& driver) {
    constexpr int readingTime = 300;
    const Ref<PregnantLadyEvent> mission = currentMission<PregnantLadyEvent>();
    if (mission && mission->eventState == PregnantLadyEvent::State_MiniGame &&
        usable(mission->miniGame->correctButton->object()) && ++framesRead > readingTime)
      driver.tap(mission->miniGame->correctButton->object());
  }
};

TEST_P(FirstSeason, WhoPlaysItToTheEndHasReadEveryLineSeenWhoSaidItAndHeardNothingWithTheSoundOff) {
  const Story& story = GetParam();
  driver.topSpeed = story.topSpeed;
  driver.repliesAfter = 2;
  ASSERT_TRUE(level.trip.game.startAtMenu());
  for (auto& slider : MainController::optionData->audioData) slider.audioPlaySlider = 0;
  Audience audience;
  audience.elsewhere = story.elsewhere;
  Spectator spectator;
  spectator.subjects = story.subjects;
  driver.advance = [&] {
    runFrame();
    audience.watch();
    spectator.watch();
  };
  rng().seed(std::uint64_t(setting("STORY_SEED", 1)));
  for (const Ref<SeasonChapterLevel>& each : MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels)
    each->playingData._gameDataForCareerWeekDays->fromPlatFormId = setting("STORY_PLATFORM", -1);
  ASSERT_TRUE(level.start(story.event));
  for (bool isOver = false; !isOver; level.goOn()) {
    ASSERT_TRUE(level.playUntil([&] {
      helpTheLady(driver);
      return level.report() != nullptr;
    }));
    ASSERT_EQ(MainController::endResult, TripResult::completed);
    isOver = level.isOver();
  }
  EXPECT_EQ(audience.missed(), "");
  EXPECT_EQ(spectator.complaints(), "");
  EXPECT_EQ(audience.heard(), std::set<std::string>()) << "with every sound turned off";
}

INSTANTIATE_TEST_SUITE_P(
    Levels, FirstSeason,
    testing::Values(Story{EventEnum::trainingDay, {"reminder"}}, Story{EventEnum::chainPullEventSeason, {"horn heard"}},
                    Story{EventEnum::maintenanceSeason, {}, 45}, Story{EventEnum::animalCrossing},
                    Story{EventEnum::perganentLady}, Story{EventEnum::packageDelivery}, Story{EventEnum::inauguration},
                    Story{EventEnum::filmShoot, {}, 45}, Story{EventEnum::oxygenCylinder},
                    Story{EventEnum::speedLimitTest, {"too slow"}},
                    Story{EventEnum::rewardDay,
                          {},
                          1000,
                          {{"Here. The key of my engine.", key},
                           {"You have to let go of it.", key},
                           {"I know how a key works.", key},
                           {"Amma? I can't talk now.", "set/Karthik" + rightHand + "phone(Clone)"}}},
                    Story{EventEnum::epilogue}),
    [](const auto& each) { return nameOf(each.param.event); });

}  // namespace
