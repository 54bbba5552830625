// Khalid's village lies behind the snow. The player couples a cutter to the engine and clears the line with it, slowly,
// before the drifts end.
#pragma once

#include "missions/StoryEvent.h"
#include "missions/snow/SnowCutter.h"

class SnowWayOutEvent : public StoryEvent {
 public:
  enum SnowWayOutEventState {
    State_Start,
    State_KarthickKhaildConvo,
    State_ShowEngine,
    State_ShowSnowCutter,
    State_CouplingMachine,
    State_CouplingDone,
    State_StartSnowCutter,
    State_LetsGo,
    State_SnowCutterRunning,
    State_LevelFinised,
    State_LevelFailed,
    State_PathFound,
    State_End
  };

  Ref<SceneObject> snowCuttingMachine;  // its coupler is at its origin, and +z is its front
  Ref<SnowCutter> snowCutter;
  Ref<SceneObject> drifts;  // a set: the drifts and `snowEndPoint` lie along it
  Ref<SceneObject> snowEndPoint;
  float driftsAhead = 45;  // metres from the engine to the first

  Ref<Actor> player, khalid;

  // Rails that the first two glide along; the others are rigid on the machine or the engine.
  Ref<VirtualCamera> playerKhalidView, engineIntroView, snowCutterIntroView, couplingView, snowCutterView;
  List<Ref<VirtualCamera>> snowCutterGameplayView;
  Ref<VirtualCamera> grandmotherView;  // behind the last drift

  Ref<CanvasGroupButton> couplingBtn, snowCutterStartBtn, snowCutterBtn;
  Ref<SceneObject> snowClearingMeter;
  Ref<Image> distanceToEndPointIcon;
  Ref<Label> distanceToEndPointValue;

  Ref<Phrase> karthickAndKhalidConvo, couplingDone, rotatingStart;

  Sequence StartEvent() override;
  void StartCoupling();
  void StartSnowCutter();
  void PathFoundStatus();  // drives off by itself; the game does not use it, since the player drives

  DESCRIBED(SnowWayOutEvent)

 private:
  void placeMachine();
  Sequence showMachine();
  Sequence offer(Ref<CanvasGroupButton> button, void (SnowWayOutEvent::*press)());
  Sequence StartCouplingAnimations();
  Sequence clearLine();
  void showGrandmother();
  Sequence ChangeCameraAngle();
};
