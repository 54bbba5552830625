// Whoever moves about on the map from point to point: birds, cars and animals. Their area steps them.
#pragma once

#include "mapview/life/AIPoint.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/motion/Animator.h"

ENUM(AIState, Idle, Running)

class MiniMapRoamingAI : public Component {
 public:
  static constexpr const char *ANIMATOR_IDLE_NAME = "Idle", *ANIMATOR_RUNNING_NAME = "Running";

  AIPoint* targetAIPoint = nullptr;  // where it is heading, or stands
  float walkSpeed = 1;               // world units per second
  float turnSpeedValue = 0;          // 0 to 1: from the slowest turn to one that goes with the speed

  float TurnSpeed() const;  // the share of a turn that is made in this frame
  AIState State() const { return _state; }

  void SetRunningState(AIPoint* point);
  void SetIdleState();
  virtual void MyUpdate() = 0;

  DESCRIBED(MiniMapRoamingAI)

 protected:
  virtual void StateChanged(AIState /*state*/) {}
  virtual void OnEnabled() {}
  void onEnabled() final { OnEnabled(); }

  // How far the target is: beyond, within, or just at the range in which it counts as reached.
  bool isFar() const { return toTarget() > arrivalRange; }
  bool hasArrived() const { return toTarget() < arrivalRange; }
  void turnToTarget();
  void moveToTarget();  // in a straight line, never past it

 private:
  static constexpr float arrivalRange = 0.1956f;
  float toTarget() const { return distance(object().position(), targetAIPoint->position); }

  AIState _state = AIState::Idle;
};

// Flies in curves, and never rests.
class BirdMiniMapAI : public MiniMapRoamingAI {
 public:
  void MyUpdate() override;
  DESCRIBED(BirdMiniMapAI)
};

// Drives to and fro on its road. At each end it pauses and comes back in another colour.
class CarMiniMapAI : public MiniMapRoamingAI {
 public:
  float _reverseLinkingWaitTime = 3;  // seconds to stand before it drives on
  float _reverseLinkingMinWaitTime = 1, _reverseLinkingMaxWaitTime = 6;
  List<Asset<Material>> _carMaterials;
  Ref<Renderer> _meshRenderer;  // the body's

  void MyUpdate() override;
  void ChangeToNextMaterial();
  DESCRIBED(CarMiniMapAI)

 protected:
  void StateChanged(AIState state) override;
  void OnEnabled() override;

 private:
  float _waitTimer = 0;
  int _materialArrayIndex = 0;
};

// Walks on the ground, and rests at every point.
class LandAnimalMiniMapAI : public MiniMapRoamingAI {
 public:
  float _waitTime = 10;     // seconds
  Ref<Animator> _animator;  // with the states "Idle" and "Running", and the number "state"; may be null

  void MyUpdate() override;
  void SetAnimationState(AIState aiState);
  DESCRIBED(LandAnimalMiniMapAI)

 protected:
  void StateChanged(AIState state) override;

 private:
  bool isShowing(const char* animation) const { return _animator && _animator->state() == animation; }
  void stayOnGround();

  float _waitTimer = 0;
};
