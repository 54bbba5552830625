// Cement for the dam. The player parks two wagons at a yellow line, one after the other; workers carry sacks into them.
// Then the engineer rides along in the cab, for the first time.
#pragma once

#include "missions/cement/CoachController.h"
#include "missions/cement/WorkerMovement.h"
#include "missions/goods/GoodsMission.h"
#include "stage/EventCustom.h"

namespace platform {
class Spline;
}

class CementTransportEvent : public GoodsMission {
 public:
  enum CementTransportState {
    State_Start,
    State_HeroEngineerSpeech,
    State_Player_Engineer_Placement,
    State_MoveToMarkerCoach,
    State_DoorOpenCoach,
    State_RampPlacement,
    State_ShiftCement,
    State_Shifted,
    State_MoveToMarkerAgainCoach,
    State_DoorOpenAgainCoach,
    State_RampPlacementAgain,
    State_ShiftCementAgain,
    State_ShiftedAgain,
    State_PlayerEngineer,
    State_WhileEngineer,
    State_NearDam,
    State_StationReaching,
    State_StationReached,
    State_FinishedLevel,
    State_End
  };

  // The loading place on the platform. Its origin is the track's middle at the yellow line, and x points to the
  // platform.
  Ref<SceneObject> yard;
  float markerAhead = 13;  // metres from where the first wagon stands at the beginning
  Ref<SceneObject> indicationMarker;
  Ref<SceneObject> parent;  // the board over it, with both texts: on the screen, where no engine or mast hides it
  Ref<Label> coachUpdate, coachDistance;
  float minDistance = 1.5f;  // metres to the line at which a wagon counts as parked

  Ref<CoachController> goodsCoach;  // each wagon gets a copy
  Ref<CanvasGroup> coachMeter;
  Ref<CommonMeter> _commonMeter;  // an icon for each wagon
  Ref<Button> doorOpen;
  Ref<CanvasGroup> doorOpenBtnCanvas;
  Ref<SceneObject> woodPlank;
  Vector3 sRampPosPoint, ePos;  // where the ramp comes from and lies, at the wagon's door

  List<Ref<WorkerMovement>> workers;
  Ref<SceneObject> ways;                             // follows the parked wagon
  Ref<Spline> FCement, BCement, OFCement, OBCement;  // there and back; the others after the sixth sack
  Ref<Actor> player, engineerAtWork;

  List<Ref<VirtualCamera>> stationAngles;
  Ref<VirtualCamera> heroConversation, cabAngle;
  Ref<VirtualCamera> markerAngle;         // looks at a place that moves with the wagon
  Ref<SceneObject> wholeWagon, doorOnly;  // where it stands during the parking and the loading
  List<Ref<VirtualCamera>> damAngles;     // on tracks, in `receivers`
  Ref<SceneObject> arrivals;              // the two who have come, and the last camera; z points to the dam
  Ref<SceneObject> atTheLine;             // her people, who wave as the train passes
  Ref<VirtualCamera> aheadAngle;          // from the cab towards them
  AiStationDetails otherTrain;            // comes the other way
  Ref<SceneObject> meetingPlace;          // beside the line, with a camera

  Ref<Phrase> heroEngineerPhrase, heroEngineerAgainPhrase, whileEngineerPhrase, nearDamPhrase;
  Ref<SoundSource> factoryAudio, endGameAudio, doorOpenAudio, rampAudio;

  List<Ref<CoachController>> coachController;  // by wagon
  int coachStopCount = 0;                      // the wagon that is parked and loaded
  int workerMovement = 0;                      // sacks aboard it

  Sequence StartEvent() override;
  // Lays the ramp; the state follows once it lies. Nothing happens while it is being moved.
  void WoodRampStatus(CementTransportState cementTransportState);

  // For those who carry.
  Ref<Spline> wayOf(bool isForward) const;
  void sacksArrived();  // two
  bool needsSacks() const;

  DESCRIBED(CementTransportEvent)

 private:
  enum Objective { Park, OpenDoors, Sacks, SecondCoach, Drive };

  void give(Objective objective);
  void settle(Objective objective);
  void layOutYard();
  Sequence AutoSwitchAngle();
  Sequence StationAngleSwitch();
  void FadeInCamera();
  void PlacementPlayer();

  Sequence RemainingCoachFill();
  Sequence CoachMovement();
  float metresToMarker() const;  // of the wagon that is due; below 0 once it is past the line
  void showMarker(float left);
  void pointOutReverser(float left);
  Sequence DoorStatusController();
  void RampPlacement(bool isForward, CementTransportState cementTransportState);
  Sequence WoodRampPlacement(bool isForward, CementTransportState cementTransportState);
  Sequence ShiftCement();
  Sequence MarkerShow(bool isShown);
  Sequence ShowCoachZoomIn_Out(bool isZoomed);
  void CementLoadedRemaningCoach();

  Sequence driveToDam();
  Sequence meetOtherTrain();
  void lookAtDam();
  Sequence AutoSwitchDamAngle();
  void lose();

  SequenceHandle rampPlacement_;
  bool isPointing_ = false;  // the hand shows the reverser
};
