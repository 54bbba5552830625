// The herd on the line.
#include "SeasonLevels.h"

#include "missions/elephants/AnimalCrossingEvent.h"
#include "missions/elephants/BarFillSystem.h"
#include "platform/drawing/Camera.h"
#include "platform/space/NavAgent.h"
#include "services/SubstitutePhone.h"

namespace {

TEST_F(SeasonLevels, TheHerdGoesForHornTorchAndCrackersAndComesBackForWhoLetsGo) {
  const Substituted<SubstituteAnalytics, &Phone::analytics> analytics;
  ASSERT_TRUE(level.trip.game.startAtMenu());
  for (const Ref<SeasonChapterLevel>& each : MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels)
    each->playingData._gameDataForCareerWeekDays->fromPlatFormId = 2;  // the last talk is then held on a steep bank
  ASSERT_TRUE(level.start(EventEnum::animalCrossing));
  ASSERT_TRUE(level.playToReport(90)) << "no elephants";
  analytics->take("gameplay");
  level.goOn();
  const auto mission = [] { return currentMission<AnimalCrossingEvent>(); };
  const auto offersBar = [&] { return mission() && mission()->canvasAnimalCrossing->isActive(); };
  const auto countOnTheLine = [&] {
    return std::ranges::count_if(mission()->animals, [&](const Ref<Animals>& animal) {
      return std::abs(mission()->set->toLocal(animal->object().position()).x) < 2.6;  // they walk round one another
    });
  };
  // The others have been driven off, but may still be on their way.
  const auto countStaying = [&] {
    return std::ranges::count(mission()->animals, false,
                              [](const auto& animal) { return animal->movingToOutsideTrack; });
  };

  ASSERT_TRUE(level.playUntil([&] { return mission() && !mission()->animalsInsideTrack.empty(); }));
  List<Vector3> places;
  for (const Ref<Animals>& animal : mission()->animals) places.add(animal->object().position());
  ASSERT_TRUE(level.playUntil([&] { return mission() && stage::isMoving() && mission()->herd.ahead() < 200; }));
  EXPECT_FALSE(mission()->hero->object().isActiveInScene()) << "he would sit in the driver's view";
  ASSERT_TRUE(level.playUntil(offersBar));
  float longestWay = 0;
  for (int i = 0; i < places.count(); ++i)
    longestWay = std::max(longestWay, distance(places[i], mission()->animals[i]->object().position()));
  EXPECT_GT(longestWay, 0.5f) << "they mill about";
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  for (const Ref<Animals>& animal : mission()->animals)
    EXPECT_GT(distance(animal->object().position(), Game::player->position()), 8);
  EXPECT_EQ(countStaying(), 8);
  const Ref<SceneObject> button = mission()->barFillSystem->barPressBtn->object();
  driver.hold(button, 6);
  driver.wait(1);
  EXPECT_EQ(countStaying(), 4);
  driver.wait(15);
  EXPECT_EQ(countStaying(), 8) << "they come back";

  for (const int left : {4, 1, 0}) {
    ASSERT_TRUE(level.playUntil(offersBar));
    while (offersBar()) driver.hold(button, 1);
    driver.wait(12);
    EXPECT_EQ(countStaying(), left);
    EXPECT_LE(countOnTheLine(), left + 2) << "two may be in each other's way";
    if (left != 1) continue;
    ASSERT_TRUE(level.playUntil([] { return wasSaid("The biggest one is still thinking."); }, 60));
    const Vector3 head = mission()->animalsInsideTrack[0]->object().position() + Vector3{0, 1, 0};
    const Vector3 seen = Camera::main()->worldToScreen(head);
    EXPECT_FALSE(radio().menu->find<Rectangle>()->worldRect().contains({seen.x, seen.y})) << "behind the radio's panel";
    EXPECT_TRUE(seen.x > 0 && seen.x < float(screenWidth()) && seen.y < float(screenHeight())) << "out of the picture";
  }
  mission()->animals[0]->agent->warp(places[0]);  // as one that has given up in the crowd
  ASSERT_TRUE(level.playToReport(60)) << "the herd";
  List<std::string> steps;  // as the dashboards know them
  for (const std::string& event : analytics->take("gameplay"))
    if (event.starts_with("design|Season_1:")) steps.add(event.substr(event.rfind(':') + 1));
  EXPECT_EQ(steps, (List<std::string>{"Start",
                                      "Rajiv Player Message",
                                      "Engine Start",
                                      "Path Found",
                                      "Train Leave Station Message",
                                      "Warning Phrase",
                                      "Spawn Animal",
                                      "Show Animal",
                                      "Horn Warning Message",
                                      "Horn Action Start",
                                      "Horn Action Done",
                                      "Flame Warning Message",
                                      "Rajivi Karthick Message",
                                      "Flame Action Start",
                                      "Flame Action End",
                                      "Cracker Warning Message",
                                      "Cracker Action Start",
                                      "Cracker Action End",
                                      "Rajiv Cabin Final Message",
                                      "karthi Puch Rajiv",
                                      "Success"}));
  EXPECT_TRUE(std::ranges::all_of(currentMission<EventBaseClass>()->_objectiveData, [](const auto& objective) {
    return objective->objectiveStatus == ObjectiveStatusEnum::Completed;
  }));
  mission()->start(mission()->EndEvents());
  EXPECT_TRUE(mission()) << "until the next frame";
  runSeconds(0.1f);
  EXPECT_FALSE(mission());
  level.goOn();
  ASSERT_TRUE(level.playUntil([] { return stage::isCurtainUp() && isTalkedTo(); }, 60));
  List<float> heads;  // on the screen
  for (const char* name : {"Mr. Iyer", "Rajiv", "Karthik"}) {
    const Vector3 feet = currentMission<StagedTalk>()->set->child(name)->position();
    heads.add(Camera::main()->worldToScreen(feet + Vector3{0, 0.9f, 0}).y / float(screenHeight()));
  }
  EXPECT_LT(std::ranges::max(heads) - std::ranges::min(heads), 0.06f) << "one of them looks like a child";
  ASSERT_TRUE(level.playToReport(60)) << "the report on no elephants";
  EXPECT_EQ(stateOf(EventEnum::animalCrossing), State_Chapter_Level::finished);
}

}  // namespace
