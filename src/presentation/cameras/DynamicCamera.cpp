#include "presentation/cameras/DynamicCamera.h"

#include "network/followers/TrainController.h"
#include "platform/atmosphere/Rainfall.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/drawing/ClearView.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/cameras/CameraMotion.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(DynamicCamera, Component, cameraBrain)

namespace {

constexpr float extraFarRange = 25, nearPlane = 0.1f, fieldOfView = 60;
constexpr float switchBackDelay = 0.1f, blackTime = 0.2f;  // seconds
constexpr float onTrainShotLength = 70;                    // metres of travel
constexpr float lostDistance = 60;                         // from the nearest anchor; shots begin within 40
constexpr float headHeight = 1.3f;                         // of a camera that stands under a roof

CameraEyeController& eye() { return *hub()._cameraEyeController; }
float wholeNumber(int from, int to) { return static_cast<float>(rng().integer(from, to)); }

// The direction of travel at an anchor. The points' own axes follow the track, whichever way the train runs.
Quaternion headingAt(const List<Ref<SceneObject>>& anchors, int anchor) {
  const Vector3 here = anchors[anchor]->position();
  if (anchor == 0) return lookRotation(here - anchors[1]->position());
  int ahead = anchor - 1;
  while (ahead > 0 && anchors[ahead] == anchors[anchor]) --ahead;  // engines and coaches share a point
  return lookRotation(anchors[ahead]->position() - here);
}

}  // namespace

// Starting and stopping -----------------------------------------------------------------------------------------------

void DynamicCamera::ChangeDynamicCamera() {
  dynamicCameraEnable = true;
  if (!isRunning()) dynamicCameraCor = start(CoroutineDynamicCameraAngle());
}

void DynamicCamera::StopAllDynamicCamera(bool isAutoHiden, bool isCutSceneCamera) {
  if (!isRunning()) return;
  dynamicCameraEnable = isAutoHiden;
  std::exchange(dynamicCameraCor, nullptr).stop();
  if (isCutting) {
    isCutting = false;
    eye().clear();
  }
  ChangeCameraStatus(false, isCutSceneCamera);
  cameraBrain->blend = CameraBlend::cut;
}

void DynamicCamera::StopDynamicCamera(bool isCutSceneCamera) {
  if (dynamicCameraEnable) StopAllDynamicCamera(true, isCutSceneCamera);
  if (!isCutSceneCamera || !trackAnglePoint) return;
  // The main camera is about to come back, from this run or an earlier one, and would film over the cut scene.
  switchBack.stop();
  HandleCameraAngle(false, true);
}

void DynamicCamera::ChangeCameraStatus(bool isVirtualCamera, bool isCutSceneCamera) {
  switchBack.stop();
  if (isVirtualCamera) {
    hub().ExteriorStateChange(ExteriorState::ON);
    HandleCameraAngle(true, isCutSceneCamera);
  } else {
    switchBack = after(switchBackDelay, this, [=, this] { HandleCameraAngle(false, isCutSceneCamera); });
  }
}

void DynamicCamera::HandleCameraAngle(bool isVirtualCamera, bool isCutSceneCamera) {
  trackAnglePoint->setActive(isVirtualCamera);
  cameras().mainCamera->setEnabled(!isCutSceneCamera && !isVirtualCamera);
  cameraBrain->object().setActive(isVirtualCamera);
  if (isVirtualCamera || isCutSceneCamera) return;
  // A track-side shot has hidden the interior in which the main camera may still be.
  const Ref<AngleClass> view = cameras().mainCamera->object().findAbove<AngleClass>();
  if (view) view->showModels();
  // Nobody picked this view, so the list still names the cinematic camera, which could then not be picked again.
  if (!isRunning() && dynamicCameraEnable) cameras().ChangeAngleManualRefresh(cameras().currentallAngle);
}

// Choosing shots ------------------------------------------------------------------------------------------------------

void DynamicCamera::CreateVirtualCamera() {
  if (trackAnglePoint) return;
  trackAnglePoint = SceneObject::make("TrackAnglePoint");
  trackAnglePoint->setActive(false);
  trackAnglePoint->add<VirtualCamera>()->far = cameraBrain->object().find<Camera>()->far =
      cameras().farRange() + extraFarRange;
  cameraBrain->object().add<ClearView>()->ahead = 3;
  cameraBrain->object().setParent(nullptr);  // its parent is a canvas
  cameraBrain->object().resetTransform();
  cameraBrain->blend = CameraBlend::easeInOut;
}

List<Ref<SceneObject>> DynamicCamera::GetListOfTransform() {
  constexpr int tooNearTheEnd = 3;  // the shot would be over before it began
  List<Ref<SceneObject>> anchors = train().engine->train_points;
  _list_of_element.assign(anchors.size(), 0);
  targetPoint = anchors.back();
  if (!train().currentCoach || train().currentCoach->train_points.empty()) return anchors;

  const List<Ref<SceneObject>>& points = train().currentCoach->train_points;
  for (int i = 0; i < points.count() - tooNearTheEnd; ++i) {
    anchors.add(points[i]);
    _list_of_element.add(static_cast<float>(i + 1));
  }
  targetPoint = points.back();
  return anchors;
}

void DynamicCamera::AssignAlreadyCameraAngle() {
  using enum CameraPermitType;
  _list_of_transform_Train.clear();
  for (const Ref<AngleClass>& view : cameras().TotalCameraAngle)
    if (view && !List<CameraPermitType>{Front, Signal, Orbit, Side}.contains(view->angle))
      _list_of_transform_Train.add(view->object());
}

float DynamicCamera::Choose() const {
  if (rng().integer(0, 100) >= 35 && !inSeason()) return rng().integer(0, 100) > 49 ? onTrainShot : 0;
  if (_list_of_element.count() < 4) return 0;
  float sum = 0;
  for (const float weight : _list_of_element) sum += weight;
  float draw = sum * rng().real();
  for (int i = 0; i < _list_of_element.count(); ++i) {
    if (draw < _list_of_element[i]) return static_cast<float>(i);
    draw -= _list_of_element[i];
  }
  return 1;
}

// The run -------------------------------------------------------------------------------------------------------------

Sequence DynamicCamera::CoroutineDynamicCameraAngle() {
  CreateVirtualCamera();
  for (float blackness = 0.9f;; blackness = 1) {
    isCutting = true;
    co_await eye().FadeBlackOutSquare(true, blackness);
    co_await until([] { return engine() != nullptr; });

    // A stop may have changed the train, and the views on offer.
    _list_of_transform = GetListOfTransform();
    AssignAlreadyCameraAngle();
    const int choice = _list_of_transform_Train.empty() ? 0 : static_cast<int>(Choose());
    const bool trackSide = choice != onTrainShot && showTrackSide(choice);
    if (!trackSide) showOnTrain();

    co_await seconds(blackTime);
    co_await eye().FadeBlackOutSquare(false, 1);
    eye().objectFading->setEnabled(false);
    isCutting = false;
    co_await nextFrame;
    if (trackSide)
      co_await WatchTrackSide();
    else
      co_await WatchOnTrain();
  }
}

void DynamicCamera::showOnTrain() {
  ChangeCameraStatus(false, false);
  if (_list_of_transform_Train.empty()) return;
  AngleClass& view = *rng().pick(_list_of_transform_Train)->find<AngleClass>();
  view.angle == CameraPermitType::Drone ? cameras().birdeyeview() : view.ChangeAngle(-1);
}

bool DynamicCamera::showTrackSide(int anchor) {
  Vector3 offset = anchor == 0 ? Vector3{wholeNumber(3, 5), wholeNumber(1, 6), wholeNumber(20, 40)}
                               : Vector3{wholeNumber(3, 7), wholeNumber(1, 6), -wholeNumber(5, 8)};
  if (!LeftAndRight) offset.x = -offset.x;
  const auto place = [&](Vector3 local) {
    return _list_of_transform[anchor]->position() + headingAt(_list_of_transform, anchor) * local;
  };
  // Above the trains' own roofs, only a tunnel or a bridge covers the track.
  constexpr float overTrain = 3;
  if (RainShelter::covers(place({0, overTrain, 0})) || RainShelter::covers(place({0, overTrain, offset.z})))
    return false;
  if (RainShelter::covers(place({offset.x, 2.2f, offset.z}))) offset.y = headHeight;
  LeftAndRight = !LeftAndRight;

  cameras().mainCamera->near = nearPlane;
  trackAnglePoint->setPosition(aboveGround(place(offset), Terrain::all()));
  VirtualCamera& camera = *trackAnglePoint->find<VirtualCamera>();
  camera.lookAt = inSeason() ? rng().pick(_list_of_transform) : _list_of_transform[0];
  camera.fieldOfView = fieldOfView;  // photo mode may have changed it
  ChangeCameraStatus(true, false);
  return true;
}

Sequence DynamicCamera::WatchTrackSide() {
  const float near = inSeason() ? 21 : 15, far = inSeason() ? 28 : 22;
  for (bool passed = false; !hasLostTrain(); co_await nextFrame) {
    const float away = distance(targetPoint->position(), trackAnglePoint->position());
    if (passed && away >= far) co_return;
    passed = passed || away <= near;
  }
}

// The train's end never passes a camera that it backs away from, or once it has been turned round.
bool DynamicCamera::hasLostTrain() const {
  const auto isNear = [this](const Ref<SceneObject>& point) {
    return point && distance(point->position(), trackAnglePoint->position()) < lostDistance;
  };
  return !targetPoint || !(isNear(targetPoint) || std::ranges::any_of(_list_of_transform, isNear));
}

Sequence DynamicCamera::WatchOnTrain() {
  for (currentOccupiedDistance = 0; currentOccupiedDistance < onTrainShotLength; co_await nextFrame)
    currentOccupiedDistance += std::abs(follower().current_speed) * frameTime();
}
