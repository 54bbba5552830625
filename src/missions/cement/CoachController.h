// What makes a covered wagon of the player's train one that is loaded by hand: its doors, the sacks inside, and what
// shows the player which wagon is meant. Authored about the wagon's middle, with x towards the platform.
#pragma once

#include "platform/drawing/Material.h"
#include "platform/platform.h"

namespace platform {
class Renderer;
}

// A sliding door of the wagon's model.
class CoachDoorController : public Component {
 public:
  Ref<SceneObject> doorObject;  // set when the wagon is fitted
  Vector3 sPoint, epoint;       // how far it has moved while closed, and while open
  bool isOpen = false;

  Sequence OpenDoor();  // or closes it

  DESCRIBED(CoachDoorController)

 private:
  Vector3 closed_;
  bool isFound_ = false;
};

class CoachController : public Component {
 public:
  Ref<SceneObject> greenBag, yellowbag;  // boards on its side: loaded, empty
  List<Ref<CoachDoorController>> coachDoorControllers;
  List<Ref<SceneObject>> cementAssets;  // the sacks, in the order in which they come aboard
  Ref<SceneObject> indication;          // an arrow over the wagon
  Vector3 sPoint, ePoint;               // the ends of its way up and down
  Ref<SceneObject> pos;                 // where the ramp's upper end lies

  void fit(const Ref<SceneObject>& wagon, bool isPlatformLeft);
  Sequence OpenCloseDoor();  // ends when all have moved
  void ShowIndication();     // the arrow, and doors that blink
  void StopIndication();
  void showSacks(int count);
  void showLoaded();

  DESCRIBED(CoachController)

 private:
  Sequence ShowIndicationMovement();
  Sequence CoachIndication();
  List<Ref<Renderer>> doorRenderers() const;

  SequenceHandle indicationMovement_, coachIndication_;
  List<Asset<Material>> paint_;  // of the doors, which they get back after the blinking
};
