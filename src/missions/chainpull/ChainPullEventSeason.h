// The season's day with the alarm chain. The rival boasts, the pilot asks a question, the train leaves with a horn, and
// somebody pulls the chain for two glasses of tea. Afterwards the player drives on to the station.
#pragma once

#include "missions/StoryEvent.h"

class CabObject;
enum class CameraCategory : int;
enum class CameraPermitType : int;

class ChainPullEventSeason : public StoryEvent {
 public:
  enum ChainPullSeasonEvent {
    rajivMovement,
    rajivTalk,
    againRajivBacktoPlace,
    locoPilotMove,
    locoPilotTalk,
    MoveToCabin,
    leavingStation,
    checkHornBlow,
    departMessage,
    LocoPilotSpeed,
    speed30,
    speed40State,
    HornHonk,
    HornNotHonk,
    afterChainPulling,
    gaurd_Pilot,
    gaurd_passenger,
    againGaurd,
    hissingSoundStop,
    acpResetState,
    Co_Op_Mode,
    hornHonkAfter,
    hornNotHonk,
    startTrainAgain,
    approachStation,
    work_Assin,
    endEvent,
    eventFailed
  };

  // The base's `set` is the platform in the morning.
  Ref<SceneObject> evening;
  Ref<Actor> rajiv, player, locoPilot;
  Ref<SceneObject> rajivPoint;  // where Rajiv goes back to
  Ref<VirtualCamera> playerFollowCamera, rajivView, pilotView, eveningView;
  Ref<SceneObject> besideCoach;      // where the guard finds out who pulled the chain
  Ref<SceneObject> viewer, between;  // there: how the scene is seen at first
  Ref<Actor> husband;                // comes running along the train
  Ref<SceneObject> atHerSide;        // where he stops
  Ref<SoundSource> hissingSound;
  float chainPullPercentage = 30;  // of the way to the next station

  Ref<Phrase> rajivtoPlayer, locoPilottoPlayer, locoPilotForBlowHorn, hornHonk, speed40, keepGoing, reachedSpeed40;
  Ref<Phrase> afterchainPulledReason, guard_Loco_Pilot, guard_Passenger, againGaurd_LocoPilot, acpReset, co_op_Mode;
  Ref<Phrase> workAssignment;

  Sequence StartEvent() override;

  DESCRIBED(ChainPullEventSeason)

 private:
  Sequence meetAtThePlatform();
  Sequence leave();
  Sequence gatherSpeed(stage::Milestone chain);  // as far as the place where the chain is pulled
  Sequence standStill();
  Sequence findOut();
  Sequence bringTea();
  Sequence driveOn();
  void CabButtonClicked(Ref<CabObject> button, bool isClicked);
  void CameraChanging();  // the first departure is seen from outside
  void ChangeCamera(CameraPermitType view, CameraCategory category);

  bool hornhonked_ = false;
};
