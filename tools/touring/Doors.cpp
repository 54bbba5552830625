// Each kind of passenger door, the door view, and coaches that are left behind and fetched.
#include "Tour.h"
#include "content/AllAssetManager.h"
#include "freedrive/setup/StopPlan.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/PassengerCamera.h"
#include "trains/parts/CompartmentData.h"
#include "trip/doors/DoorScript.h"

namespace {

void pressDoors(Tour& tour) {
  // The panel is offered only at certain times, so a press without this wait could come too early.
  tour.driver.waitFor("the door panel", TestDriver::offersDoors);
  tour.driver.pressDoors();
}

// From the platform, at the first door that is open.
void lookAtOpenDoor() {
  // Needs a side whose doors are active, so the doors must have been pressed before.
  const DoorType& door = *RunningTrip::hub().doorScript->activeDoorSide[0];
  const SceneObject& coach = door.object().findAbove<CompartmentData>()->object();
  const Vector3 sill = coach.toLocal(door.cameraPoint->position());
  SceneObject& camera = RunningTrip::hub().cameraController->mainCamera->object();
  // In the coach's axes, three times as far from its middle as the sill. That works on either
  // side: a sill at 1.5 puts the camera at 4.5, one at -1.5 at -4.5.
  camera.setPosition(coach.toWorld({sill.x * 3, 1.25f, sill.z - 1.2f}));
  camera.lookAt(coach.toWorld({sill.x, 0.95f, sill.z}));
}

const Stretch doors("doors", [](Tour& tour) {
  TestDriver& driver = tour.driver;
  tour.startTrip({.via = {StationName::Chennai, StationName::Vaaniyambadi}, .coach = TrainCoach::ICF_Blue});
  driver.startEngine();
  driver.wait(3);
  tour.picture("panel");
  driver.driveToNextStop();
  driver.wait(1);
  tour.picture("arrived");
  pressDoors(tour);
  driver.wait(5);
  tour.picture("boarding");
  // The door view is asked for at speed, when the train has left the platform behind.
  driver.driveUntil([] { return PlayerTrainManager::speed > 60; });
  driver.tap(RunningTrip::hub()._passengerCameraSystem->button->object());
  tour.picture("door-view");

  // Each plan names only what brings its kind of door, a coach or an engine; the rest stays at the
  // trip's defaults. The first word becomes the picture's name.
  const std::pair<const char*, TripPlan> kinds[] = {{"hinged", {.coach = TrainCoach::Palace_On_Wheels}},
                                                    {"sliding", {.engine = TrainEngine::Train_18}},
                                                    {"twin", {.engine = TrainEngine::DEMU}}};
  for (const auto& [name, plan] : kinds) {
    tour.startTrip(plan);
    driver.startEngine();
    driver.wait(3);
    pressDoors(tour);
    driver.wait(2.5f);
    lookAtOpenDoor();
    tour.picture(name);
  }

  tour.startTrip({.coach = TrainCoach::Double_Decker});
  driver.startEngine();
  driver.driveUntil([] { return PlayerTrainManager::speed > 60; });
  for (CameraPermitType view : {CameraPermitType::Seated, CameraPermitType::Standing}) {
    tour.view(view);
    tour.picture("double-decker-" + nameOf(view));
  }
});

const Stretch coupling("coupling", [](Tour& tour) {
  TestDriver& driver = tour.driver;
  tour.startAtMenu();
  // Prepared but not yet opened, because the work at the stops has to be entered into the station
  // list before the trip starts from it. `stops` is a reference, so the changes go into the game's
  // own data.
  tour.trip.prepare({.via = {StationName::Chennai, StationName::Vaaniyambadi, StationName::Arakkonam}});
  stopPlan::Stops& stops = MainController::_gameData->StationList;
  stopPlan::setCoachWork(stops, 1, TrainState::deCouple, stopPlan::noCoach);
  // Coupling needs the id of the coach to fetch, whereas the uncoupling above takes noCoach.
  stopPlan::setCoachWork(stops, 2, TrainState::couple,
                         MainController::allAssetManager->GetCoachClassFromCareer(TrainCoach::ICF_Blue)->id);
  RunningTrip::open();
  driver.startEngine();

  driver.driveToNextStop();
  pressDoors(tour);
  driver.wait(2);
  tour.picture("decouple");
  driver.pressCoupling();
  driver.wait(2);
  tour.picture("decoupling");
  driver.driveUntil([] { return PlayerTrainManager::speed > 25; });
  tour.view(CameraPermitType::Reverse);
  tour.picture("left-behind");

  for (float metres : {25.0f, 3.0f}) {
    // While no distance to a station is known it counts as infinite, so the drive goes on instead
    // of stopping at once.
    driver.driveUntil([=] { return TestDriver::read().toStation.value_or(INFINITY) < metres; });
    // The first round, at 25, turns to the front view; the second, at 3, keeps it and only takes
    // another picture.
    if (metres > 5) tour.view(CameraPermitType::Front);
    tour.picture(metres > 5 ? "waiting-coaches" : "approach");
  }
  // The loop ends just short of the stop, so the train has yet to be brought to a stand before it
  // can couple.
  driver.driveToNextStop();
  driver.wait(1);
  tour.picture("couple");
  driver.pressCoupling();
  driver.wait(2.5f);
  tour.picture("coupling");
  driver.wait(3);
  tour.picture("coupled");
});

}  // namespace
