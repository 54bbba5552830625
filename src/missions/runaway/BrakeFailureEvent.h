// A goods train loses its brakes on the way down into the valley. It smashes what stands on the line, and the player
// joins the cables of the brake, out on the engine's nose and against the clock. When the train stands, the valley has
// light for the first time.
#pragma once

#include "minigames/wires/WireConnectMiniGame.h"
#include "missions/StoryEvent.h"
#include "platform/atmosphere/ParticleEmitter.h"

class BrakeFailureEvent : public StoryEvent {
 public:
  enum BrakeFailureEventState { State_Start, State_End };

  std::string card;         // shown on the way down: the hero says nothing
  Ref<SceneObject> heaps;   // a set for each heap of things on the line, in their order
  Ref<SceneObject> nose;    // hangs on the engine: what the player works at. z is 0 at its middle and points ahead
  Ref<SceneObject> valley;  // what is seen when the train stands
  Ref<VirtualCamera> miniGameView, valleyView;
  Ref<WireConnectMiniGame> miniGame;
  Ref<SceneObject> lives;  // its hearts on the screen
  Ref<SoundSource> tenseMusic, burst;
  Ref<ParticleEmitter> sparks;                                              // of wheels that a brake can't hold
  int countDownTimer = 30;                                                  // seconds
  Vector3 colliderCenter{0.01f, 1, 0.04f}, colliderSize{1.5f, 1.8f, 7.3f};  // of what smashes, on the engine
  int previousAngle = 0;                                                    // the CameraPermitType after the game
  bool timerEnd = false;
  float distance = 0;  // metres to the next station when the path was found last

  Sequence StartEvent() override;
  void PathFoundUI();
  void ChangeCutSceneCamera(bool changeCutScene, bool endScene) override;

  DESCRIBED(BrakeFailureEvent)

 protected:
  void onPhysicsStep() override;
  void onFrame() override;
  void onCameraFrame() override;

 private:
  float covered() const;  // the share of the way to the station
  void layHeaps();
  void AddColliders();
  Sequence runAway();
  Sequence openMiniGame();
  Sequence StartCountdown();
  void clearSidings() const;
  Sequence lightTheValley();
  void regainBrakes();

  bool hasStarted_ = false;
  SequenceHandle falling_;
  Ref<SceneObject> ram_;    // on the engine, and marked with Dummy
  int stepsSinceMove_ = 0;  // physics steps since the train has moved
  float jolt_ = 0;          // of the picture, 1 at a blow
};
