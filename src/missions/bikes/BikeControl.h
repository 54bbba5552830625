// A motorbike that is ridden by thumb. It never falls over, comes round to the way ahead when nobody steers, and glides
// along whatever it touches.
//
// The object is upright and moves in physics steps; its child `model` is drawn, and leans, pitches and rolls.
#pragma once

#include "platform/interface/Control.h"
#include "platform/platform.h"

namespace platform {
class ParticleEmitter;
class RigidBody;
class SoundSource;
}  // namespace platform
class Actor;

// A handlebar on the screen. The further from its middle the thumb is, the sharper the turn; it may slide across.
class BikeHandlebar : public Control, public DragHandler {
 public:
  Ref<SceneObject> bar;  // turns with the thumb

  float steering() const { return steering_; }  // -1: left, 1: right

  void onPress(const Press& press) override;
  void onDrag(const Press& press) override;

  DESCRIBED(BikeHandlebar)

 protected:
  void onFrame() override;
  void letGo() override { steering_ = 0; }

 private:
  float steering_ = 0;
};

struct BikeLights {
  List<Ref<SceneObject>> brakeLights;
  DESCRIBED_RECORD
};

struct BikeSetting {
  List<Ref<SceneObject>> cameraSwitchView;  // places from which the parked bike is shown
  DESCRIBED_RECORD
};

// simple: only code rides, through `steering`, `throttle` and `brake`. touch: the player does.
ENUM(ControlMode, none, simple, touch)

class BikeControl : public Component {
 public:
  ControlMode controlMode = ControlMode::simple;
  bool isActiveToMove = false;  // it is ridden
  Ref<Actor> standingBiker, sittingbiker;
  BikeLights bikeLights;
  BikeSetting bikeSetting;
  Ref<SoundSource> bikeStart, bikeIdle, bikeRunning;

  Ref<BikeHandlebar> handlebar;
  Ref<Button> throttleButton, brakeButton;
  float steering = 0;  // -1: left, 1: right
  bool throttle = false, brake = false;

  Ref<SceneObject> model;                        // holds the "bike" and its rider
  Ref<SceneObject> fork, wheelFront, wheelBack;  // found on the bike, like its brake lights
  Ref<ParticleEmitter> dust;
  Ref<SceneObject> lane;  // its z is the way ahead

  float topSpeed = 3.8f, reverseSpeed = 0.8f;               // metres a second
  float acceleration = 2.4f, braking = 7, coasting = 1.3f;  // metres a second, each second
  float turnRate = 78;                                      // degrees a second, from a third of the top speed on

  float speed() const { return speed_; }
  void standStill();   // where it has been put
  void startEngine();  // which is heard until somebody stops its sounds

  DESCRIBED(BikeControl)

 protected:
  void onStart() override;
  void onPhysicsStep() override;
  void onFrame() override;

 private:
  void takeTouches();
  float turning() const;
  float deflection(Vector3 moved) const;

  float speed_ = 0, held_ = 0;               // held_: the handlebar's turn, which follows `steering`
  float lean_ = 0, pitch_ = 0, rolled_ = 0;  // degrees
};

// The camera behind the ridden bike.
class BikeCamera : public Component {
 public:
  Ref<SceneObject> target;
  List<Ref<SceneObject>> cameraSwitchView;
  int Switch = 0;  // 0 follows the target; 1 is the first of the places above

  float behind = 2.1f, above = 1.05f, ahead = 1.4f;  // metres; ahead: of the bike, where it looks

  DESCRIBED(BikeCamera)

 protected:
  void onEnabled() override { followed_ = nullptr; }
  void onLateFrame() override;

 private:
  Ref<SceneObject> followed_;
  Vector3 heading_;
  float height_ = 0;
};
