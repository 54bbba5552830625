// Goods for the works: loaded, driven and unloaded, as players meet it.
#include <gtest/gtest.h>

#include <set>

#include "Setting.h"
#include "core/loading/CommonCanvasFunctions.h"
#include "core/records/OptionsData.h"
#include "events/Audience.h"
#include "events/SeasonTrip.h"
#include "events/Spectator.h"
#include "freedrive/endscreens/MapViewEndScreenMapViewController.h"
#include "missions/goods/CalciteDelivery.h"
#include "missions/goods/DiggerDelivery.h"
#include "missions/goods/GoodsTrain.h"
#include "missions/goods/GoodsTransport.h"
#include "network/laying/PlacedPieces.h"
#include "platform/sound/SoundSource.h"
#include "presentation/cameras/CameraController.h"
#include "stage/Stage.h"
#include "stations/people/PeopleManager.h"
#include "stations/people/PlatformPeople.h"
#include "trains/ai/AITrainManager.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"

namespace {

struct Goods : testing::Test {
  SeasonTrip level;
  TestDriver& driver = level.driver;

  static State_Chapter_Level state(EventEnum story) {
    return MainController::seasonCareerData->GetChapterStateLevel(story);
  }
  // Where something stands, seen from the middle of a wagon: x to the side, y above the rails, z to the front.
  static Vector3 onWagon(const SceneObject& thing, int number) {
    return stage::wagon(number)->toLocal(thing.position());
  }
};

TEST_F(Goods, DiggersDriveAboardRideInEveryCurveAndDriveOff) {
  ASSERT_TRUE(level.start(EventEnum::DeliverJCBToQuary));
  auto& mission = *currentMission<DeliverJCBToQuaryEvent>();
  const SceneObject& first = *mission.JcbONTrackParent->child("first");
  ASSERT_TRUE(level.playUntil([&] { return mission.eventState == DiggerDelivery::JCBConversationStart; }, 60));
  const int last = stage::wagonCount() - 2;
  EXPECT_LT(onWagon(first, last).z, -stage::deckEnd) << "behind the train";

  ASSERT_TRUE(level.playUntil([] { return stage::speed() > 60; }, 200));
  for (int i = 0; i < 40; ++i) {
    driver.wait(1);
    EXPECT_NEAR(onWagon(first, last).y, stage::deckHeight, 0.02f);
    EXPECT_LT(std::abs(onWagon(first, last).z), stage::deckEnd);
  }
  ASSERT_TRUE(level.playUntil([] { return stage::tripHasEnded(); }, 400));
  EXPECT_LT(onWagon(first, last).z, -stage::deckEnd) << "it has left the train";
}

TEST_F(Goods, TheStonesArrivalIsFilmedWhereTheWorksStands) {
  ASSERT_TRUE(level.trip.game.startAtMenu());
  MainController::optionData->graphicsData[0].graphicsLevel = 0;  // a landmark that is left out would end the scene
  ASSERT_TRUE(level.start(EventEnum::FirstdeliveryQuarryToCementFactory));
  const Ref<VirtualCamera> view = currentMission<FirstdeliveryQuarryToCementFactory>()->cementFactoryViewer;
  ASSERT_TRUE(level.playUntil([] { return stage::levers().container->isActiveInScene() && stage::isMoving(); }));
  EXPECT_FALSE(stage::driver().isOverLimit()) << "the script hands over a speed that costs points";
  ASSERT_TRUE(level.playUntil([&] { return VirtualCamera::chosen() == view; }));
  EXPECT_TRUE(stage::hasArrived());
  driver.wait(1);
  const List<Matrix> works = PlacedPieces::copiesOf("models/landmarks/kiln_works.glb");
  ASSERT_FALSE(works.empty());
  EXPECT_LT(distance(view->object().position(), works[0].origin), 130);
}

TEST_F(Goods, WhoMissesTheQuarryLoadsAgain) {
  const auto report = []() -> MapViewEndScreenMapViewController& {
    return *RunningTrip::hub().smileyMenuController->careerModeEndScreenController->mapViewEndScreenMapViewController;
  };
  ASSERT_TRUE(level.start(EventEnum::DeliverJCBToQuary));
  driver.stopsAtStations = driver.obeysSignals = false;
  driver.driveUntil([&] { return report().retryCanvas->alpha == 1; });
  driver.waitFor("another try", [&] { return report().retryCanvas->alpha == 1; });
  EXPECT_NE(state(EventEnum::DeliverJCBToQuary), State_Chapter_Level::finished);
  driver.tap(report().retryBtn->object());
  driver.waitFor("the next try", [] { return !InputController::everythingInitialised; });
  driver.waitFor("the diggers", [] {
    const auto mission = currentMission<DeliverJCBToQuaryEvent>();
    return mission && mission->eventState == DiggerDelivery::JCBConversationStart;
  });
}

// By the crane, or by a tap of somebody who doesn't want to wait for it.
TEST_F(Goods, TheCraneSetsThreeJeepsOnTheLastWagons) {
  for (const bool isSkipped : {false, true}) {
    SCOPED_TRACE(isSkipped ? "skipped" : "watched");
    ASSERT_TRUE(level.start(EventEnum::Army_Transport));
    auto& mission = *currentMission<Common_Event>();
    ASSERT_TRUE(level.playUntil([&] { return mission.craneController->loading; }, 60));
    for (const Ref<PlatformPeople>& platform : stage::crowds().platformsWithPeople)
      EXPECT_TRUE(platform->peopleInPlatform.empty()) << "somebody walks about under the crane";
    const SceneObject& van = *stage::wagon(stage::wagonCount() - 1);
    EXPECT_FALSE(van.isActiveInScene()) << "it stands before the crane's cameras";
    if (isSkipped) {
      level.isImpatient = true;
      const Ref<SceneObject> skip = stage::hub().commonCanvasContoller->skipLoadingBtn->object();
      ASSERT_TRUE(level.playUntil([&] { return skip->isActiveInScene(); }, 60));
      driver.tap(skip);
    }
    ASSERT_TRUE(level.playUntil([] { return stage::levers().container->isActiveInScene() && stage::isMoving(); }, 120));
    EXPECT_TRUE(van.isActiveInScene());
    for (int i = stage::wagonCount() - 4; i < stage::wagonCount() - 1; ++i) {
      const List<Ref<SceneObject>> loads = stage::wagon(i)->child("load")->children();
      ASSERT_EQ(loads.count(), 1) << i;
      EXPECT_NEAR(distance(onWagon(*loads[0], i), {0, stage::deckHeight, 0}), 0, 0.01f) << i;
    }
  }
}

TEST_F(Goods, ALoadThatNoMissionPlacesGoesToTheTestCoach) {
  const Ref<SceneObject> yard = SceneObject::make("yard"), load = SceneObject::make("load", yard);
  SceneObject::make("PP", load)->setLocalPosition({0, 0.5f, 0});
  load->setPosition({2, 0, 3});
  const Ref<LoadingCraneController> crane = spawn("missions/goods/loading-crane", yard)->find<LoadingCraneController>();
  crane->object().setActive(true);
  crane->testCoach = SceneObject::make("coach", yard);
  crane->testCoach->setPosition({0, 0.6f, 8});
  runFrame();
  crane->start(crane->Load(load, crane->testCoach, 0));
  EXPECT_TRUE(runUntil([&] { return !crane->loading; }, 200));
  EXPECT_EQ(load->position(), crane->testCoach->position());
  yard->destroyNow();
}

// Nobody drives through an empty valley, and nobody waits for the others either.
struct Company : Goods, testing::WithParamInterface<std::pair<EventEnum, const char*>> {};

TEST_P(Company, PassesOnTheOtherTrackAndCallsOverTheRadio) {
  constexpr float beside = 6, underWay = 30;  // metres; km/h
  ASSERT_TRUE(level.start(GetParam().first));
  std::set<const AITrainManager*> passed;
  float heldAt = 0;  // metres before the station, by a signal that isn't the station's
  const auto look = [&] {
    if (!stage::isCurtainUp() || stage::speed() < underWay) return stage::tripHasEnded();
    for (const Ref<AITrainManager>& other : stage::otherTrains())
      if (other && stage::distanceTo(other->object()) < beside) passed.insert(other.get());
    const TestDriver::Reading hud = TestDriver::read();
    if (hud.toRedSignal && hud.toStation && *hud.toRedSignal < *hud.toStation - 50) heldAt = *hud.toStation;
    return stage::tripHasEnded();
  };
  ASSERT_TRUE(level.playUntil(look, 500));
  EXPECT_GE(passed.size(), 1U);
  EXPECT_EQ(heldAt, 0) << "a red signal for another train";
  const auto& said = conversations()._communicationHistory;
  EXPECT_EQ(std::ranges::count(said, GetParam().second, &History::content), 1) << "as the other train comes";
}

INSTANTIATE_TEST_SUITE_P(Kashmir, Company,
                         testing::Values(std::pair(EventEnum::Army_Transport, "You told them to go on."),
                                         std::pair(EventEnum::Dam_Turbine_Transport, "I counted at the door.")),
                         [](const auto& level) { return nameOf(level.param.first); });

struct EveryDelivery : Goods, testing::WithParamInterface<EventEnum> {};

// Whoever only drives, and taps nothing away, gets through, reads every line, sees who says it, and has turned the
// sound off. STORY_SEED=7 draws other platforms and passers-by.
TEST_P(EveryDelivery, ArrivesAndIsFinished) {
  ASSERT_TRUE(level.trip.game.startAtMenu());
  for (auto& slider : MainController::optionData->audioData) slider.audioPlaySlider = 0;
  rng().seed(std::uint64_t(setting("STORY_SEED", 1)));
  ASSERT_TRUE(level.start(GetParam()));
  Audience audience;
  Spectator spectator;
  audience.elsewhere = {"film"};  // its lines are subtitles
  const List<Shared<ObjectiveData>> tasks = currentMission<EventBaseClass>()->_objectiveData;
  EXPECT_EQ(tasks.empty(), GetParam() == EventEnum::DrivefromSuratToSOU) << "the screen says what to do";
  level.answersNobody = true;
  const Ref<GoodsMission> delivery = currentMission<GoodsMission>();
  ASSERT_TRUE(level.playUntil([&] {
    audience.watch();
    spectator.watch();
    return stage::levers().container->isActiveInScene() && stage::isMoving();
  }));
  EXPECT_TRUE(stage::cameras().mainCamera->enabled()) << "the player drives in the view of the last scene";
  EXPECT_TRUE(Listener::hearing()) << "the player drives in silence";
  bool isReceived = !delivery || !delivery->receivers;
  ASSERT_TRUE(level.playUntil(
      [&] {
        audience.watch();
        spectator.watch();
        isReceived |= delivery && delivery->receivers && delivery->receivers->isActiveInScene();
        return stage::tripHasEnded();
      },
      500));
  EXPECT_TRUE(isReceived) << "nobody waits for the goods";
  EXPECT_EQ(audience.missed(), "");
  EXPECT_EQ(spectator.complaints(), "");
  EXPECT_EQ(audience.heard(), std::set<std::string>());
  for (const Shared<ObjectiveData>& task : tasks)
    EXPECT_EQ(task->objectiveStatus, ObjectiveStatusEnum::Completed) << task->objectiveMessage;
  driver.waitFor("the record", [] { return state(GetParam()) == State_Chapter_Level::finished; });
}

INSTANTIATE_TEST_SUITE_P(Goods, EveryDelivery,
                         testing::Values(EventEnum::DeliverJCBToQuary, EventEnum::FirstdeliveryQuarryToCementFactory,
                                         EventEnum::FactoryToSurat, EventEnum::DrivefromSuratToSOU,
                                         EventEnum::DeliverTurbineToDam, EventEnum::TurfGrassRollGianttree,
                                         EventEnum::SeatTvscreenBlackscreen, EventEnum::MoteraFinalSequence,
                                         EventEnum::Army_Transport, EventEnum::Dam_Turbine_Transport),
                         [](const auto& level) { return nameOf(level.param); });

}  // namespace
