// Moves the doors of one side, and shows it to the player.
#include "trip/doors/DoorScript.h"
#include "core/start/MainController.h"
#include "platform/space/NavSurface.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trains/parts/SideDetect.h"
#include "trains/parts/TrainLength.h"
#include "trip/InputController.h"
#include "trip/cab/DoorControl.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/hud/PassengerCounter.h"

using namespace stage;

namespace {

constexpr float hingeSpeed = 150;  // degrees per second
constexpr int coachesInView = 3;
constexpr float besideTrain = 2.5f;  // from the middle of the track
constexpr float eyeHeight = 1.3f;    // of somebody on the platform, above the rails
constexpr float towardsDoors = 28;   // degrees off the train's axis

// One of the coaches that surely stand at the platform; null if the train stopped too far short for any.
Ref<CompartmentData> coachAtPlatform() {
  const float limit = stationStop().stoppingDistance < 55 ? 25 : 10;
  const List<Ref<CompartmentData>>& coaches = train().currentCoach->trainModel;
  int candidates = 0;
  for (float total = 0; candidates < coaches.count(); ++candidates)
    if ((total += coaches[candidates]->lengthData->length) >= limit) break;
  return candidates > 0 ? coaches[truncated(rng().real(0, static_cast<float>(candidates - 1)))] : nullptr;
}

}  // namespace

// Movement ------------------------------------------------------------------------------------------------------------

void DoorScript::getAllDoors() {
  doors = leftDoors = rightDoors = {};
  for (const Ref<CompartmentData>& unit : stage::train().units()) {
    if (!unit->doorData) continue;
    unit->doorData->addWalkways();
    doors.addAll(unit->doorData->doors);
  }
  for (const Ref<DoorType>& door : doors) (door->doorSide == Side::right ? rightDoors : leftDoors).add(door);
}

void DoorScript::OpenEveryDoor(const List<Ref<DoorType>>& side) {
  playSound(true);
  for (const Ref<DoorType>& door : side) OpenEngineDoor(door);
  start(CheckStateAllDoors(DoorState::open));
}

void DoorScript::CloseEveryDoor(const List<Ref<DoorType>>& side) {
  playSound(false);
  for (const Ref<DoorType>& door : side) CloseEngineDoor(door);
  start(CheckStateAllDoors(DoorState::close));
}

void DoorScript::OpenEngineDoor(Ref<DoorType> door) {
  door->movement.stop();
  EveryDoorRoutine = door->movement = start(move(door, true));
}

void DoorScript::CloseEngineDoor(Ref<DoorType> door) {
  door->movement.stop();
  EveryDoorRoutine = door->movement = start(move(door, false));
}

// Runs between two fixed poses, so a door that is closed while it still opens ends flush with the body.
Sequence DoorScript::move(Ref<DoorType> door, bool opens) {
  const doorMovement profile = train[static_cast<std::size_t>(door->doorCount)];
  const float goal = opens ? door->fullTravel(profile) : 0;
  const float perSecond = door->_doorTypes == DoorTypes::rotation ? hingeSpeed
                          : door->slides()                        ? speed * 60
                                                                  : rotateSpeed * 60;
  if (door->link) door->link->activated = opens;
  do {
    co_await nextFrame;
    if (!door) co_return;
    const float step = perSecond * frameTime();
    door->setTravel(std::clamp(goal, door->travel() - step, door->travel() + step), profile);
  } while (door->travel() != goal);

  if (door->slides()) doorControl->doorSoundOpen->stop();
  if (opens && coupling().isCouple_DeCouple) closeForDecoupling();
  EveryDoorRoutine = nullptr;
}

void DoorScript::closeForDecoupling() {
  DoorCloseMovement(false, TrainState::none);
  cameras().CouplingAngleBasedOnDirction();
  doorControl->container->setActive(false);
  hub().passengerCounter->PassengerCountDisplaed();
}

// The sound of the kind of door that the train has most of.
void DoorScript::playSound(bool opens) const {
  const auto hinged = std::ranges::count(doors, DoorTypes::rotation, [](const auto& door) { return door->_doorTypes; });
  SoundSource& sound = *doorControl->doorSoundOpen;
  sound.clip = (2 * hinged > doors.count() ? doorControl->hingedSounds : doorControl->slidingSounds)[opens ? 0 : 1];
  sound.volume = effectsSlider();
  sound.play();
}

void DoorScript::SetAllDoorState(DoorState target) {
  for (const Ref<DoorType>& door : activeDoorSide) door->doorState = target;
}

Sequence DoorScript::CheckStateAllDoors(DoorState target) {
  for (DoorStateCheckFlag = true; DoorStateCheckFlag; co_await nextFrame) {
    AllDoorsSameState =
        std::ranges::all_of(activeDoorSide, [&](const auto& door) { return door->doorState == target; });
    if (!AllDoorsSameState) continue;
    DoorStateCheckFlag = false;
    MainDoorState = target;
    if (target == DoorState::close) SetDoorState(doorStates::bothClosed);
    co_return;
  }
}

// Views ---------------------------------------------------------------------------------------------------------------

void DoorScript::showBoarding(DoorTypeEnum side) {
  ::CameraController& cameras = *hub().cameraController;
  const List<Ref<CompartmentData>>& coaches = stage::train().currentCoach->trainModel;
  if (!coaches.empty())
    cameras.mainCamera->object().lookAt(
        coaches[rng().integer(0, std::min(coachesInView, coaches.count()))]->object().position());
  if (stationStop().state != TrainStoppage::FirstStation) {
    cameras.CategoryRefresh(cameras.currentAngle, CameraCategory::Station, true, 0, true, true);
    cameras.ChangeAngleManualRefresh(CameraPermitType::StationStop);
  }
  if (stationStop().state == TrainStoppage::MidStation) cameras.StationCamera(stage::platform(), true);
  doorView_.stop();
  doorView_ = start(TravelCamera(side));
}

// Stands the camera on the platform beside one of the first coaches, looking down the train.
Sequence DoorScript::TravelCamera(DoorTypeEnum side) {
  co_await seconds(stationStop().state == TrainStoppage::FirstStation ? 1 : 0.5f);
  ::CameraController& cameras = *hub().cameraController;
  cameras.cameraEyeController->FadeIn_Out(false);
  if (!stage::train().currentCoach || coupling().isCouple_DeCouple) co_return;

  const Ref<CompartmentData> coach = coachAtPlatform();
  // A unit's +x is the train's left and its +z the rear, except on an engine that runs with its back end leading.
  const bool turned = !coach && plan().direction == SideDetection::Back;
  const float outward = side == DoorTypeEnum::left ? 1 : -1;
  SceneObject& camera = cameras.mainCamera->object();
  camera.setParent((coach ? coach : stage::train().engine->trainModel[0])->object());
  camera.setLocalPosition(
      {(turned ? -outward : outward) * besideTrain, eyeHeight, static_cast<float>(rng().integer(0, 2))});

  camera.find<SmoothFollow>()->setEnabled(false);
  camera.find<SmoothLookAt>()->setEnabled(false);
  camera.find<MouseOrbit>()->setEnabled(false);
  CamRotate& look = *camera.find<CamRotate>();
  look.centre = rotationOf({0, (turned ? 180 : 0) - outward * towardsDoors, 0});
  look.x = look.y = 0;
  camera.setLocalRotation(look.centre);
  hub().ExteriorStateChange(ExteriorState::ON);
}
