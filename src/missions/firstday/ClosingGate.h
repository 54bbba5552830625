// A level crossing with a keeper: two barriers that close for a train, and the cars on its road.
#pragma once

#include "events/cutscenes/Actor.h"
#include "platform/sound/SoundSource.h"

// A car that drives along a straight line on turning wheels.
class CarMovement : public Component {
 public:
  Vector3 carStartPos, carEndPos;  // local
  bool stopsAtEnd = false;         // brakes before the barrier instead of driving on
  float speed = 5;                 // of the wheels, in 30 degrees a second
  List<Ref<SceneObject>> wheelRotate;

  void StartMovement();  // from the start, also the second time
  void StopMovement();

  DESCRIBED(CarMovement)

 private:
  Sequence StartingMovement();
  Sequence WheelRoate();

  SequenceHandle movementRoutine, wheelRoatetRoutine;
};

class ClosingGate : public Component {
 public:
  Ref<SceneObject> gate1, gate2;  // turn about their x axes; 0 is closed
  Ref<SoundSource> gateClosingSound;
  Ref<Actor> gateKepper;  // comes out when the barriers move
  List<Ref<::CarMovement>> _carMovement;

  static constexpr float opened = 75, closed = 0;  // degrees

  void GateClosing() { start(GateClosingHappen(opened, closed)); }
  Sequence GateClosingHappen(float start, float end);  // takes 5 s
  void GateKepperAnimation();
  void GateKeepAnimationStop();
  void CarMovement();     // sets every car moving
  void StopMovement() {}  // cars stop by themselves

  DESCRIBED(ClosingGate)

 protected:
  void onStart() override;
};
