// Careers on the game's own rules, without the driving, to tune what trips, packs and gifts give and what things cost.
//
// tools/simulate-careers plays hundreds and prints how they go.
#include <gtest/gtest.h>

#include "career/CareerTools.h"
#include "career/chapters/ChapterWeekScreenController.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "content/CareerInfo.h"
#include "core/RunningGame.h"
#include "core/records/BuilderData.h"
#include "core/records/CategorygameData.h"
#include "core/records/PlayerData.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/RDataTVQ.h"
#include "core/wallet/bdtCLS.h"
#include "freedrive/endscreens/ReportMenuSplash.h"
#include "network/cities/StationListClass.h"
#include "stage/GamePlayTripData.h"
#include "store/goals/Achievements.h"
#include "store/packs/PackGenerator.h"
#include "store/pass/SeasonPassData.h"

namespace {

using Kind = CareerGenerationType;
using enum RewardingType;

// One kind of player, as the test parameter. Repeating a value in stars makes it likelier: {1, 1,
// 2} gives one star on about two trips of three.
struct Player {
  const char* name;
  List<int> stars;    // one is drawn for each trip
  float failedTrips;  // share of all
  bool spendsGems;    // on premium packs, and earns them by goals and the gem run
};

// The order matters to LongCareer, which takes players[1] by position. The number of entries also
// divides CAREERS into careers per kind.
const Player players[] = {
    {"good driver, spends gems", {2, 3, 3}, 0, true},
    {"good driver, ignores gems", {2, 3, 3}, 0, false},
    {"middling driver, spends gems", {1, 1, 2}, 0.15f, true},
    {"middling driver, ignores gems", {1, 1, 2}, 0.15f, false},
};

int coins() { return MainController::bdt->GetCT(); }
int gems() { return MainController::bdt->GetGt(); }

// What a player has, each time that an hour of play is over.
struct Standing {
  int trains = 0, coins = 0, gems = 0;
};

// Plays one career against the running game's own records. Trips are not driven: their wear,
// minutes, goal progress and rewards are fed straight into those records, and the career notes
// when trains arrive and how worn the engines get.
struct Career {
  static constexpr int minutesPerLeg = 5;
  // The player drives for an hour in the morning and for another in the evening.
  static constexpr TimeSpan betweenHours = TimeSpan::ofHours(12);

  const Player& player;
  // Declared before splash and packs, so it is built before them and destroyed after them.
  RunningGame game;
  Ref<ReportMenuSplash> splash;
  PackGenerator packs;

  int minutes = 0, trips = 0;
  List<int> blueprintsInPremiumPacks;
  // firstNewTrainAt stays -1 until a train arrives, while lastNewTrainAt starts at 0, so the first
  // wait is measured from the start of the career.
  int firstNewTrainAt = -1, lastNewTrainAt = 0, longestWait = 0;  // minutes
  int unpaidServices = 0;                                         // an engine was due, and the coins did not reach
  float worstCondition = 100;                                     // of an engine at departure, in percent
  List<Standing> afterEachHour;

  // The seed and the stopped clock come before the game starts, so whatever start-up draws or
  // dates already depends on them. A failed start throws, because gtest's ASSERT macros return
  // from the function and cannot be used in a constructor.
  Career(const Player& player, std::uint64_t seed) : player(player) {
    rng().seed(seed);
    stopClockAt(DateTime::of(2027, 3, 1, 9));
    device::pretendOnline(true);
    if (!game.startAtMenu()) throw Error("The game does not start");
    splash = spawn("trip/report/splash")->find<ReportMenuSplash>();
    saveTogether([this] {
      // The rewards of all season levels, free and premium, are granted at minute 0. A train among
      // them sets firstNewTrainAt to 0.
      for (const SeasonLevel& level : MainController::seasonPassData->seasonLevels) takeWelcomeGift(level);
    });
  }
  // The constructor stopped the clock, so it is set running again for whatever comes after this
  // career.
  ~Career() { letClockRun(); }

  // The argument is the total since the career began, not a number of hours to add. Calling it
  // with a total already reached plays nothing more.
  void playHours(int hours) {
    while (afterEachHour.count() < hours) {
      saveTogether([this] { beginHour(); });
      // The end is counted from the start of the career, so an overrun shortens the next hour: a
      // trip that lasts from minute 55 to 70 leaves 50 minutes until 120.
      const int end = 60 * (afterEachHour.count() + 1);
      while (minutes < end) saveTogether([this] { playTrip(); });
      afterEachHour.add({trainsOwned(), coins(), gems()});
    }
    // The wait still running at the end counts too: with the last train at minute 400 and the end
    // at 600, it is 200 minutes.
    longestWait = std::max(longestWait, minutes - lastNewTrainAt);
  }
  // takeChapter has to come first, since it generates the day that takeEngine and drive read
  // through career::today().
  void playTrip() {
    const CareerWeekClassData& card = takeChapter();
    drive(card, takeEngine(card));
    if (player.spendsGems) spendGems();
  }

  static List<Ref<CareerWeekClassData>> openChapters() {
    // This is a copy, so the erasing below leaves careerInfo's own list whole.
    List<Ref<CareerWeekClassData>> open = MainController::careerInfo->weekClassDatas;
    std::erase_if(open, [](const auto& card) { return !ChapterWeekScreenController::IsAvailableToPlay(*card); });
    return open;
  }
  static List<career::Train> fleet() {
    List<career::Train> trains = MainController::engineBuilderData;
    trains.addAll(MainController::coachBuilderData);
    return trains;
  }
  // Engines and coaches both count as trains here and in all the limits below.
  static int trainsOwned() { return static_cast<int>(std::ranges::count_if(fleet(), career::isOwned)); }

 private:
  void takeWelcomeGift(const SeasonLevel& level) {
    for (const List<RewardData>& row : {level.freePass, level.premiumPass})
      for (const RewardData& gift : row)
        grant({{.rewardType = gift.rewardType, .id = gift.ID, .itemCount = gift.rewardCount}});
  }
  // Whether a reward adds a train shows only in the fleet, so the owned trains are counted before
  // and after. Several trains from one list of rewards make a single arrival.
  void grant(const List<AddRewards>& rewards) {
    const int before = trainsOwned();
    for (const AddRewards& reward : rewards) SeasonPassData::RewardData(reward);
    noteNewTrains(before);
  }
  // Closes the wait since the last arrival. With lastNewTrainAt at 90 and minutes at 150, the wait
  // is 60, and the next one starts from 150.
  void noteNewTrains(int before) {
    if (trainsOwned() == before) return;
    longestWait = std::max(longestWait, minutes - lastNewTrainAt);
    lastNewTrainAt = minutes;
    if (firstNewTrainAt < 0) firstNewTrainAt = minutes;
  }

  // The first hour keeps the constructor's time, nine in the morning; the second is at 21:00, the
  // third at nine the next day. Trips add to minutes but do not move this clock.
  void beginHour() {
    if (afterEachHour.empty()) {
      MainController::achievements->prepareDay();
    } else {
      stopClockAt(DateTime::now() + betweenHours);
      // Runs after the clock has moved, so that the goals are prepared for the new time.
      MainController::achievements->prepareDay();
    }
    open(TimeplyPack);
  }
  void open(RewardingType kind) {
    // The pack is generated first, then its contents are read and copied. For a premium pack, the
    // count goes into the statistics before anything is granted.
    packs.generate(kind);
    const List<AddRewards> contents = PackGenerator::ReturnSelectedStorePack(kind)->addRewardsItem;
    if (kind == PremiumPack) blueprintsInPremiumPacks.add(blueprintsIn(contents));
    grant(contents);
  }
  // Adds up the item counts of whatever is not money: rewards of 3 and 4 items beside 500 coins
  // make 7.
  static int blueprintsIn(const List<AddRewards>& contents) {
    int count = 0;
    for (const AddRewards& reward : contents)
      if (reward.rewardType != RewardType::inGameMoney) count += reward.itemCount;
    return count;
  }
  // Goals are claimed first, so that gems they pay can be spent at once.
  void spendGems() {
    claimGoals();
    // The price is read again before each purchase. With 250 gems and a price of 100, two packs
    // are bought and 50 gems remain, if the packs hold none. The price must be above zero for the
    // loop to end.
    for (int price; gems() >= (price = PackGenerator::ReturnSelectedStorePack(PremiumPack)->premiumPackBuyValue);) {
      MainController::playerDetails->Credit_System(0, -price, 0, 0, false);
      open(PremiumPack);
    }
  }
  // Nothing here remembers what was claimed: a step whose target is reached is passed to claimStep
  // again after the next trip.
  static void claimGoals() {
    Achievements& goals = *MainController::achievements;
    for (int i = 0; i < goals.achievementData.count(); ++i) {
      const AchievementData& goal = *goals.achievementData[i];
      for (int step = 0; step < goal.achievement_rewardDataValue.count(); ++step)
        if (goal.achievement_rewardDataValue[step].targetValue <= static_cast<float>(goal.progress(step, false)))
          goals.claimStep(i, step, false);
    }
    // A daily slot names one goal and one of its steps, and both calls get true where the loop
    // above passes false.
    for (const auto& slot : MainController::achievement_reward_data->rewardDailySaveData)
      if (slot.targetValue <= static_cast<float>(goals.dailyRewardData[slot.todayRewardSelection]->progress(
                                  slot.todaySelectionIndex, true)))
        goals.claimStep(slot.todayRewardSelection, slot.todaySelectionIndex, true);
    goals.claimAllTasks();
  }

  // The first trips are the short ones at the top of the list; later, any open chapter that takes under half an hour.
  const CareerWeekClassData& takeChapter() {
    // The list dies with this method, but the returned reference stays valid because careerInfo
    // holds the same chapter objects.
    const List<Ref<CareerWeekClassData>> open = openChapters();
    for (;;) {
      // On the first four trips the card is fixed, so a retry can only differ through a newly
      // generated week. Those chapters therefore need a chapterTypeClass, and at least four must
      // be open at the start.
      const CareerWeekClassData& card = trips < 4 ? *open[trips] : *rng().pick(open);
      if (!card.chapterTypeClass) continue;
      if (card.chapterName == Kind::Gem_Challenge &&
          !(player.spendsGems && ChapterWeekScreenController::IsGemsAvailable()))
        continue;
      career::generateWeek(card);
      // Eight stations make seven legs, 35 minutes by minutesPerLeg, which is the longest trip
      // accepted. A longer one is dropped and its week generated anew.
      if (career::today()->stationList.count() > 8) continue;
      MainController::playerdata->gemChallengeTimer = DateTime::now();
      return card;
    }
  }
  // The fittest engine that the day allows, serviced when that is offered and can be paid.
  career::Train takeEngine(const CareerWeekClassData& card) {
    const List<TrainEngine>& listed = card.chapterTypeClass->trainEngineBasedPerWeek;
    // ranges::max needs a non-empty range, so the player must own at least one of the engines
    // allowed. The chapter's own list goes before the day's.
    const career::Train engine = career::trainOf(
        std::ranges::max(career::owned(listed.empty() ? career::today()->availableEngineId : listed), {},
                         [](TrainEngine each) { return career::conditionOf(career::trainOf(each)); }));
    // Holds the condition that is left, in percent, not the wear: a condition of 0.65 gives 65,
    // and the price is then asked for the missing 35.
    const float worn = 100 * career::conditionOf(engine);
    const int price = truncated(MainController::rDataTVQ->ReturnSpendInGMSRequirement(100 - worn));
    // An engine at exactly 80 is not serviced; CataloguesTest shows that it still has its full
    // strength there.
    if (worn < 80 && price <= coins()) {
      MainController::playerDetails->Credit_System(-price, 0, 0, 0, false);
      for (const ServicingRequirement& item : engine->servicingData)
        MainController::builderData->SetAfterServicingData(engine->id, 100, item.serviceDetails);
    } else if (worn < 80) {
      ++unpaidServices;
    }
    // The condition is read again, so a serviced engine counts as it departs and not as it came
    // in.
    worstCondition = std::min(worstCondition, 100 * career::conditionOf(engine));
    return engine;
  }
  // Wear, minutes and goal progress are added before the outcome is drawn, so a failed trip costs
  // as much time and condition as a good one but earns nothing below the return.
  void drive(const CareerWeekClassData& card, const career::Train& engine) {
    const career::Day day = MainController::_gamePlayTripData->_gameDataForCareerWeekDays = career::today();
    const float metres = CommonGenerationBasedOnWeek::TotalKilometer(day->stationList);
    // One call for each full 50 metres: a trip of 120 metres makes two, and the last 20 are
    // dropped.
    for (float driven = 50; driven <= metres; driven += 50) MainController::builderData->SetKiloMeter(engine->id);
    ++trips;
    minutes += minutesPerLeg * (day->stationList.count() - 1);
    countForGoals(*day);

    const bool succeeds = rng().real() >= player.failedTrips;
    // Has to be set before LastStaionIndex, which records no result outside the career.
    Game::gamemode = GameMode::career_mode;
    MainController::playerdata->playerCurrentDays = DaysEnum::Tuesday;
    if (succeeds) MainController::careerInfo->CurrentDaysUpdate(day->stationList.back()->station_id);
    MainController::careerInfo->LastStaionIndex(succeeds);
    if (!succeeds) return;
    MainController::playerDetails->Credit_System(0, truncated(card.rewardGems), 0, 0, false);
    // The gems are already paid here; only chapters with the common end screen go on to the splash
    // and its rewards, and Brake_Competitive is left out even then.
    if (card.typeOfEndScreen != TypeOfEndScreen::commonEndScreen || card.chapterName == Kind::Brake_Competitive) return;
    splash->GetRewardTrain(0);
    splash->GetRewardItem(rng().pick(player.stars));
    // The splash grants by itself, not through Career::grant, so the trains are counted around it
    // here.
    const int before = trainsOwned();
    splash->grant();
    noteNewTrains(before);
  }
  static void countForGoals(const GameDataForCareerWeekDays& day) {
    constexpr float signalsPerLeg = 6;
    const float legs = static_cast<float>(day.stationList.count() - 1);
    auto count = [](achievementType type, float amount) {
      MainController::categorygameData->CategoryRewardValueFeed(type, -1, amount, true);
    };
    count(achievementType::tripCompleted, 1);
    count(achievementType::stationStopped, legs);
    count(achievementType::signalFollowed, legs * signalsPerLeg);
    // Each leg is cut to whole kilometres before it is added: legs of 1900 and 1700 metres count 1
    // + 1, not 3.
    for (int i = 0; i + 1 < day.stationList.count(); ++i)  // whole kilometres of each leg, as a trip counts them
      count(
          achievementType::distance,
          std::trunc(CommonGenerationBasedOnWeek::TotalKilometer({day.stationList[i], day.stationList[i + 1]}) / 1000));
  }
};

// The table -----------------------------------------------------------------------------------------------------------

// The value that this share of them does not exceed.
int quantile(List<int> values, double share) {
  std::ranges::sort(values);
  // Picks the nearest rank, so the result is a value that occurred. Of ten values, 0.1 gives index
  // 1 and 0.9 gives index 8; a share of 1 gives the largest. The list must not be empty.
  return values[static_cast<int>(share * (values.count() - 1) + 0.5)];
}

// Collects careers of one kind of player. The waits and conditions hold one value per career,
// while the packs of all careers are pooled.
struct Summary {
  List<List<Standing>> standings;  // by career
  List<int> waits, conditions;
  List<int> packs;  // the blueprints in each premium pack
  int unpaidServices = 0, trips = 0;

  void add(const Career& career) {
    standings.add(career.afterEachHour);
    waits.add(career.longestWait);
    conditions.add(truncated(career.worstCondition));
    packs.addAll(career.blueprintsInPremiumPacks);
    unpaidServices += career.unpaidServices;
    trips += career.trips;
  }
  // Turns the table round: one figure at one hour, across the careers. Hours count from 0, so 9 is
  // the tenth, and each career must have played that far.
  List<int> column(int hour, int Standing::*field) const {
    List<int> values;
    for (const List<Standing>& career : standings) values.add(career[hour].*field);
    return values;
  }
  void print(const char* title) const {
    std::printf("\n%s: %d careers\n  hour  trains (10%%, half, 90%%)  coins (10%%, half, 90%%)  gems (half)\n", title,
                standings.count());
    for (int hour = 0; hour < standings[0].count(); ++hour) {
      const List<int> trains = column(hour, &Standing::trains), money = column(hour, &Standing::coins);
      std::printf("  %4d  %6d %6d %6d      %8d %7d %7d  %8d\n", hour + 1, quantile(trains, 0.1), quantile(trains, 0.5),
                  quantile(trains, 0.9), quantile(money, 0.1), quantile(money, 0.5), quantile(money, 0.9),
                  quantile(column(hour, &Standing::gems), 0.5));
    }
    // A long wait is bad but a low condition is too, so the unlucky tenth is at 0.9 for the waits
    // and at 0.1 for the conditions.
    std::printf(
        "  longest wait for a new train: %d min in half of them, %d in nine of ten; worst engine: %d %%, %d %%\n"
        "  services that could not be paid: %d on %d trips\n",
        quantile(waits, 0.5), quantile(waits, 0.9), quantile(conditions, 0.5), quantile(conditions, 0.1),
        unpaidServices, trips);
    // Players who ignore gems open no premium packs, and quantile cannot take an empty list.
    if (!packs.empty())
      std::printf("  blueprints in a premium pack: %d (10%%), %d (half), %d (90%%), in %d packs\n",
                  quantile(packs, 0.1), quantile(packs, 0.5), quantile(packs, 0.9), packs.count());
  }
};

// CAREERS=400 judges the shares that the game aims at; a single career of each kind can only show that nobody runs dry.
struct SimulatedCareers : testing::TestWithParam<Player> {};

TEST_P(SimulatedCareers, BringNewTrainsAndKeepTheEnginesFit) {
  const char* wanted = std::getenv("CAREERS");
  // CAREERS is shared among the four kinds: 400 gives 100 careers each. A value below 4, or one
  // that is not a number, still gives one.
  const int count = wanted ? std::max(std::atoi(wanted) / static_cast<int>(std::ssize(players)), 1) : 1;
  Summary summary;
  for (int seed = 1; seed <= count; ++seed) {
    Career career(GetParam(), static_cast<std::uint64_t>(seed));
    career.playHours(10);
    summary.add(career);
  }
  if (wanted) summary.print(GetParam().name);
  const List<int> trains = summary.column(9, &Standing::trains);
  // Without CAREERS the single career is its own quantile, so the limits are wider to allow for
  // one unlucky seed.
  EXPECT_GE(quantile(trains, 0.1), wanted ? 30 : 18);
  EXPECT_LT(quantile(trains, 0.9), Career::fleet().count());
  EXPECT_LE(quantile(summary.waits, 0.9), wanted ? 120 : 240);
  EXPECT_EQ(summary.unpaidServices, 0);
  // A share of 1 is the maximum, so this holds for the richest career.
  EXPECT_LT(quantile(summary.column(9, &Standing::coins), 1), 150000);
  if (wanted) {
    // The trains after the first hour include those from the welcome gifts.
    const List<int> early = summary.column(0, &Standing::trains);
    EXPECT_GE(quantile(early, 0.1), 8);
    EXPECT_LE(quantile(early, 0.9), 11);
  }
  if (wanted && !summary.packs.empty()) {
    EXPECT_GE(quantile(summary.packs, 0.1), 5) << "premium packs run dry";
  }
}

INSTANTIATE_TEST_SUITE_P(Players, SimulatedCareers, testing::ValuesIn(players));

struct LongCareer : testing::TestWithParam<int> {};

// Uses the good driver who ignores gems, so chapters have to open without the gem run or premium
// packs. The parameter is the seed.
TEST_P(LongCareer, GoesOnFor200TripsAndOpensEveryChapter) {
  Career career(players[1], static_cast<std::uint64_t>(GetParam()));
  while (career.trips < 200) career.playHours(career.afterEachHour.count() + 1);
  EXPECT_LE(career.firstNewTrainAt, 30);
  EXPECT_GE(career.worstCondition, 40) << "the player could not keep an engine fit";
  EXPECT_EQ(Career::openChapters().count(), MainController::careerInfo->weekClassDatas.count());
}

INSTANTIATE_TEST_SUITE_P(SimulatedCareers, LongCareer, testing::Values(1, 2));

}  // namespace
