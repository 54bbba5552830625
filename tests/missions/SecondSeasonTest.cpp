// The second season's levels, each played by what the screen asks for, from the first word to the last. STORY_SEED=7
// draws other platforms and passers-by.
#include "SeasonLevels.h"
#include "Setting.h"

#include "StoryHands.h"
#include "core/records/OptionsData.h"
#include "events/Audience.h"
#include "events/Spectator.h"
#include "platform/sound/SoundSource.h"

namespace {

// One level and the exceptions its checks allow. A level that names nothing but its event gets
// none, so whatever the audience or the spectator finds there fails the test.
struct Year {
  EventEnum event;
  std::set<std::string> elsewhere = {};  // what only others hear
  std::set<std::string> eyes = {};       // cameras that look at what is being talked about
  std::map<std::string, std::string> subjects = {};  // what is being talked about, by the line
};

// GoogleTest finds this by its name and prints the level's name in a failure, instead of the bytes
// of the struct.
void PrintTo(const Year& level, std::ostream* out) { *out << nameOf(level.event); }

struct SecondSeason : SeasonLevels, testing::WithParamInterface<Year> {};

TEST_P(SecondSeason, WhoPlaysItToTheEndHasReadEveryLineSeenWhoSaidItAndHeardNothingWithTheSoundOff) {
  driver.repliesAfter = 2;
  ASSERT_TRUE(level.trip.game.startAtMenu());
  // The last expectation rests on this: with the sliders at zero, whatever the audience still
  // hears is played past the settings.
  for (auto& slider : MainController::optionData->audioData) slider.audioPlaySlider = 0;
  Audience audience;
  audience.elsewhere = GetParam().elsewhere;
  Spectator spectator;
  spectator.eyes = GetParam().eyes;
  spectator.subjects = GetParam().subjects;
  // The driver's step is replaced so that both observers look after each frame it runs. The lambda
  // refers to two locals of this test, so it must not run once the test body has ended.
  driver.advance = [&] {
    runFrame();
    audience.watch();
    spectator.watch();
  };
  // Seeded before the start, so that what the level draws while it is being set up repeats as
  // well. Without the setting the seed is 1.
  rng().seed(std::uint64_t(setting("STORY_SEED", 1)));
  ASSERT_TRUE(level.start(GetParam().event));
  ASSERT_TRUE(playPart(level));
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(GetParam().event), State_Chapter_Level::finished);
  // Both reports are text, so an empty one is a pass and a failure shows what was missed.
  EXPECT_EQ(audience.missed(), "");
  EXPECT_EQ(spectator.complaints(), "");
  EXPECT_EQ(audience.heard(), std::set<std::string>()) << "with every sound turned off";
}

// The braces follow the order of the fields: event, elsewhere, eyes, subjects. An empty pair keeps
// the place of a field that is skipped, as for the lorry view, which belongs to the third. The
// function at the end names the tests, so two levels must not share a name.
INSTANTIATE_TEST_SUITE_P(
    Levels, SecondSeason,
    testing::Values(Year{EventEnum::Tourists,
                         {},
                         {"eyes", "vestibule", "at the rack", "down the gangway", "window seat", "second look",
                          "back window", "beside him"}},
                    Year{EventEnum::Himalayan_Bikes_Transport},
                    Year{EventEnum::Dam_Transport,
                         {},
                         {"lorry view"},
                         {{"At the yellow line. Not a metre further.", "yard/line"},
                          {"Who are those little people beside the line?", "people/three"},
                          {"They are mine. Are we so small?", "people/three"}}},
                    Year{EventEnum::Cricket_Bat, {"not bowled"}}, Year{EventEnum::Avalanche_Rescue, {"touching"}},
                    Year{EventEnum::People_Rescue,
                         {},
                         {},
                         {{"On your left you see three people. They are waving.", "valley/camp/second"}}},
                    Year{EventEnum::Snow_Way_Out,
                         {"half"},
                         {},
                         {{"She says: “You are late. Where is the milk?”", "drifts/grandmother"},
                          {"In the last wagon.", "drifts/grandmother"}}},
                    Year{EventEnum::Snow_Leopard, {"fourth"}}, Year{EventEnum::Army_Transport},
                    Year{EventEnum::Dam_Turbine_Transport,
                         {},
                         {},
                         {{"She is holding up the bulb. To see if it fits.", "beside the line/grandmother"}}},
                    Year{EventEnum::Brake_Failure}),
    [](const auto& each) { return nameOf(each.param.event); });

}  // namespace
