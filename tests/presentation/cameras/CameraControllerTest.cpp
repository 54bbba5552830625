#include "platform/interface/DropDown.h"
#include "platform/interface/ScrollView.h"
#include "platform/interface/Toggle.h"
#include "presentation/cameras/CameraController.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "core/loading/inGameSceneLoadingCanvas.h"
#include "core/records/OptionsData.h"
#include "network/followers/TrainController.h"
#include "network/laying/PlacedPieces.h"
#include "network/track/PlatformController.h"
#include "network/track/TrackItem.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/cameras/unused/AngleButton.h"
#include "presentation/weather/WeatherInitialiser.h"
#include "stations/people/PeopleBehaviour.h"
#include "trains/building/TrainData.h"
#include "trains/building/TrainParentData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/InteriorData.h"
#include "trip/RunningTrip.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

using enum CameraPermitType;

class TripCameras : public testing::Test {
 protected:
  void getReady(const TripPlan& plan = {}, SideDetection leadingEnd = SideDetection::Front) {
    ASSERT_TRUE(trip.prepare(plan));
    MainController::_gameData->direction = leadingEnd;
    ASSERT_TRUE(trip.open() && trip.startEngine());
    ASSERT_TRUE(runUntil([] { return cameras().currentallAngle == Orbit; }));
    runSeconds(0.5f);
  }

  static CameraController& cameras() { return *RunningTrip::hub().cameraController; }
  static SceneObject& eye() { return cameras().mainCamera->object(); }
  static SceneObject& unit(int index) { return cameras()._trainData->units()[index]->object(); }
  static Vector3 ahead() { return normalized(Game::player->position() - unit(0).position()); }
  // Seen from the head of the train: x to the right, y up, z ahead.
  static Vector3 fromHead(Vector3 point) {
    return lookRotation(ahead()).inverse() * (point - Game::player->position());
  }

  static void show(CameraPermitType kind) {
    cameras().ChangeAngleManualRefresh(kind);
    runSeconds(0.3f);
  }
  static List<Ref<Label>> openList() {
    RunningGame::tap(cameras().dropdown->object());
    return cameras().dropdown->object().child("list")->findAllBelow<Label>();
  }
  static void pick(const std::string& name) {
    const List<Ref<Label>> rows = openList();
    for (int i = 0; i < rows.count(); ++i) {
      if (!rows[i] || rows[i]->text != name) continue;
      rows[i]->object().findAbove<ScrollView>()->setVerticalPosition(1 - float(i) / float(rows.count() - 1));
      RunningGame::tap(rows[i]->object());
    }
    runSeconds(0.3f);
  }

  RunningTrip trip;
};

}  // namespace

TEST_F(TripCameras, EveryViewSitsWhereItsNameSaysWhicheverEndLeads) {
  const struct {
    CameraPermitType kind;
    Box place;      // relative to the head of the train
    float forward;  // share of the line of sight that points ahead, within 0.2
    float fieldOfView = 60;
  } views[] = {{Dashboard, {{-0.5f, 1.2f, -1.6f}, {0, 1.6f, -0.9f}}, 1},
               {Driver, {{-0.5f, 1.2f, -1.6f}, {0, 1.6f, -0.7f}}, 1},
               {Side, {{-1.4f, 1, -10}, {-0.9f, 2, -5}}, 1, 95},
               {Front, {{-0.1f, 0.5f, 0}, {0.1f, 2, 0.5f}}, 1},
               {ThreeQuarter, {{-1.4f, 1, 2}, {1.4f, 2.7f, 6}}, -0.9f},
               {Reverse, {{-0.1f, 1.49f, -82.3f}, {0.1f, 1.51f, -82.0f}}, -1},
               {DoorPassage, {{-1.3f, 1, -22}, {-0.8f, 2, -11}}, 1},
               {Drone, {{-0.1f, 44.9f, -20.3f}, {0.1f, 45.1f, -20}}, 0.11f},
               {Wheel, {{-1.4f, 0.45f, -6}, {-0.8f, 1, -2}}, 1}};
  for (SideDetection leadingEnd : {SideDetection::Front, SideDetection::Back}) {
    trip.game.kill();
    ASSERT_NO_FATAL_FAILURE(getReady({}, leadingEnd));
    for (const auto& [kind, place, forward, fieldOfView] : views) {
      SCOPED_TRACE(nameOf(kind) + ", " + nameOf(leadingEnd));
      show(kind);
      const Vector3 at = fromHead(eye().position());
      EXPECT_TRUE(place.contains(at)) << at.x << " " << at.y << " " << at.z;
      EXPECT_NEAR(dot(eye().forward(), ahead()), forward, 0.2);
      EXPECT_EQ(cameras().mainCamera->fieldOfView, fieldOfView);
      EXPECT_EQ(Camera::main(), cameras().mainCamera);
      EXPECT_FALSE(cameras().cameraEyeController->objectFading->enabled());
      EXPECT_EQ(unit(0).find<InteriorData>()->interior->isActive(), kind == Dashboard || kind == Driver);
    }
    EXPECT_FALSE(cameras().isManualClicked);
  }
}

TEST_F(TripCameras, ThePlayerPicksViewsFromTheListAndStepsAlongTheTrain) {
  ASSERT_NO_FATAL_FAILURE(getReady());
  List<std::string> names;
  for (const Ref<Label>& row : openList()) names.add(row->text);
  EXPECT_EQ(names,
            (List<std::string>{"Dynamic Camera", "Dashboard",  "Driver",       "Viewing Area", "Front",  "Pantograph",
                               "Three Quarter",  "Reverse",    "Guard",        "Door Passage", "Seated", "Washroom",
                               "Standing",       "Dining Car", "Dining Table", "Pantry",       "Drone",  "Signal",
                               "Orbit",          "Side",       "Wheel"}));
  cameras().dropdown->close();

  pick("Wheel");
  EXPECT_EQ(cameras().currentallAngle, Wheel);
  EXPECT_TRUE(cameras().isManualClicked);
  EXPECT_FALSE(cameras().camNext_btn->active());

  pick("Orbit");
  EXPECT_FALSE(cameras().camPrev_btn->interactable);
  EXPECT_EQ(cameras().carKind->text, "Engine");
  for (int i = 0; i < 7; ++i) RunningGame::tap(cameras().camNext_btn->object());
  runSeconds(0.3f);
  EXPECT_EQ(cameras().carKind->text + " " + cameras().carCount->text, "Coach 7/7");
  EXPECT_FALSE(cameras().camNext_btn->interactable);
  EXPECT_NEAR(distance(eye().position(), unit(6).position() + Vector3{0, 1, 0}), 10, 0.01);

  // After a pause the list is as it was: there during a story's shot, and gone where a story has taken it away.
  for (const bool isOffered : {false, true}) {
    cameras().cameraCanvasContainer->setEnabled(isOffered);
    cameras().mainCamera->setEnabled(!isOffered);
    RunningTrip::hub().pauseMenuManager->pauseEvent.raise(true);
    EXPECT_FALSE(cameras().cameraCanvasContainer->enabled());
    RunningTrip::hub().pauseMenuManager->pauseEvent.raise(false);
    EXPECT_EQ(cameras().cameraCanvasContainer->enabled(), isOffered);
  }
  cameras().mainCamera->setEnabled(true);
  SceneObject& list = cameras().dropdown->object();
  list.setScale(0);  // as the first lesson does
  for (const bool isPaused : {true, false}) RunningTrip::hub().pauseMenuManager->pauseEvent.raise(isPaused);
  runSeconds(0.5f);
  EXPECT_EQ(list.scale().x, 0);
  list.setScale(1);
  EXPECT_EQ(cameras().dropdown->caption->text, "Orbit");

  pick("Dynamic Camera");
  runSeconds(2);
  pick("Seated");
  runSeconds(2);
  EXPECT_FALSE(unit(0).find<InteriorData>()->interior->isActive()) << "from a coach nobody sees the driver's desk";
  show(Orbit);

  // The coach that was looked at is uncoupled.
  cameras()._trainData->currentCoach->trainModel.pop_back();
  cameras().AngleRefreshedAnyTime();
  show(Side);
  EXPECT_EQ(cameras().currentallAngle, Side);
  EXPECT_EQ(cameras().carCount->text, "6/6");
}

TEST_F(TripCameras, AnEngineAloneHasNoPassengerViewsAndLooksBackFromItsOwnEnd) {
  ASSERT_NO_FATAL_FAILURE(getReady({.coach = TrainCoach::None}, SideDetection::Back));
  show(Reverse);
  EXPECT_NEAR(fromHead(eye().position()).z, -10.15, 0.05);
  EXPECT_NEAR(dot(eye().forward(), ahead()), -1, 0.01);
  show(DoorPassage);
  EXPECT_EQ(cameras().currentallAngle, Reverse);

  List<int> categories;
  for (int i = 0; i < 3; ++i) {
    cameras().CategoryBtnFunc(true);
    categories.add(cameras().currentCategory);
  }
  EXPECT_EQ(categories, (List<int>{2, 3, 0}));

  Ref<AngleButton> button = spawn("cameras/arrow")->add<AngleButton>();
  button->button = button->object().find<Button>();
  cameras().CameraSelectionIndication(button->_type, {button, nullptr}, 1);
  EXPECT_EQ(button->object().find<Image>()->color, cameras().categoryColor[1]);
}

TEST_F(TripCameras, ATripBeginsAndEndsOnThePlatformWithTheEngineInView) {
  const auto expectOnPlatform = [](const TrackItem& stop) {
    const bool left = stop.object().find<PlatformController>()->platformPosition == PlatFormPosition::left;
    EXPECT_NEAR(fromHead(eye().position()).x, left ? -2.85 : 2.85, 1.9);
    const Vector3 nose = cameras().mainCamera->worldToView(Game::player->position());
    EXPECT_TRUE((Box{{0, 0, 1}, {1, 1, 120}}.contains(nose))) << nose.x << " " << nose.y << " " << nose.z;
  };
  ASSERT_TRUE(trip.prepare());
  MainController::optionData->graphicsData[0].graphicsLevel = 9;  // beyond the table of far clip distances
  ASSERT_TRUE(trip.open());
  runSeconds(3);
  EXPECT_EQ(cameras().currentallAngle, StationStop);
  EXPECT_FALSE(cameras().cameraCanvasContainer->enabled());
  expectOnPlatform(*Game::currentStation);
  show(Platform);
  expectOnPlatform(*Game::currentStation);

  ASSERT_TRUE(trip.startEngine());
  ASSERT_TRUE(runUntil([] { return cameras().currentallAngle == Orbit; }));
  ASSERT_TRUE(trip.runToNextStop());
  runSeconds(1);
  expectOnPlatform(*Game::target_station);
  EXPECT_FALSE(cameras().cameraCanvasContainer->enabled());
}

TEST_F(TripCameras, TheViewsStillFaceAheadAfterTheTrainHasTurnedRound) {
  ASSERT_NO_FATAL_FAILURE(getReady({.via = {StationName::Chennai, StationName::Arakkonam, StationName::Chennai}}));
  show(Signal);
  ASSERT_TRUE(trip.runToNextStop());
  ASSERT_TRUE(trip.waitUntilReadyToLeave());
  runSeconds(1);
  EXPECT_TRUE(cameras().cameraCanvasContainer->enabled());
  EXPECT_LT(distance(eye().position(), Game::player->position()), 200) << "left at a signal of the way out";

  const Vector3 start = Game::player->position();
  ASSERT_TRUE(runUntil([&] {
    PlayerTrainManager::speed = 30;
    return distance(Game::player->position(), start) > 2;
  }));
  const Vector3 travel = normalized(Game::player->position() - start);
  for (const auto& [kind, forward] : {std::pair(Driver, 1), {Front, 1}, {Side, 1}, {DoorPassage, 1}, {Reverse, -1}}) {
    show(kind);
    EXPECT_NEAR(dot(eye().forward(), travel), forward, 0.2) << nameOf(kind);
  }
}

// Away from the dials, which lie to the right.
TEST_F(TripCameras, EveryDriveOpensWithTheTrainTrailingOffToTheLeftUntilThePlayerTurnsTheView) {
  const auto trailsOff = [] {
    const Vector3 head = eye().toLocal(Game::player->position()), tail = eye().toLocal(unit(6).position());
    return cameras().currentallAngle == Orbit && tail.x < head.x && tail.z > head.z;
  };
  ASSERT_NO_FATAL_FAILURE(getReady({.via = {StationName::Chennai, StationName::Arakkonam, StationName::Chennai}}));
  EXPECT_TRUE(trailsOff());
  ASSERT_TRUE(trip.runToNextStop());
  ASSERT_TRUE(trip.waitUntilReadyToLeave());
  runSeconds(1);
  EXPECT_TRUE(trailsOff()) << "on the way back";

  const Vector2 middle{float(screenWidth()) / 2, float(screenHeight()) / 2};
  pressTouch(0, middle);
  runFrame();
  moveTouch(0, middle + Vector2{300, 0});
  runFrame();
  releaseTouch(0);
  runSeconds(0.1f);
  const Vector3 chosen = eye().forward();
  show(Driver);
  show(Orbit);
  EXPECT_GT(dot(eye().forward(), chosen), 0.99f);
}

TEST_F(TripCameras, EveryKindOfViewIsOfferedSomewhereUnderItsOwnNameAndIcon) {
  std::map<CameraPermitType, Option> offered;
  const auto note = [&] {
    for (int i = 0; i < cameras().permitId.count(); ++i)
      offered[cameras().permitId[i]->angle] = cameras().dropdown->options()[i + 1];
    offered[Dynamic] = cameras().dropdown->options()[0];
  };
  for (const TrainCoach coach : {TrainCoach::LHB_Rajdhani, TrainCoach::Gondola}) {
    trip.game.kill();
    ASSERT_NO_FATAL_FAILURE(getReady({.coach = coach, .coaches = 8}));
    note();
    cameras().StationCamera(Game::currentStation, true);
    note();
    cameras().CouplingTime();
    note();
  }
  std::set<std::string> names, icons;
  for (const CameraPermitType kind : allOf<CameraPermitType>()) {
    ASSERT_TRUE(offered[kind].texture) << nameOf(kind);
    EXPECT_TRUE(names.insert(offered[kind].text).second && icons.insert(offered[kind].texture->name).second)
        << nameOf(kind);
  }
}

TEST_F(TripCameras, AStationsViewsFindTheirSubjectsOnThePlayersPlatformAtEveryGraphicsLevel) {
  ASSERT_TRUE(trip.game.startAtMenu());
  MainController::optionData->graphicsData[0].graphicsLevel = 0;
  ASSERT_NO_FATAL_FAILURE(getReady());
  cameras().StationCamera(Game::currentStation, true);
  show(Escalator);
  EXPECT_LT(std::abs(fromHead(eye().position()).x), 4.5);
  EXPECT_NEAR(fromHead(eye().position()).y, 4.1, 0.01);

  show(Counter);
  const auto isCounter = [](const Matrix& stall) { return distance(stall.origin, eye().position()) < 2.5f; };
  EXPECT_TRUE(std::ranges::any_of(PlacedPieces::copiesOf("models/station/tea_stall.glb"), isCounter));

  show(Master);
  const auto isInFront = [](const Ref<PeopleBehaviour>& person) {
    const Vector3 at = eye().toLocal(person->object().position());
    return person->peopleType == PeopleType::StationMaster && at.z > 0 && length(at) < 1.5f;
  };
  EXPECT_TRUE(std::ranges::any_of(findAllInScenes<PeopleBehaviour>(), isInFront));
  EXPECT_GT(std::abs(dot(eye().forward(), ahead())), 0.3) << "straight across, no arrow tells which doors it opens";
}

TEST_F(TripCameras, BetweenTwoPlatformsAPassengersViewGoesOn) {
  ASSERT_NO_FATAL_FAILURE(getReady());
  show(DoorPassage);
  Game::currentStation->object().find<PlatformController>()->platformPosition = PlatFormPosition::both;
  cameras().StationCamera(Game::currentStation, true);
  runSeconds(0.3f);
  EXPECT_EQ(cameras().TotalCameraAngle[0]->angle, StationStop);
  EXPECT_EQ(Camera::main(), cameras().mainCamera);
}

TEST_F(TripCameras, TheSignalViewMovesOnHalfWayBetweenTwoSignals) {
  ASSERT_NO_FATAL_FAILURE(getReady());
  show(Signal);
  const auto signal = [] { return eye().findAbove<TrackItem>(); };
  const Ref<TrackItem> first = signal();
  ASSERT_TRUE(first);
  EXPECT_EQ(first->trackItemType, TrackItemType::Signal);

  ASSERT_TRUE(runUntil(
      [&] {
        PlayerTrainManager::speed = 50;
        return signal() != first;
      },
      120));
  const Vector3 head = Game::player->position();
  EXPECT_NEAR(distance(head, first->object().position()), distance(head, signal()->object().position()), 8);
  runSeconds(1);
  EXPECT_GT(dot(eye().forward(), normalized(Game::player->position() - eye().position())), 0.99);
}

TEST_F(TripCameras, ThePictureGoesBlackOnlyForAnotherView) {
  const auto turnsBlackFor = [](CameraPermitType view) {
    cameras().ChangeAngleManualRefresh(view);
    const bool isBlack = runUntil([] { return cameras().cameraEyeController->objectFading->enabled(); }, 0.2f);
    runSeconds(0.5f);
    return isBlack;
  };
  ASSERT_TRUE(trip.start());
  runSeconds(3);
  EXPECT_FALSE(turnsBlackFor(StationStop));
  ASSERT_TRUE(trip.startEngine() && runUntil([] { return cameras().currentallAngle == Orbit; }));
  runSeconds(0.5f);
  EXPECT_FALSE(turnsBlackFor(Orbit));
  EXPECT_TRUE(turnsBlackFor(Driver));

  eye().find<CamRotate>()->x = 20;  // the driver looks aside
  runFrame();
  const Vector3 way = eye().forward();
  cameras().ChangeAngleManualRefresh(Driver);
  EXPECT_FALSE(runUntil([&] { return dot(eye().forward(), way) < 0.99f; }, 0.3f));
  cameras().mainCamera->fieldOfView = 40;
  EXPECT_TRUE(turnsBlackFor(Driver)) << "it hides the end of a zoom";
  cameras().followTrain();
  EXPECT_TRUE(turnsBlackFor(Driver)) << "the train has been turned round";
  for (const CameraPermitType view : {Drone, Side, Orbit}) {
    EXPECT_TRUE(turnsBlackFor(view)) << nameOf(view);
    EXPECT_FALSE(turnsBlackFor(view)) << nameOf(view);
  }
}

TEST_F(TripCameras, FadesHideWhatHappensBehindThem) {
  ASSERT_NO_FATAL_FAILURE(getReady());
  CameraEyeController& fades = *RunningTrip::hub()._cameraEyeController;
  const float& alpha = fades.objectFading->color.a;

  fades.FadeIn_Out(true);
  EXPECT_TRUE(fades.iSFadeHappen);
  fades.FadeIn_Out(false);
  for (int frame = 0; frame < 6; ++frame) {
    runFrame();
    EXPECT_LT(alpha, 0.4f);
  }
  EXPECT_FALSE(fades.iSFadeHappen || fades.objectFading->enabled());

  for (float time : {0.4f, 2.0f}) {
    float alphaAtCall = 0;
    fades.start(fades.FadeIn_Out(time, [&] { alphaAtCall = alpha; }));
    runSeconds(time);
    EXPECT_EQ(alphaAtCall, 1);
    EXPECT_TRUE(fades.isFadeBlock);
    EXPECT_EQ(RunningTrip::hub().sceneLoadingCanvas->canvasGroup->alpha > 0, time > 0.5f);
    runSeconds(0.3f);
    EXPECT_EQ(alpha, 0);
  }
}

TEST_F(TripCameras, APauseBetweenTwoViewsShowsThePicture) {
  ASSERT_NO_FATAL_FAILURE(getReady());
  CameraEyeController& fades = *RunningTrip::hub()._cameraEyeController;
  PauseMenuManager& pause = *RunningTrip::hub().pauseMenuManager;
  fades.start(fades.FadeIn_Out(0.4f, [] {}));
  ASSERT_TRUE(runUntil([&] { return fades.isFadeBlock; }));
  pause.PauseBtn(true);
  EXPECT_FALSE(fades.objectFading->enabled());
  pause.PauseBtn(false);
  EXPECT_TRUE(fades.objectFading->enabled());
  runSeconds(1);
  EXPECT_FALSE(fades.objectFading->enabled());
}

TEST_F(TripCameras, FadesThatCrossEachOtherEnd) {
  ASSERT_NO_FATAL_FAILURE(getReady());
  CameraEyeController& fades = *RunningTrip::hub()._cameraEyeController;
  int ended = 0;
  fades.start(fades.FadeIn_Out(true, [&] { ++ended; }));
  runFrame();
  fades.start(fades.FadeIn_Out(false, [&] { ++ended; }));
  runSeconds(0.5f);
  EXPECT_EQ(ended, 2);
  EXPECT_FALSE(fades.iSFadeHappen) << "the pause button would stay dead";
  EXPECT_FALSE(fades.objectFading->enabled());
}

TEST_F(TripCameras, ABlinkAndAWaitForLoadingLeaveThePictureClear) {
  ASSERT_TRUE(trip.start());
  CameraEyeController& fades = *RunningTrip::hub()._cameraEyeController;
  runSeconds(3);
  bool done = false;
  fades.start(fades.FadeIn_Out_Alpha(60, [&] { done = true; }));
  ASSERT_TRUE(runUntil([&] { return fades.objectFading->color.a == 1; }, 0.2f));
  EXPECT_FALSE(done);
  ASSERT_TRUE(runUntil([&] { return done; }, 0.2f));
  EXPECT_FALSE(fades.objectFading->enabled());

  // A fade that ends at once is not tracked, so the first round has no fade to cancel.
  for (bool black : {false, true}) {
    fades.FadeIn_Out(black);
    fades.start(fades.WaitForLoadingScreen());
    runSeconds(0.45f);
    EXPECT_EQ(fades.objectFading->enabled(), black);
    runSeconds(0.55f);
    EXPECT_FALSE(fades.objectFading->enabled());
    EXPECT_EQ(RunningTrip::hub().sceneLoadingCanvas->canvasGroup->alpha, 0);
  }
}

TEST_F(TripCameras, ASkyObjectStaysAboveTheCamera) {
  ASSERT_NO_FATAL_FAILURE(getReady());
  const Ref<SceneObject> dome = SceneObject::make("dome");
  dome->add<SkyboxApplying>();
  for (CameraPermitType kind : {Driver, Reverse}) {
    show(kind);
    EXPECT_LT(distance(dome->position(), Vector3{eye().position().x, 95, eye().position().z}), 0.01);
  }
}

TEST(CameraButton, FindsItsListAndItsTogglesInATemplate) {
  const Ref<SceneObject> panel = buildTemplate(AssetFile::parse("button.json", R"({
    "components": { "CameraButtonClicked": { "dropDownList": "@list", "toogles": ["@cab", "@outside"] } },
    "children": [
      { "name": "list", "base": "interface/drop-down" },
      { "name": "cab", "base": "interface/check-box" },
      { "name": "outside", "base": "interface/check-box" }
    ]
  })"),
                                               "button");
  const Ref<SceneObject> copy = panel->copy();
  runFrame();
  const CameraButtonClicked& button = *copy->find<CameraButtonClicked>();
  EXPECT_EQ(button.dropDownList, copy->child("list")->find<DropDown>());
  EXPECT_EQ(button.toogles,
            (List<Ref<Toggle>>{copy->child("cab")->find<Toggle>(), copy->child("outside")->find<Toggle>()}));
  copy->destroyNow();
  panel->destroyNow();
}
