/*
 * Lets the real TrainManager build trains in the TrainYard and checks where their points lie,
 * which way the vehicles face, and what is kept, removed or switched on for the player's train and
 * for others. Most tests first change the yard's templates or the global game data, then call
 * build, and read the result from chain, engines, coaches and head. Whose train it is follows from
 * Game::player or isPlayer. Globals that a test changes, such as Game::AITrains and
 * Game::gamemode, are put back at its end.
 */
#include "content/EngineInfo.h"
#include "garage/TrainElements.h"
#include "platform/drawing/Camera.h"
#include "trains/TrainYard.h"
#include "trains/ai/AITrainManager.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trains/parts/InteriorData.h"
#include "trains/parts/WheelData.h"
#include "trip/cab/CabComponent.h"

namespace {

using TrainBuilder = TrainYard;

TEST(CoachMix, GivesEveryKindItsShareAndTheLargestTheRest) {
  struct Case {
    List<int> percentage;
    int coaches;
    List<int> counts;
  };
  Ref<TrainConfigurationData> mix = SceneObject::make("Coach")->add<TrainConfigurationData>();
  // Shares are rounded down, but a small kind gets at least one coach, and the largest takes what
  // is left. Of 10 coaches, 39 percent is 3.9 and gives 3, 1 percent gives 1, and 10 - 3 - 1 = 6
  // remain. Among equals the first counts as the largest: 5 - 1 = 4. With one coach ordered, two
  // small kinds still get one each, and the largest stops at 0.
  for (const Case& c : {Case{{60, 1, 39}, 10, {6, 1, 3}}, Case{{1, 1}, 5, {4, 1}}, Case{{5, 90, 5}, 6, {1, 4, 1}},
                        Case{{1, 98, 1}, 1, {1, 0, 1}}}) {
    mix->percentage = c.percentage;
    EXPECT_EQ(mix->countsFor(c.coaches), c.counts);
  }
  mix->object().destroyNow();
}

TEST_F(TrainBuilder, LaysThePointsBehindThePlatformsStopPoint) {
  Ref<TrackItem> upNearStart = platform(2, 1, line, 30)->item();
  Ref<TrackItem> downNearStart = platform(2, 1, line, 20, Direction::backward)->item();
  struct Case {
    const char* name;
    Ref<TrackItem> platform;
    Order order;
    List<float> points;
  };
  // The head stands 2 past the stop point, and each vehicle's length leads to the next point: 502,
  // then 492 after an engine of 10, then 480 and 468 after coaches of 12. On a backward platform
  // the points rise instead, from 198.
  for (const Case& c : {Case{"forward", up, {}, {502, 492, 480, 468}}, Case{"backward", down, {}, {198, 208, 220, 232}},
                        Case{"double-headed", up, {.coaches = 1, .engines = 2}, {502, 492, 482, 470}},
                        Case{"engine only", up, {.isEngineOnly = true}, {502, 492}},
                        Case{"coaches only", up, {.engines = 0}, {502, 490, 478}},
                        Case{"too long for the track's start", upNearStart, {}, {50, 40, 28, 16}},
                        Case{"leading away from the start", downNearStart, {}, {18, 28, 40, 52}}}) {
    SCOPED_TRACE(c.name);
    build(c.platform, c.order);
    EXPECT_EQ(chain(), c.points);
    // A row of vehicles has one point more than vehicles, because neighbours share the point
    // between them. Without an engine, the engines' Ref may be empty.
    EXPECT_EQ(engines ? engines->train_points.count() : 0, c.order.engines ? c.order.engines + 1 : 0);
    List<Ref<CompartmentData>> units = engines ? head->find<TrainData>()->units() : coaches->trainModel;
    ASSERT_EQ(units.count(), c.points.count() - 1);
    for (int i = 0; i < units.count(); ++i) {
      // A unit is centred between its two points: the first engine lies at (502 + 492) / 2 = 497.
      EXPECT_NEAR(units[i]->object().position().z, (c.points[i] + c.points[i + 1]) / 2, 0.01f);
      // A unit's forward axis points from the head towards the tail, so it is -1 on a train that
      // heads for higher positions.
      EXPECT_NEAR(units[i]->object().forward().z, c.points[i + 1] > c.points[i] ? 1 : -1, 0.001f);
    }
    // Clears the line, since the cases share one yard.
    if (engines) engines->object().destroyNow();
    coaches->object().destroyNow();
  }
}

TEST_F(TrainBuilder, TurnsEnginesThatLeadWithTheirBackButNeverCoachesOrTrainsets) {
  MainController::_gameData->direction = SideDetection::Back;
  MainController::_gamePlayTripData->engineClass = shelf->add<EngineClass>();
  MainController::_gamePlayTripData->engineClass->alwaysDoubleHeading = true;
  build(up, {.engines = 2});
  // The turn is made on the model inside the unit, while the unit keeps its place between its
  // points. On this platform -1 is the usual way, so the first engine is turned and the second
  // isn't.
  EXPECT_NEAR(engines->trainModel[0]->object().child(0)->forward().z, 1, 0.001f);
  EXPECT_NEAR(engines->trainModel[1]->object().child(0)->forward().z, -1, 0.001f) << "back to back";
  EXPECT_NEAR(coaches->trainModel[0]->object().forward().z, -1, 0.001f);
  EXPECT_TRUE(engines->trainModel[1]->soundData->CompartmentSound);
  EXPECT_EQ(engines->object().child(1), head);
  EXPECT_EQ(head->child(0)->name(), "EnginePower");

  engine = SceneObject::make("trainset", shelf);
  for (float length : {9, 11, 11, 9}) unit("car", length, engine);
  build(down, {.isTrainset = true});
  // The four cars take the place of engine and coaches: 198 + 9 + 11 + 11 + 9 = 238.
  EXPECT_EQ(chain(), (List<float>{198, 207, 218, 229, 238}));
  // For a train on the backward platform 1 is the usual way, so the leading back has had no effect
  // here.
  EXPECT_NEAR(engines->trainModel[0]->object().forward().z, 1, 0.001f);
}

TEST_F(TrainBuilder, StripsOtherTrainsOfWhatOnlyThePlayerNeedsAndLightsThemAtNight) {
  for (const char* name : {"driverAngles", "DrivingController"}) SceneObject::make(name, engine);
  engine->add<ExteriorSwitch>();
  Ref<CabComponent> lamps = engine->add<CabComponentData>()->headLight =
      SceneObject::make("lamps", engine)->add<CabComponent>();
  lamps->object().setActive(false);
  for (SideDetection side : {SideDetection::Front, SideDetection::Back}) {
    lamps->_headLight.add(SceneObject::make(nameOf(side), lamps->object()));
    lamps->_headLight.back()->add<SideDetect>()->sidedetection = side;
  }
  coach->add<WheelData>();
  // The interior is hung below the coach and entered in InteriorData in one step, then gets a seat
  // as its content.
  SceneObject::make("seat", coach->add<InteriorData>()->interior = SceneObject::make("interior", coach));
  SceneObject::make("LoadPoint", coach);
  payload = SceneObject::make("coal", shelf);
  MainController::_gameData->timer = 21;

  build(up, {});
  // Game::player is still empty while this train is built, and it keeps all its equipment. Once
  // its head is the player, the next train counts as somebody else's.
  const SceneObject& own = engines->trainModel[0]->object();
  EXPECT_TRUE(own.child("driverAngles") && own.child("DrivingController") && own.find<ExteriorSwitch>());
  EXPECT_FALSE(own.child("lamps")->isActive());
  EXPECT_TRUE(coaches->trainModel[1]->wheelData);
  EXPECT_TRUE(coaches->trainModel[0]->object().child("interior"));
  EXPECT_FALSE(coaches->trainModel[1]->object().child("interior")) << "one furnished coach is enough";
  EXPECT_EQ(coaches->trainModel[1]->object().child("LoadPoint")->childCount(), 1);
  // The builder uses up the payload object: it is destroyed, and the Ref turns empty.
  EXPECT_FALSE(payload);

  Game::player = head;
  build(down, {});
  const SceneObject& other = engines->trainModel[0]->object();
  EXPECT_FALSE(other.child("driverAngles") || other.child("DrivingController") || other.find<ExteriorSwitch>());
  EXPECT_FALSE(coaches->trainModel[1]->wheelData);
  // isActiveInScene also asks the parents, so this shows that the lamps, inactive in the template,
  // were switched on.
  EXPECT_TRUE(other.child("lamps/Front")->isActiveInScene());
  EXPECT_FALSE(other.child("lamps/Back")->isActiveInScene());

  Ref<AITrainManager> driver = head->add<AITrainManager>();
  driver->id = 7;
  Game::AITrains = {driver};
  // The answer needs both a driver with this id in Game::AITrains and the flag on its train's
  // engines. An unknown id gives false.
  EXPECT_FALSE(builder->IsAiStationAssigned(7));
  engines->isAiStationAssigned = true;
  EXPECT_TRUE(builder->IsAiStationAssigned(7));
  EXPECT_FALSE(builder->IsAiStationAssigned(8));
  Game::AITrains.clear();
}

TEST_F(TrainBuilder, TurnsATrainRoundAtItsPlatform) {
  build(up, {});
  builder->SwappingTrainOnepoint(head->find<TrackItem>(), down);
  runFrame();
  // A turned train stops short of the stop point, unlike a new one: the head is at 200 + 30 = 230,
  // and the rest follows behind it.
  EXPECT_EQ(chain(), (List<float>{230, 240, 252, 264}));
  EXPECT_EQ(head->find<TrainController>()->direction, Direction::backward);
  EXPECT_NEAR(engines->trainModel[0]->object().position().z, 235, 0.01f);

  // Coaches that wait to be coupled are turned in the frame in which they are built.
  beginBuilding(up, {.engines = 0});
  builder->SwappingTrainOnepoint(head->find<TrackItem>(), up);
  runSeconds(0.1f);
  // The head comes to 500 - 30 = 470, and the two coaches lie from there up to 494.
  EXPECT_EQ(chain(), (List<float>{470, 482, 494}));
}

TEST_F(TrainBuilder, SetsWakeOnlyUnitsNearTheCameraAndRegisterOnce) {
  coach->add<WheelData>();
  build(up, {.coaches = 4});
  Ref<SceneObject> camera = SceneObject::make("camera");
  camera->add<Camera>();
  auto awakeFrom = [&](float z) {
    camera->setPosition({5, 0, z});
    runSeconds(0.1f);  // a cut wakes them at once
    std::string awake;
    for (const Ref<CompartmentData>& unit : coaches->trainModel) awake += unit->wheelData->isActive ? '+' : '-';
    return awake;
  };
  // Two calls for the same train must leave a single entry in the railway's list.
  coaches->GivenIds(up);
  coaches->GivenIds(down);
  EXPECT_EQ(manager->train_trainData.count(), 1);
  // The coaches are centred at 486, 474, 462 and 450. From 493 the second is 19 away along the
  // track and awake; from 440 the third is 22 away and asleep. The limit therefore lies between
  // the two.
  EXPECT_EQ(awakeFrom(493), "++--");
  EXPECT_EQ(awakeFrom(440), "---+");
  EXPECT_EQ(awakeFrom(0), "----");
}

TEST_F(TrainBuilder, OnlyThePlayersTrainIsDecoratedAndNotInCareerOrFreeDrive) {
  Ref<SceneObject> garland = coach->add<TrainElements>()->gameDecoration = SceneObject::make("garland", coach);
  garland->setActive(false);
  struct Case {
    GameMode mode;
    bool isPlayer, isShown;
  };
  for (const Case& c : {Case{GameMode::seasonChapter, true, true}, Case{GameMode::seasonChapter, false, false},
                        Case{GameMode::career_mode, true, false}, Case{GameMode::custom_mode, true, false}}) {
    Game::gamemode = c.mode;
    build(up, {});
    head->find<TrainController>()->isPlayer = c.isPlayer;
    coaches->GivenIds(up);
    runSeconds(0.6f);
    Ref<SceneObject> shown = coaches->trainModel[0]->object().child("garland");
    // A train that isn't to be decorated loses the garland altogether, so the lookup by name finds
    // nothing, not a hidden object.
    ASSERT_EQ(static_cast<bool>(shown), c.isShown) << nameOf(c.mode);
    if (!shown) continue;
    coaches->DecarationStatus(true, true);  // in a season it is the story that shows them
    EXPECT_TRUE(shown->isActive());
    coaches->DecarationStatus(false, false);
    EXPECT_FALSE(shown->isActive());
  }
  Game::gamemode = GameMode::playnow;
}

}  // namespace
