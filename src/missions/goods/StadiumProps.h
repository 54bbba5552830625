// Material for the stadium. While people talk, two workers lay planks from the platform to the wagons and carry one
// concrete step after the other aboard. What is not on board when the train leaves has been loaded by then.
#pragma once

#include "missions/goods/GoodsMission.h"

namespace platform {
class Follower;
}

// The workers' place: authored about the gap between two wagons, with x towards the platform. One serves the wagon in
// front, the other the one behind.
class CementController : public Component {
 public:
  Ref<Follower> OnesplineController, TwosplineController;  // their ways, from the pile onto the deck and back
  Ref<Actor> OneManCementAnim, TwoManCementAnim;           // children of the followers
  Ref<SceneObject> OneManCement, TwoManCement;             // the step in their hands
  Ref<SceneObject> woodPlankOne, woodPlankTwo;
  Vector3 ePos, ePosTwo;  // where the planks lie; they wait where they are authored

  DESCRIBED(CementController)
};

class StadiumPropsEvent : public GoodsMission {
 public:
  enum ThemeParkEnum { Start, NextDialog };  // the drive begins with NextDialog

  Ref<Phrase> phraseDeliverJCBT;
  Ref<SceneObject> concreteONTrackParent;      // carries the CementController
  Ref<SceneObject> Cam;                        // the loading camera
  Ref<SceneObject> rampParent;                 // planks that wait at the stadium
  List<float> pos;                             // along the workers' ways: where they put down each step
  List<Ref<SceneObject>> LoadList;             // the steps of one wagon, as children in the order of their coming
  List<Ref<SceneObject>> compartmentLoadList;  // for the wagons in front, in turn
  bool movement = true;                        // false: nothing is carried, and nobody talks

  Sequence StartEvent() override;

  DESCRIBED(StadiumPropsEvent)

 protected:
  virtual Sequence layPlanks();  // one after the other; then both begin to carry

  Ref<CementController> workers_;

  static Sequence WoodRampPlacement(Ref<SceneObject> plank, Vector3 from, Vector3 to, float seconds);

 private:
  void spawn();
  Sequence concretePlace();  // two wagons at a time
  Sequence ManMovement(Ref<Follower> way, Ref<Actor> man, Ref<SceneObject> carried, SceneObject& steps,
                       bool isReversed);
  void PlayGame();

  List<Ref<SceneObject>> holders_;  // by wagon; none where goods stand
  SequenceHandle carrying_;
};

// The second delivery: everybody starts at once.
class StadiumProps_PhaseTwoEvent : public StadiumPropsEvent {
 public:
  DESCRIBED(StadiumProps_PhaseTwoEvent)

 protected:
  Sequence layPlanks() override;
};
