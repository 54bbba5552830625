// The crane of the goods missions. It rolls along the train, its box runs across it, and a magnet hangs from the box.
// It takes one load after the other from beside the train and hands it to the mission above its wagon.
//
//   co_await crane->Load(load, wagon, height, [&](const Ref<SceneObject>& load) { ... });
//
// Authored with z along the train. Its rails lie at 0.
#pragma once

#include "platform/platform.h"

namespace platform {
class VirtualCamera;
}

// Where a load sits, and where it waits. Only the place on the wagon is read.
class OffsetController : public Component {
 public:
  Vector3 PickOffSetPos, DropOffSetPos, compartmentOffSetPos, PlateFormOffSet;
  Vector3 PickOffSetRot, DropOffSetRot, compartmentOffSetRot, PlateFormOffRot;

  DESCRIBED(OffsetController)
};

class LoadingCraneController : public Component {
 public:
  using Common_EventFun = std::function<void(const Ref<SceneObject>& load)>;

  Ref<SceneObject> magnet, box;  // the magnet is a child of the box, and the box one of the crane
  Ref<SceneObject> clearShot;    // its children are the cameras
  float waitSeconds = 0.5f;      // between two movements
  float craneSpeed = 0.03f, magnetSpeed = 0.06f, boxSpeed = 0.06f;  // how fast a movement gathers way, per second
  bool loadingComplete = true;                                      // the mission has no further load
  bool loading = false;                                             // one is being handled

  // What the mission has planned, load by load: where each waits, the deck and the wagon that it goes to, and where the
  // crane stands for it. Load does not need them.
  List<Ref<SceneObject>> pickupPoints, dropPoints, trainPoints, cranePoints;
  void InitCrane(const List<Ref<SceneObject>>& _pickupPoints, const List<Ref<SceneObject>>& _dropPoints,
                 const List<Ref<SceneObject>>& _trainPoints, const List<Ref<SceneObject>>& _cranePoints);

  // Carries a load that has a child "PP", where the magnet takes hold. `height` is that of its place on the wagon.
  // Calls `fun` once the load hangs just above it, or else `fun1`.
  Sequence Load(Ref<SceneObject> loadObj, Ref<SceneObject> loadTarget, float height, Common_EventFun fun = {});
  Sequence Cameras();  // in a random order, 10 s each, until loadingComplete
  void ResetCrane();   // the magnet is up again at once

  // The game does not use these: its missions place their loads themselves.
  Ref<SceneObject> testCoach;
  Common_EventFun fun1 = [this](const Ref<SceneObject>& load) { function(load); };
  void function(const Ref<SceneObject>& trans) const;  // puts a load at the test coach's origin

  DESCRIBED(LoadingCraneController)

 protected:
  void onStart() override;

 private:
  Sequence MoveCrane(Vector3 target);
  Sequence MoveBox(Vector3 target);
  Sequence MoveMagnet(Vector3 target, float maxDis);
  Sequence MoveToPoint(Vector3 place);  // the magnet, in the box's space

  Vector3 magnetTopPos_;
  List<int> tempInts_;  // the cameras' order, the same for all loads
};
