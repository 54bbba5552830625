// What the player's train carries and shows: the HUD's instruments, faults and heat, skins, cab props and loads.
#include "Tour.h"
#include "content/AllAssetManager.h"
#include "content/PayLoadInfo.h"
#include "content/PropsInfo.h"
#include "core/records/BuilderData.h"
#include "freedrive/FreeDriveMenus.h"
#include "garage/TrainElements.h"
#include "presentation/cameras/CameraController.h"
#include "store/permits/Permit.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/SaveGameLayout.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/TemperatureCalaculation.h"
#include "trip/hud/ObjectivesCanvasController.h"

namespace {

// Shows what the player's train carries by starting trips with a changed garage, plan or load and
// taking pictures of them. Most stretches go through startTrip, whose callback makes the changes
// between planning and opening the trip. The train is built anew for a trip, so its parts are
// looked up after the start and not kept from one trip to the next. Close views are given in a
// vehicle's own space and placed by closeUp.
const List<StationName> openCountry{StationName::Arakkonam, StationName::Chennai};

TrainData& train() { return *Game::player->find<TrainData>(); }
// Depends on the engine chosen at the moment of the call, so it must follow the planning of the
// trip, or the changes would go to another engine's entry.
BuilderDataValue& garage() {
  return *MainController::builderData->GetBuilderData(MainController::_gameData->engine_id);
}

// Starts a trip after `prepare` has changed its plan or the garage.
void startTrip(Tour& tour, const TripPlan& plan, const std::function<void()>& prepare) {
  if (MainController::instance) tour.trip.game.kill();
  tour.startAtMenu();
  if (!tour.trip.prepare(plan)) throw Error("The trip cannot be planned");
  // The order matters: the plan has chosen the engine by now, and the trip hasn't yet read what is
  // changed here.
  prepare();
  if (!RunningTrip::open()) throw Error("The trip does not start");
  tour.driver.startEngine();
  tour.driver.wait(3);  // the trip chooses its first view itself
}

// Without the HUD. `from` and `at` are in the vehicle's model, whose nose is at +z.
void closeUp(Tour& tour, const std::string& name, const Ref<CompartmentData>& unit, Vector3 from, Vector3 at) {
  RunningTrip::hub().AllUiStatus(false);
  // The frame passes before the camera is placed, so nothing that runs in it can move the camera
  // away again.
  runFrame();
  const SceneObject& model = *unit->object().child("model");
  SceneObject& camera = RunningTrip::hub().cameraController->mainCamera->object();
  camera.setPosition(model.toWorld(from));
  camera.lookAt(model.toWorld(at));
  tour.picture(name);
}

const Stretch instruments("instruments", [](Tour& tour) {
  startTrip(tour, {.via = openCountry}, [] {
    for (ServicingRequirementData& part : garage()._servicingRequirementData)
      if (part._servicingId == TrainPartServiceDetails::Electrical_Engine)
        part.faultAffectedItem = {FaultAffectedItem::Wiper, FaultAffectedItem::Horn};
  });
  InputController& hub = RunningTrip::hub();
  tour.driver.press(CabItemCategory::headLight);
  tour.driver.wait(0.6f);
  tour.picture("notice");
  tour.driver.wait(2.5f);
  tour.picture("faults");

  // Drives until a red signal is in sight, for at most 60, and goes on without one if none comes.
  tour.driver.driveUntil([] { return TestDriver::read().toRedSignal.has_value(); }, 60);
  tour.driver.driveUntil([] { return false; }, 8);
  tour.picture("under-way");

  TemperatureCalaculation& heat = *hub.drivingControls->temperatureCalaculation;
  // Written directly as shares of the maximum, since ordinary driving would take long to get
  // there: with a maximum of 100, the engine has 86 and the brakes have 66.
  heat.engineTemperature.currentTemperature = 0.86f * heat.engineTemperature.maxTemperature;
  heat.brakeTemperature.currentTemperature = 0.66f * heat.brakeTemperature.maxTemperature;
  tour.driver.wait(0.5f);
  tour.picture("overheating");

  // Cools both down, or the heat would still show in the picture of the objective.
  heat.engineTemperature.currentTemperature = heat.brakeTemperature.currentTemperature = 0;
  ObjectivesCanvasController& objectives = *hub.objectivesCanvasController;
  auto task = Shared<ObjectiveData>::make();
  *task = {.objectiveMessage = "Bring the train to a stand before the level crossing", .delay = 6};
  objectives.ObjectiveDisplay(task);
  objectives.objectiveTimerContainer->TimerUpdate("01:45");
  tour.driver.wait(2);
  tour.picture("objective");
});

const Stretch layout("layout", [](Tour& tour) {
  tour.startAtMenu();
  FreeDriveMenus::open();
  FreeDriveMenus::choose({});
  FreeDriveMenus::next();
  tour.picture("set-up");
  Ref<SaveGameLayout> panel = findInScenes<SaveGameLayout>();
  for (const char* picture : {"naming", "saved"}) {
    // The first round finds the panel closed and taps the button beside it; the second finds it
    // open and taps the button within.
    tour.driver.tap(panel->isOpen() ? panel->saveGameBtn->object() : *panel->object().parent()->child("save"));
    tour.driver.wait(0.5f);
    tour.picture(picture);
  }
});

const Stretch dressing("dressing", [](Tour& tour) {
  using enum TrainEngine;
  int prop = 2;
  for (TrainEngine engine : {WAP7, WAP4, WDG3A, WDP_4, Train_18, DEMU}) {
    startTrip(tour, {.via = openCountry, .engine = engine}, [&] {
      Game::gamemode = GameMode::express_mode;  // free drives have no garlands
      garage().customizationSelection.builderSkinSelection = 1;
      // The step of 7 spreads the engines over the list of props: they get 9, 16, 23, 30, 37 and
      // 44.
      garage().customizationSelection.propsSelection = prop += 7;
    });
    tour.view(CameraPermitType::Dashboard);
    tour.picture(nameOf(engine) + "-prop");
    tour.view(CameraPermitType::ThreeQuarter);
    Ref<CompartmentData> unit = train().engine->trainModel[0];
    SceneObject& nose = *unit->object().child("model/nose");
    // The offsets start from the nose, so the same numbers fit engines of different lengths. The
    // eye is 2.6 units ahead and to one side, and looks back past the nose.
    closeUp(tour, nameOf(engine) + "-festive", unit, nose.localPosition() + Vector3{-1.3f, 0.7f, 2.6f},
            nose.localPosition() + Vector3{0, 0.3f, -1});
  }
});

// Five at a time, side by side.
const Stretch props("props", [](Tour& tour) {
  startTrip(tour, {.via = openCountry}, [] {});
  tour.driver.driveUntil([] { return TestDriver::read().speed > 5; });  // at the platform, the stop's view comes back
  tour.view(CameraPermitType::Dashboard);
  Ref<CompartmentData> engine = train().engine->trainModel[0];
  SceneObject& place = *engine->trainElements->propsPoint;
  // closeUp expects points in the model's space, so the place of the props is converted once,
  // while the train may move on.
  const Vector3 there = engine->object().child("model")->toLocal(place.position());
  const List<Ref<PropsClass>>& all = MainController::propsInfo->propsClass;
  for (int i = 0; i < all.count(); ++i) {
    Ref<SceneObject> prop = all[i]->object().find<AssetBundleClass>()->builtInContent()->child(all[i]->assetName);
    // The remainder runs from 0 to 4, which gives places from -0.3 to 0.3 in steps of 0.15, with
    // the third prop in the middle.
    prop->copy(place)->setLocalPosition({0.15f * static_cast<float>(i % 5 - 2), 0, 0});
    // Only the fifth prop completes a row; the picture bears the name of that last one.
    if (i % 5 < 4) continue;
    closeUp(tour, "to-" + all[i]->assetName, engine, there + Vector3{0, 0.24f, -0.45f}, there);
    // Empties the place at once, so that the next row doesn't stand among these props.
    for (const Ref<SceneObject>& shown : place.children()) shown->destroyNow();
  }
});

const Stretch loads("loads", [](Tour& tour) {
  tour.startAtMenu();
  // Filled with plain values before the first trip starts, so the loop below doesn't depend on the
  // loads' objects while trips come and go.
  List<std::pair<Payload, TrainCoach>> kinds;
  for (const Ref<PayLoadClass>& load : MainController::payloadInfo->payLoadClass)
    kinds.add({load->object().find<AssetBundleClass>()->payload, load->_trainCoach.back()});
  for (const auto& kind : kinds) {
    // The load is set in the callback, after the plan and before the trip opens, with a coach that
    // can carry it.
    startTrip(tour, {.via = openCountry, .engine = TrainEngine::WAG9, .coach = kind.second},
              [&] { MainController::_gameData->payloadId = static_cast<int>(kind.first); });
    tour.view(CameraPermitType::ThreeQuarter);
    closeUp(tour, nameOf(kind.first), train().currentCoach->trainModel[0], {-1.9f, 2.6f, 5.2f}, {0, 0.8f, -1});
  }
});

}  // namespace
