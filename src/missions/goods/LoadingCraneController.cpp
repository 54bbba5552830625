#include "missions/goods/LoadingCraneController.h"

#include "platform/motion/VirtualCamera.h"

DESCRIPTION(OffsetController, Component, PickOffSetPos, DropOffSetPos, compartmentOffSetPos, PlateFormOffSet,
            PickOffSetRot, DropOffSetRot, compartmentOffSetRot, PlateFormOffRot)
DESCRIPTION(LoadingCraneController, Component, magnet, box, clearShot, waitSeconds, craneSpeed, magnetSpeed, boxSpeed,
            testCoach)

namespace {

constexpr float there = 0.01f;  // metres
constexpr float secondsPerShot = 10;
constexpr float roomAboveWagon = 1.2f;  // a factor on the load's height

// Closes a growing share of the gap in each frame. The place is in the part's parent.
Sequence approach(Ref<SceneObject> part, Vector3 goal, float speed, float stopAt) {
  for (float share = 0; distance(part->localPosition(), goal) > stopAt; co_await nextFrame) {
    part->setLocalPosition(blend(part->localPosition(), goal, clamp01(share)));
    share += frameTime() * speed;
  }
}

}  // namespace

void LoadingCraneController::onStart() {
  magnetTopPos_ = magnet->localPosition();
  clearShot->setActive(false);
}

void LoadingCraneController::InitCrane(const List<Ref<SceneObject>>& _pickupPoints,
                                       const List<Ref<SceneObject>>& _dropPoints,
                                       const List<Ref<SceneObject>>& _trainPoints,
                                       const List<Ref<SceneObject>>& _cranePoints) {
  pickupPoints = _pickupPoints;
  dropPoints = _dropPoints;
  trainPoints = _trainPoints;
  cranePoints = _cranePoints;
}

Sequence LoadingCraneController::Load(Ref<SceneObject> loadObj, Ref<SceneObject> loadTarget, float height,
                                      Common_EventFun fun) {
  loading = true;
  loadingComplete = false;
  const Ref<SceneObject> grip = loadObj->child("PP");
  const Vector3 pick = grip->position();
  co_await MoveCrane(pick);
  co_await seconds(waitSeconds);
  co_await MoveBox(pick);
  co_await seconds(waitSeconds);
  co_await MoveMagnet(pick, there);
  loadObj->setParent(magnet);
  co_await seconds(waitSeconds);
  co_await MoveToPoint(magnetTopPos_);
  co_await seconds(waitSeconds);

  const Vector3 drop = loadTarget->position();
  co_await MoveCrane(drop);
  co_await seconds(waitSeconds);
  co_await MoveBox(drop);
  co_await seconds(waitSeconds);
  co_await MoveMagnet(drop, (height + grip->localPosition().y) * roomAboveWagon);
  (fun ? fun : fun1)(loadObj);
  co_await seconds(waitSeconds);
  co_await MoveToPoint(magnetTopPos_);
  loading = false;
}

Sequence LoadingCraneController::MoveCrane(Vector3 target) {
  SceneObject& crane = object();
  const Quaternion along = crane.rotation();
  const Vector3 way = along * Vector3{0, 0, 1};
  const Vector3 goal = crane.position() + way * dot(target - crane.position(), way);
  const Ref<SceneObject> parent = crane.parent();
  const Vector3 local = parent ? parent->toLocal(goal) : goal;
  co_await approach(crane, local, craneSpeed, there);
  crane.setLocalPosition(local);
}

Sequence LoadingCraneController::MoveBox(Vector3 target) {
  const Vector3 now = box->localPosition(), goal{object().toLocal(target).x, now.y, now.z};
  co_await approach(box, goal, boxSpeed, there);
  box->setLocalPosition(goal);
}

Sequence LoadingCraneController::MoveMagnet(Vector3 target, float maxDis) {
  const Vector3 now = magnet->localPosition();
  co_await approach(magnet, {now.x, box->toLocal(target).y, now.z}, magnetSpeed, maxDis);
}

Sequence LoadingCraneController::MoveToPoint(Vector3 place) { co_await approach(magnet, place, magnetSpeed, there); }

Sequence LoadingCraneController::Cameras() {
  const List<Ref<SceneObject>> cameras = clearShot->children();
  clearShot->setActive(true);
  while (tempInts_.count() < cameras.count()) {
    const int next = rng().integer(0, cameras.count());
    if (!tempInts_.contains(next)) tempInts_.add(next);
  }
  for (; !loadingComplete; co_await nextFrame)
    for (const int shown : tempInts_) {
      for (int i = 0; i < cameras.count(); ++i) cameras[i]->setActive(i == shown);
      co_await seconds(secondsPerShot);
      if (loadingComplete) break;
    }
  clearShot->setActive(false);
}

void LoadingCraneController::function(const Ref<SceneObject>& trans) const {
  trans->setParent(testCoach);
  trans->setLocalPosition({});
}

void LoadingCraneController::ResetCrane() { magnet->setLocalPosition(magnetTopPos_); }
