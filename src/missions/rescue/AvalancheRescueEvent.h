// An avalanche stops a train with a wedding aboard. The player drives out to it, couples it, joins its brake, power and
// water lines against the clock, and pulls it back down the line.
#pragma once

#include "minigames/wires/WireConnectMiniGame.h"
#include "missions/StoryEvent.h"
#include "missions/rescue/TrainMovement.h"
#include "platform/atmosphere/ParticleEmitter.h"

class AvalancheRescueEvent : public StoryEvent {
 public:
  enum AvalancheRescueState {
    State_Start,
    State_ShowOuterView,
    State_ShowCabinView,
    State_MountainShow,
    State_KarthikGetMessage,
    State_PlayerRunningToCoach,
    State_InsideEngine,
    State_PathFound,
    State_HalfDistance,
    State_timeRunningOut,
    State_CoupleTrain,
    State_CoupledTrain,
    State_BrakePowerLine,
    State_BrakePowerMessage,
    State_BrakePowerConnected,
    State_AgainMoveTrain,
    State_CountFinished,
    State_StationReached,
    State_End
  };

  // On the platform, in `set`.
  Ref<VirtualCamera> outerView, playerView, runningView;
  Ref<Actor> player;
  Ref<Actor> kashmirALP;               // the assistant: in the cab, and at the couplers while the trains are joined
  Ref<SceneObject> playerDestination;  // at the cab's door
  Ref<SoundSource> phoneRingingSound;

  // Out on the line. The set's origin is where the front of the stranded train comes to stand.
  Ref<SceneObject> line;
  float lineAhead = 800;  // metres from the player's platform
  List<Ref<TrainMovement>> trainMovements;
  List<Ref<VirtualCamera>> aiAngles;  // of the running train, in their order
  Ref<VirtualCamera> mountainAngles;
  List<Ref<ParticleEmitter>> snowParticles;  // from the summit down to the track
  List<Ref<SceneObject>> slide;              // what then lies on the line; it grows out of the ground
  Ref<SoundSource> howlingSound, snowWindSound, tenseSound;

  Ref<VirtualCamera> couplingView, couplingViewFinal;
  Ref<SceneObject> atCouplers;
  Ref<CanvasGroup> couplingBar;
  Ref<Button> couplingBtn;

  Ref<VirtualCamera> miniGameView;
  Ref<WireConnectMiniGame> miniGameObj;
  List<Ref<SoundSource>> miniGame;  // by ConnectedCouple

  List<Ref<VirtualCamera>> listOfAngle;  // on the way back

  Ref<Phrase> karthikPhoneCall, halfDistance, timeRunningOut, couplingMessage, brakeLineMessage, beforeReaching;

  Sequence StartEvent() override;
  void CouplingFn();  // the coupling button
  // Moves the engine's views of its couplers back, to beside both trains. No button calls it.
  void CameraAngleChanged();
  void WireConnectedStatus(Ref<ConnectedWireMiniGame> end, bool isConnected);

  DESCRIBED(AvalancheRescueEvent)

 private:
  void layOutLine();
  Sequence showTrain();
  Sequence showAvalanche();
  Sequence shockKarthik();
  void settleSnow();
  Sequence runToEngine();
  Sequence driveOut();
  Sequence coupleTrain();
  Sequence joinLines();
  Sequence driveBack();
  Sequence CameraChanger();
  void BoardIndication();
  float gap() const;                         // metres between the two trains
  Sequence approach(float left, float kmh);  // until so many metres are left
  void lose();

  int boardIndex = 0;  // lines joined
};
