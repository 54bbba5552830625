/*
 * Puts the main camera in a randomly chosen doorway of the train and hides that door's leaf so
 * that it does not block the view. Initialized collects the vehicles that have doors other than
 * steps. Toggle then clears the way for the view and starts a sequence that places the camera and
 * waits until something else claims it. The sequence's handle doubles as the on/off state of the
 * view. Leaving goes through the dropdown, whose value the waiting sequence watches, so the leaf
 * comes back in one place however the view ends.
 */
#include "presentation/cameras/PassengerCamera.h"

#include "platform/drawing/MeshRenderer.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/cameras/DynamicCamera.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/DoorData.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trip/InputController.h"

using namespace stage;

DESCRIPTION(PassengerCamera, Component, button, Toggle, CallingPassengerCamera)
DESCRIPTION(TargetClass, Component, category, angle)

namespace {

constexpr int noView = -1;
constexpr int firstView = 1;            // in the dropdown, below "Dynamic Camera"
constexpr int doorPassagePermit = 109;  // names the view in the dropdown's caption
constexpr float startYaw = 168;         // degrees from the train's rear, on its left side: ahead and a little outwards

}  // namespace

void PassengerCamera::Initialized() {
  _coachModelDetails.clear();
  cameraTransform = cameras().mainCamera->object();
  for (const Ref<CompartmentData>& unit : train().units()) {
    List<Ref<DoorType>> doors = unit->doorData ? unit->doorData->doors : List<Ref<DoorType>>();
    std::erase_if(doors, [](const Ref<DoorType>& door) { return door->doorCategory == DoorType::Category::step; });
    // A vehicle whose doors are all steps drops out here, so the random pick of a door has at
    // least one to choose from.
    if (!doors.empty()) _coachModelDetails.add({unit->object(), doors});
  }
  if (button) button->object().setActive(IsPassengerCameraAvailable());
}

void PassengerCamera::Toggle() {
  const bool isLeaving = static_cast<bool>(passengerRoutine);
  cameras().isManualClicked = true;
  // Must precede the start of the sequence, which ends as soon as the dropdown holds anything but
  // noView.
  cameras().dropdown->setValueSilently(isLeaving ? firstView : noView);
  if (isLeaving) return cameras().CameraCalled(cameras().dropdown);
  hub().dynamicCameraSystem->StopAllDynamicCamera(false, false);
  cameras().CameraChanging(cameras().mainCamera);
  cameras().showArrows(false);
  cameras().showCaption(cameras()._permitId = doorPassagePermit);
  CallingPassengerCamera();
}

void PassengerCamera::CallingPassengerCamera() {
  if (!passengerRoutine) passengerRoutine = start(PassengerCameraDisplaying());
}

Sequence PassengerCamera::PassengerCameraDisplaying() {
  if (IsPassengerCameraAvailable()) {
    // These must not move the camera any more: the wait below takes a change of its local position
    // as another view's claim.
    cameraTransform->find<SmoothFollow>()->setEnabled(false);
    cameraTransform->find<SmoothLookAt>()->setEnabled(false);
    cameraTransform->find<MouseOrbit>()->setEnabled(false);
    hub().ExteriorStateChange(ExteriorState::ON);
    co_await nextFrame;
    co_await nextFrame;
  }
  // Asked again because the list of vehicles may have been rebuilt during the two frames.
  if (!IsPassengerCameraAvailable()) {
    logWarning("Coach Not Available");
    passengerRoutine = nullptr;
    co_return;
  }

  _modelTempIndex = rng().integer(0, _coachModelDetails.count());
  // A copy, so that a rebuild of the list while the view runs does not pull the entry from under
  // the wait.
  const CoachModelDetails vehicle = _coachModelDetails[_modelTempIndex];
  _doorModelIndex = rng().integer(0, vehicle._doortype.count());
  const DoorType& door = *vehicle._doortype[_doorModelIndex];
  // The first child counts as the leaf; a door without children is its own leaf.
  selectionDoor = door.object().childCount() > 0 ? door.object().child(0) : Ref(door.object());
  _meshRender = selectionDoor->find<MeshRenderer>();
  // Reads the bounds of _meshRender, so the renderer has to be looked up first.
  placeAt(door, vehicle.transForm);
  _meshRender->setEnabled(false);

  // Taken after the placing, as the mark against which later moves are measured. Turning the
  // camera does not end the view, since its angles are not compared.
  const Vector3 place = cameraTransform->localPosition();
  co_await until([&] {
    return cameras().dropdown->value() != noView || cameraTransform->parent() != vehicle.transForm ||
           cameraTransform->localPosition() != place;
  });
  // The leaf may have gone with its coach during the wait.
  if (_meshRender) _meshRender->setEnabled(true);
  passengerRoutine = nullptr;
}

// A vehicle's +z is the train's rear and its +x the left, so yaws from 0 to 180 look out to the left.
void PassengerCamera::placeAt(const DoorType& door, const Ref<SceneObject>& vehicle) {
  // Both conditions must hold. Such a door gets yaws from 180 to 350 and starts at 360 - 168 =
  // 192; any other door gets 0 to 180 and starts at 168.
  const bool onRight = door.BritishDoorEnum == DoorRotation::Anticlockwise && door.doorSide == Side::right;
  CamRotate& look = *cameraTransform->find<CamRotate>();
  look.xSpeed = look.ySpeed = 40;
  look.yMinLimit = -35;
  look.yMaxLimit = 75;
  look.xMinLimit = onRight ? 180 : 0;
  look.xMaxLimit = onRight ? 350 : 180;
  look.centre = {};
  look.x = onRight ? 360 - startYaw : startYaw;
  look.y = 0;
  look.setEnabled(true);

  cameras().mainCamera->near = 0.01f;
  cameras().mainCamera->fieldOfView = cameras().preFieldofview;
  // The parent comes first, because the local position set below counts from it.
  cameraTransform->setParent(vehicle);
  cameraTransform->setScale(1);
  cameraTransform->setAngles({0, look.x, 0});
  // In the vehicle's axes, which a hinged leaf leaves as it opens.
  cameraTransform->setLocalPosition(vehicle->toLocal(_meshRender->worldBounds().centre()) +
                                    Vector3{onRight ? -0.05f : 0.05f, 0.35f, 0.1f});
}
