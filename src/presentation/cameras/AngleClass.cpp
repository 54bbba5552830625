#include "presentation/cameras/AngleClass.h"

#include "core/start/MainController.h"
#include "platform/drawing/ClearView.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEffects.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/cameras/DynamicCamera.h"
#include "presentation/cameras/ViewAnchor.h"
#include "presentation/sound/TrainSoundManager.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trains/building/TrainParentData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/DoorData.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trains/parts/InteriorData.h"
#include "trip/InputController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(CameraClass, Component)
DESCRIPTION(AngleClass, CameraClass, category, angle, angleName, Angle_id, _State, eyeColor, ChangeAngle)
DESCRIPTION(StationAngles, Component, Angle)

namespace {

constexpr float fadeWait = 0.1f;  // seconds until the picture is black
constexpr float usualNearPlane = 0.1f, closeNearPlane = 0.05f;
constexpr float platformOffset = 3.5f;  // from the middle of the track
constexpr int coachesAtPlatformView = 3;

SceneObject& firstEngine() { return train().engine->trainModel[0]->object(); }

bool isCabView(CameraPermitType kind) {
  using enum CameraPermitType;
  return kind == Dashboard || kind == Driver || kind == ViewingArea;
}

SceneObject& anyOfFirst(const TrainParentData& set, int count) {
  return set.trainModel[rng().integer(0, std::min(count, set.trainModel.count()))]->object();
}

}  // namespace

void CameraClass::Initialize() {
  mainCamera = cameras().mainCamera;
  const SceneObject& camera = mainCamera->object();
  smoothFollow = camera.find<SmoothFollow>();
  smoothLookAt = camera.find<SmoothLookAt>();
  camRotate = camera.find<CamRotate>();
  mouseOrbit = camera.find<MouseOrbit>();
}

void CameraClass::onOpen() {
  Initialize();
  mouseOrbit->setEnabled(false);
  smoothLookAt->setEnabled(false);
  smoothFollow->setEnabled(false);
  camRotate->setEnabled(false);
  mainCamera->object().find<CameraShake>()->setEnabled(false);
}

void AngleClass::ChangeAngle(int permitid) {
  if (Ref<SceneObject> group = object().parent(); group && group->parent()) group->parent()->setActive(true);
  start(CameraChanged(permitid));
}

Sequence AngleClass::CameraChanged(int permitid) {
  tempcameraEyeController = cameras().mainCamera->object().find<CameraEyeController>();
  cameras()._permitId = permitid;
  if (changesPicture()) cameras().cameraEyeController->FadeIn_Out(true);
  co_await seconds(fadeWait);

  resetCamera();
  showCab();
  if (const Ref<SubjectAnchor> anchor = object().find<SubjectAnchor>()) anchor->setEnabled(true);
  setUpCamera();
  mainCamera->object().find<CameraShake>()->setEnabled(isCabView(angle));
  showArrows();
  if (Ref<TrainSoundManager> sound = driver().soundManager; sound && hasCoaches()) sound->findNearbyObject();
  co_await nextFrame;

  cameras().cameraEyeController->FadeIn_Out(false);
  cameras().showCaption(permitid);
}

// Returns false if the camera shows this view already, or a cut scene covers it.
bool AngleClass::changesPicture() {
  constexpr float unseen = 5;  // degrees
  Initialize();
  if (!mainCamera->enabled()) return hub().dynamicCameraSystem->isFilming();
  const bool isAround = (smoothFollow->enabled() || mouseOrbit->enabled()) && mouseOrbit->Target == &object();
  if (!isAround && mainCamera->object().parent() != &object()) return true;
  if (angleTemp < 0 || mainCamera->fieldOfView != fieldOfView()) return true;
  return mouseOrbit->enabled() && !mouseOrbit->isTurned &&
         std::abs(std::remainder(mouseOrbit->x - trailingOff(), 360.0f)) > unseen;
}

void AngleClass::attachCamera() {
  resetCamera();
  showCab();
  mount();
}

void AngleClass::resetCamera() {
  onOpen();
  angleTemp = static_cast<int>(angle);
  smoothFollow->target = smoothLookAt->target = mouseOrbit->Target = object();
  camRotate->centre = {};
  mainCamera->near = usualNearPlane;
  mainCamera->fieldOfView = fieldOfView();
  mainCamera->object().find<ClearView>()->ahead = 0;
  mainCamera->object().setParent(nullptr);
}

float AngleClass::fieldOfView() const { return angle == CameraPermitType::Side ? 95 : 60; }

void AngleClass::showCab() {
  cameras().currentallAngle = angle;
  InteriorDetails();
  showModels();
}

void AngleClass::showModels() const {
  if (Ref<ExteriorSwitch> models = firstEngine().find<ExteriorSwitch>()) models->ExternalSwitchState(_State);
  const Ref<InteriorData> cab = firstEngine().find<InteriorData>();
  if (!cab) return;
  const bool inside = isCabView(angle);
  if (cab->interior) cab->interior->setActive(inside);
  if (cab->interior_low) cab->interior_low->setActive(!inside);
}

void AngleClass::showArrows() const {
  if (hub().dynamicCameraSystem->isRunning()) return;  // it picks the vehicle itself
  const bool perVehicle = cameras()._category == CameraCategory::Exterior && angle != CameraPermitType::Wheel;
  if (!perVehicle || cameras().anglesExterior.count() >= 2) cameras().showArrows(perVehicle);
}

void AngleClass::setUpCamera() {
  using enum CameraPermitType;
  switch (angle) {
    case Front:
    case Pantograph:
    case TopAngle:
      return mount();
    case Passenger:
    case Guard:
    case Master:
    case Cleaner:
    case Porter:
      smoothFollow->distance = 0.01f;
      smoothFollow->height = 0;
      return mount();

    case Dashboard:
      return lookAround(-40, 50, -25, 25);
    case Driver:
    case Seated:
      return lookAround(-29, 30, -29, 30);
    case ViewingArea:
    case Escalator:
      return lookAround(-90, 45, -89, 90);
    case StationStop:
      mainCamera->object().find<ClearView>()->ahead = 4;
      [[fallthrough]];
    case DoorPassage:
    case Counter:
      return lookAround(-90, 20, -179, 180);
    case Standing:
      return lookAround(-90, 45, -179, 180);
    case Washroom:
    case Resto1:
    case Resto2:
    case Resto3:
      mainCamera->near = closeNearPlane;
      return lookAround(-90, 45, -179, 180);
    case Platform:
      lookAround(-90, 20, -180, 180);
      return PlaceCameraAngle();

    case Drone:
      return follow(5, 45);
    case ThreeQuarter:
      return follow(1, 0.4f);
    case Reverse:
      return follow(0.1f, 0);
    case Side:
      return follow(0.2f, 0);
    case Wheel:
    case CargoTop:
      return follow(1, 0);
    case Dynamic:
      return follow(12.4f, 0.4f);
    case SideAngle:
      return follow(0.5f, 0.1f);

    case Orbit:
      return orbit();
    case Signal:
      return watchTrain();
  }
}

void AngleClass::mount() {
  mainCamera->object().setParent(object());
  mainCamera->object().resetTransform();
}

void AngleClass::lookAround(float lowestPitch, float highestPitch, float lowestYaw, float highestYaw) {
  mount();
  camRotate->yMinLimit = lowestPitch;
  camRotate->yMaxLimit = highestPitch;
  camRotate->xMinLimit = lowestYaw;
  camRotate->xMaxLimit = highestYaw;
  camRotate->setEnabled(true);
  camRotate->turn();  // now, or a picture of what lies straight ahead would flash up
}

void AngleClass::follow(float distance, float height) {
  mainCamera->object().find<ClearView>()->ahead = 1;
  smoothFollow->distance = distance;
  smoothFollow->height = height;
  smoothFollow->setEnabled(true);
  smoothFollow->settle();  // or it would swing in from the last view, through the train
}

void AngleClass::orbit() {
  mainCamera->object().find<ClearView>()->ahead = 8;
  mouseOrbit->Distance = 10;
  mouseOrbit->xSpeed = 80;
  mouseOrbit->ySpeed = 40;
  mouseOrbit->yMinLimit = 10;
  mouseOrbit->yMaxLimit = 60;
  mouseOrbit->xMinLimit = -360;
  mouseOrbit->xMaxLimit = 360;
  if (!mouseOrbit->isTurned) mouseOrbit->x = trailingOff();
  mouseOrbit->setEnabled(true);
  mouseOrbit->cameraMove();
}

// Most of the train would otherwise lie under the dials on every other leg.
float AngleClass::trailingOff() const {
  constexpr float fromAhead = -123;  // degrees
  const float yaw = anglesOf(lookRotation(engine()->position() - object().position())).y + fromAhead;
  return yaw > 180 ? yaw - 360 : yaw;
}

void AngleClass::watchTrain() {
  mount();
  mainCamera->object().lookAt(engine()->position());
  smoothLookAt->target = engine();
  smoothLookAt->setEnabled(true);
}

void AngleClass::PlaceCameraAngle() {
  DoorScript& doors = *hub().doorScript;
  doors.PrepareToOpenDoor();
  const bool atCoach = doors.IsDoorAvailibility() && engineRuns() && hasCoaches();
  const TrainParentData& set = atCoach ? *train().currentCoach : *train().engine;
  const int candidates = atCoach ? coachesAtPlatformView : set.trainModel.count();

  // A unit's x axis points to the train's left, except on an engine that runs with its back end leading.
  const bool turned = !atCoach && plan().direction == SideDetection::Back;
  const bool left = doors.platFormPosition == PlatFormPosition::left;
  SceneObject& camera = mainCamera->object();
  camera.setParent(anyOfFirst(set, candidates));
  camera.setLocalPosition({left != turned ? platformOffset : -platformOffset, camera.localPosition().y,
                           static_cast<float>(rng().integer(0, 2))});
  camera.lookAt(atCoach ? anyOfFirst(set, candidates).position() : engine()->position());
  camRotate->centre = rotationOf({0, anglesOf(camera.localRotation()).y, 0});
  camera.setLocalRotation(camRotate->centre);
}

bool AngleClass::IsInterior(CameraPermitType kind) {
  return kind == CameraPermitType::Dashboard || kind == CameraPermitType::Driver || kind == CameraPermitType::Front;
}

void AngleClass::InteriorDetails() {
  const bool outside = !IsInterior(angle);
  for (const Ref<CompartmentData>& engine : train().engine->trainModel)
    if (Ref<DoorData> doors = engine->object().find<DoorData>()) doors->EngineDoorLayerChanged(outside);
  if (!inSeason()) return;
  train().engine->DecarationStatus(outside, false);
  if (train().currentCoach) train().currentCoach->DecarationStatus(outside, false);
}
