// The levels under the hands of different people: careful and hasty ones, and those who touch nothing, or everything.
// Nobody may lose what they have won, and there is always a way on.
// trip/EveryDriver.h tells how to play all of them.
#include <iostream>

#include "SeasonLevels.h"
#include "mapview/MapHands.h"
#include "missions/StoryHands.h"
#include "trip/EveryDriver.h"
#include "ui/ScreenTools.h"

namespace {

using enum EventEnum;

const List<EventEnum> everyLevel{trainingDay,
                                 chainPullEventSeason,
                                 maintenanceSeason,
                                 animalCrossing,
                                 perganentLady,
                                 packageDelivery,
                                 inauguration,
                                 filmShoot,
                                 oxygenCylinder,
                                 speedLimitTest,
                                 rewardDay,
                                 epilogue,
                                 Tourists,
                                 Himalayan_Bikes_Transport,
                                 Dam_Transport,
                                 Cricket_Bat,
                                 Avalanche_Rescue,
                                 People_Rescue,
                                 Snow_Way_Out,
                                 Snow_Leopard,
                                 Army_Transport,
                                 Dam_Turbine_Transport,
                                 Brake_Failure,
                                 gameStartHelp,
                                 speedLimitHelp,
                                 doorEvent,
                                 DeliverJCBToQuary,
                                 FirstdeliveryQuarryToCementFactory,
                                 FactoryToSurat,
                                 DrivefromSuratToSOU,
                                 DeliverTurbineToDam,
                                 TurfGrassRollGianttree,
                                 SeatTvscreenBlackscreen,
                                 MoteraFinalSequence};

using Drive = std::tuple<Player, EventEnum>;

List<Drive> drives() {
  if (!Player::areAllAsked())
    return {{{Manner::careful}, packageDelivery},
            {{Manner::careful}, inauguration},
            {{Manner::hasty}, maintenanceSeason},
            {{Manner::idle}, filmShoot},
            {{Manner::backwards}, Himalayan_Bikes_Transport},
            {{Manner::curious}, chainPullEventSeason},
            {{Manner::careful}, DeliverTurbineToDam},
            {{Manner::obedient, 3, 3}, trainingDay},         // rolls in as slowly as it goes
            {{Manner::obedient, 3, 2}, DeliverJCBToQuary}};  // hardly pushes the throttle
  List<Drive> all;
  for (const Player& player : Player::all())
    for (const EventEnum level : everyLevel) all.add({player, level});
  return all;
}

// What the tasks themselves make impossible for some: they ask for speed, or for hands that are quick enough.
bool mayLose(Manner manner, EventEnum level) {
  const List<EventEnum> againstTheClock{packageDelivery,  oxygenCylinder, speedLimitTest, Himalayan_Bikes_Transport,
                                        Avalanche_Rescue, People_Rescue,  Snow_Way_Out,   Snow_Leopard,
                                        Brake_Failure,    perganentLady,  trainingDay};
  switch (manner) {
    case Manner::hasty:  // too fast past people, or into the buffers
      return List<EventEnum>{chainPullEventSeason, maintenanceSeason, filmShoot, DeliverJCBToQuary}.contains(level);
    case Manner::idle:
      if (level == Dam_Transport) return true;  // drives past the yellow line, having read nothing
      [[fallthrough]];
    case Manner::backwards:
      return againstTheClock.contains(level);
    default:
      return false;
  }
}

struct EveryDriver : SeasonLevels, testing::WithParamInterface<Drive> {
  // Whoever obeys wins every task, too.
  std::string outcome() const {
    if (!SeasonTrip::isLost() && !driver.obeysTasks) return "won";
    std::string tasks;
    if (const auto mission = currentMission<EventBaseClass>())
      for (const Shared<ObjectiveData>& task : mission->_objectiveData)
        if (task->objectiveStatus == ObjectiveStatusEnum::Failed) tasks += ", \"" + task->objectiveMessage + "\"";
    if (!SeasonTrip::isLost()) return tasks.empty() ? "won" : "won without" + tasks.substr(1);
    return "lost: " + SeasonTrip::reason() + tasks;
  }
};

TEST_P(EveryDriver, FindsAWayOnAndLosesNothingThatIsWon) {
  const auto [player, story] = GetParam();
  const Manner manner = player.manner;
  level.answersNobody = manner == Manner::idle;
  level.isImpatient = manner == Manner::hasty;
  ASSERT_TRUE(level.trip.game.startAtMenu());
  player.choosesQuality();
  ASSERT_TRUE(level.start(story));
  player.takesOver(driver);
  if (manner != Manner::hasty && (story == maintenanceSeason || story == filmShoot))
    driver.topSpeed = std::min(driver.topSpeed, 45.0f);  // as asked
  SCOPED_TRACE(driver.habits());
  int part = 1;
  std::string last = "won";
  for (bool isOver = false; !isOver; ++part) {
    const bool hasEnded = manner == Manner::idle ? level.playToReport(2400) : playPart(level, 3600);
    TestDriver::liftThumb();
    ASSERT_TRUE(hasEnded) << "part " << part << " has no end; it stands " << stage::toStation()
                          << " m before the station";
    if (last == "won") last = outcome();
    isOver = SeasonTrip::isOver();
    level.goOn();
  }
  if (Player::areAllAsked())
    std::cout << player.name() << ", " << nameOf(story) << ", part " << part - 1 << ": " << last << " ("
              << driver.habits() << ")" << std::endl;
  EXPECT_TRUE(last == "won" || mayLose(manner, story)) << last;
  if (MainController::seasonCareerData->chapterSelection == MapHands::mapSeason) {
    ASSERT_TRUE(MapHands::waitForMap());
  }
  expectASoundFreeDrive();
}

// In one run of the game, as on an evening: slow trains, rides without brakes and races after one another.
TEST_F(SeasonLevels, WhatOneStoryLeavesBehindDoesNotSpoilTheNext) {
  List<EventEnum> evening{Himalayan_Bikes_Transport, Himalayan_Bikes_Transport, Brake_Failure, Snow_Way_Out,
                          packageDelivery};
  if (Player::areAllAsked()) {
    evening = everyLevel;
    Random(std::uint64_t(setting("DRIVER_SEED", 1))).shuffle(evening);
  }
  for (const EventEnum story : evening) {
    SCOPED_TRACE(nameOf(story));
    ASSERT_TRUE(level.start(story));
    EXPECT_EQ(timeScale(), 1);
    EXPECT_EQ(Listener::volume, 1);
    driver.topSpeed = story == maintenanceSeason || story == filmShoot ? 45 : 1000;
    for (bool isOver = false; !isOver;) {
      ASSERT_TRUE(playPart(level));
      EXPECT_FALSE(SeasonTrip::isLost()) << level.reason();
      isOver = SeasonTrip::isOver();
      level.goOn();
    }
    ASSERT_TRUE(runUntil([] { return !stage::inTrip(); }, 30));
    driver.wait(2);
  }
}

INSTANTIATE_TEST_SUITE_P(Levels, EveryDriver, testing::ValuesIn(drives()), [](const auto& drive) {
  return std::get<0>(drive.param).name() + "_" + nameOf(std::get<1>(drive.param));
});

}  // namespace
