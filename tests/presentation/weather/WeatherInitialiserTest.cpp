/*
 * Starts trips in the running game and reads back what the sky, the sounds and the sunlight have
 * become. The fixture brings the game to its menu; begin() then writes a weather code and an hour
 * into the shared game data, spawns a new initialiser and lets it run for a moment. Options and
 * the season are global state that has to be set before begin(), since the checks look at the trip
 * right after it. One test compares lists instead: it walks through the weather cards and looks
 * for each number's counterpart in the other catalogues.
 */
#include "presentation/weather/WeatherInitialiser.h"

#include <gtest/gtest.h>

#include <set>

#include "career/GameDataForCareerWeekDays.h"
#include "career/calendar/TripCards.h"
#include "content/ConditionInfo.h"
#include "content/SeasonInfo.h"
#include "core/RunningGame.h"
#include "core/records/OptionsData.h"
#include "core/records/SeasonCareerData.h"
#include "freedrive/setup/DriveTripController.h"
#include "platform/atmosphere/Rainfall.h"
#include "platform/drawing/Camera.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "store/permits/Permit.h"
#include "ui/options/OptionsPages.h"

namespace {

class TripWeather : public testing::Test {
 protected:
  void SetUp() override { ASSERT_TRUE(game.startAtMenu()); }

  void begin(int weatherCode, float hour) {
    // The former trip goes at once, so that a test that begins many trips doesn't have two
    // initialisers at work side by side.
    if (trip) trip->object().destroyNow();
    // Code and hour must be in the game data before the spawn, which is given nothing but a
    // template name.
    MainController::_gameData->weather = weatherCode;
    MainController::_gameData->timer = hour;
    trip = spawn("Assets/WeatherInitialiser")->find<WeatherInitialiser>();
    runSeconds(0.15f);
  }
  // Makes the next begin() a season trip. The day is made anew, so that nothing set on a former
  // day carries over except what is passed here.
  static void playSeason(int chapter, bool snow) {
    Game::gamemode = GameMode::seasonChapter;
    MainController::seasonCareerData->chapterSelection = chapter;
    auto& day = MainController::_gamePlayTripData->_gameDataForCareerWeekDays;
    day = Shared<GameDataForCareerWeekDays>::make();
    day->snowCoverEnable = snow;
  }

  RunningGame game;
  Ref<WeatherInitialiser> trip;
};

}  // namespace

TEST_F(TripWeather, FollowsTheVolumeOfEffects) {
  // Begins a new trip for each slider position. Rain and wind are added up, so a sound that
  // ignored the slider would spoil both the half and the silent case.
  auto loudness = [this](float slider) {
    MainController::optionData->audioData[static_cast<int>(AudioEnumData::InGame_Sound)].audioPlaySlider = slider;
    begin(3, 9);
    return Weather::current()->rainSound->volume + Weather::current()->windSound->volume;
  };
  const float loud = loudness(1);
  // Without this a silent storm would pass the next two checks, as 0 is also half of 0.
  EXPECT_GT(loud, 0.5f);
  EXPECT_FLOAT_EQ(loudness(0.5f), loud / 2);
  EXPECT_EQ(loudness(0), 0);
}

TEST_F(TripWeather, RainIsSofterUnderARoof) {
  begin(3, 9);
  const float outside = Weather::current()->rainSound->volume;
  const Ref<Camera> camera = Camera::main();
  const Ref<SceneObject> cab = SceneObject::make("cab");
  // The roof goes to the main camera, or to the weather's own object when there is no camera.
  cab->setPosition((camera ? camera->object() : Weather::current()->object()).position());
  cab->add<RainShelter>()->size = {4, 4, 4};
  runSeconds(1);
  EXPECT_LT(Weather::current()->rainSound->volume, 0.5f * outside);
  cab->destroyNow();
  runSeconds(1);
  // Taking the roof away must bring back the full volume, not only something louder than before.
  EXPECT_FLOAT_EQ(Weather::current()->rainSound->volume, outside);
}

TEST_F(TripWeather, EveryCodeGivesItsSkiesFromTheFirstFrames) {
  const std::map<int, std::set<std::string>> skies = {{0, {"clear"}},
                                                      {1, {"few clouds", "cloudy", "mostly cloudy", "overcast"}},
                                                      {2, {"light rain", "heavy rain"}},
                                                      {3, {"thunderstorm"}},
                                                      {4, {"clear"}},
                                                      {5, {"fog"}}};
  for (const auto& [code, expected] : skies) {
    std::set<std::string> seen;
    std::set<float> layouts;
    // A code may have several skies, so one trip proves little. If the four of code 1 were equally
    // likely, 40 trips would miss a given one with a chance of 0.75^40, about 1 in 100,000.
    for (int i = 0; i < 40; ++i) {
      begin(code, 9);
      layouts.insert(Sky::current()->cloudLayout);
      seen.insert(Weather::current()->now().name);
      // After only 0.15 seconds the rain has already reached its preset: a trip begins in its
      // weather and doesn't fade into it.
      ASSERT_EQ(Weather::current()->now().rain, Weather::current()->preset().rain);
      ASSERT_EQ(trip->count, 3);
    }
    EXPECT_EQ(seen, expected) << "code " << code;
    EXPECT_GT(layouts.size(), 30u) << "the same clouds on every trip";
  }
  // The map is walked in the order of its keys, so the last trip had code 5, fog. Its far end must
  // lie between 150 and 299.
  EXPECT_NEAR(Weather::current()->fog.end, 224.5, 74.5);

  // This number belongs to another count than the trip's codes: heavy rain is 7 here, but comes
  // from code 2 in the table above.
  Weather::current()->change(7);  // as a mission would
  runSeconds(0.1f);
  EXPECT_EQ(Weather::current()->now().name, "heavy rain");
}

// A weather is a number. Whoever adds one learns here what else has to know it.
TEST_F(TripWeather, HasTheSameNumberInEveryList) {
  const Ref<ConditionInfo>& catalogue = MainController::conditionInfo;
  const List<Ref<DriveWeatherCard>> cards =
      findTemplate("freedrive/trip-page")->findBelow<DriveTripController>(Among::all)->weatherVariant;
  ASSERT_FALSE(cards.empty());
  // The place of a card in the list is the number of its weather. Moving a card therefore
  // renumbers it, and the catalogue's conditionId has to follow.
  for (int number = 0; number < cards.count(); ++number) {
    const DrivingPermitType type = cards[number]->_type;
    const std::string name = nameOf(type);
    const auto entry = std::ranges::find_if(catalogue->conditionClass, [&](const Ref<ConditionClass>& each) {
      return each->conditionsType == ConditionType::Weather && each->conditions == type;
    });
    // Has to stop the test, because the next line reads through the entry.
    ASSERT_NE(entry, catalogue->conditionClass.end()) << name << " is not in Tvq_Info/conditioninfo.json";
    EXPECT_EQ((*entry)->conditionId, number) << name << " in Tvq_Info/conditioninfo.json";
    EXPECT_TRUE(LevelCardDetails::WeatherIcon(number)) << name << " has no picture in InfoIcon/ConditionInfoIcon.json";
    const auto permits = findTemplate("Assets/PermitManager")->findAllBelow<DrivingPermit>(Among::all);
    EXPECT_TRUE(std::ranges::any_of(permits, [&](const auto& permit) { return permit->type_ == type; }))
        << name << " is not in Assets/PermitManager.json";
    begin(number, 9);
    // A clear sky is taken as the sign that a number has none of its own. The two weathers that
    // are meant to be clear must be so, hence the comparison in both directions.
    const bool isPlain = type == DrivingPermitType::Clear || type == DrivingPermitType::Snow;  // snow is Kashmir's
    EXPECT_EQ(Weather::current()->now().name == "clear", isPlain) << name << " has no sky in WeatherInitialiser.cpp";
  }
}

TEST_F(TripWeather, TheSunStandsAtTheTripsHourAndCastsShadowsByDayOnGoodPhones) {
  // The hours 6 and 20 still have shadows, 5.99 and 20.01 no longer do. The last two rows are at
  // noon and fail for one reason each: quality 2 is below the needed 3, or the switch is off.
  const struct {
    float hour;
    int quality, shadowSwitch;
    bool shadows;
  } cases[] = {{6, 3, 1, true},       {20, 5, 1, true},  {5.99f, 3, 1, false},
               {20.01f, 3, 1, false}, {12, 2, 1, false}, {12, 3, 0, false}};
  for (const auto& [hour, quality, shadowSwitch, shadows] : cases) {
    MainController::optionData->graphicsData[0].graphicsLevel = quality;
    MainController::optionData->graphicsData[1].graphicsLevel = shadowSwitch;
    begin(0, hour);
    EXPECT_NEAR(Sky::current()->hour, hour, 0.001);
    EXPECT_EQ(Sky::current()->sun->shadows == LightShadows::soft, shadows) << hour << " h, quality " << quality;
  }
  // Hours past midnight wrap around: 25.5 - 24 = 1.5.
  trip->timeInit(TimeSpan::ofHours(25.5), false);
  runSeconds(1);
  EXPECT_NEAR(Sky::current()->hour, 1.5, 0.001);
}

TEST_F(TripWeather, KashmirHasItsOwnSkyAndHourAndOtherSeasonsNoStorms) {
  auto& chapters = MainController::seasonInfo->seasonChapters;
  while (chapters.count() < 2) chapters.add(chapters[0]);
  chapters[1]->seasonDetails._seasontype = Seasontype::CinematicSeason;
  playSeason(1, true);
  begin(3, 9);
  // An ordinary trip would follow this call, as the test above shows. Here the sky has to stay at
  // 9.
  trip->timeInit(TimeSpan::ofHours(15), false);
  EXPECT_NEAR(Sky::current()->hour, 9, 0.001);
  EXPECT_TRUE(Sky::current()->backdrop);
  // Code 3 is a thunderstorm elsewhere; in this season it turns into an overcast sky.
  EXPECT_EQ(Weather::current()->now().name, "overcast");
  EXPECT_EQ(Weather::current()->season, Season::winter);

  playSeason(2, false);
  begin(3, 9);
  // The code in the game data itself has been lowered from 3, so whoever reads it later finds no
  // storm either.
  EXPECT_LE(MainController::_gameData->weather, 2);
  EXPECT_EQ(Weather::current()->now().name, "clear");
  EXPECT_FALSE(Sky::current()->backdrop);
}
