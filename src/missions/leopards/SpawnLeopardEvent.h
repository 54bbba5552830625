// A clinic rides on a wagon: whoever lives beside the line is vaccinated from there, and today these are snow leopards.
// The player brings the train to 20 km/h, and then aims Wani's dart gun: at three leopards before the last one has been
// passed.
#pragma once

#include "missions/StoryEvent.h"
#include "missions/leopards/Leopard.h"

class SpawnLeopardEvent : public StoryEvent {
 public:
  enum SpawnLeopardEventState {
    State_Start,
    State_KarthickDoctorConvo1,
    State_KarthickDoctorConvo2,
    State_WaniConvo,
    State_KarthickDoctorConvo3,
    State_SpawnLeopards,
    State_SpottingLeopards,
    State_SpeedLimitExits,
    State_EndSpottingLeopards,
    State_GameFailed,
    State_End
  };

  // On the last wagon before the guard's van.
  Ref<SceneObject> coachModel;      // what makes a clinic of it
  Ref<SceneObject> medicalTeamObj;  // who rides there
  Ref<SceneObject> doctor;          // she climbs aboard after the first talks, as does
  Ref<SceneObject> waniIdle;        // seated
  Ref<SceneObject> waniHoldingGun;  // turns under a drag, and takes spotAnimalCamera along

  Ref<VirtualCamera> overallCamera, karthickDoctorView1, karthickDoctorView2, medicalTeamInTrainView;
  Ref<SceneObject> overallCameraEnd;
  Ref<VirtualCamera> spotAnimalCamera;  // over Wani's shoulder, and through the telescope
  Ref<VirtualCamera> bulletView;        // flies behind the dart

  List<Ref<SpawnLeopard>> spawnLeopardMesh;  // sets along the line
  int minLeopardsToSpot = 3;                 // at most as many as there are places
  Vector3 leopardColliderSize{1, 1, 1};      // while it is aimed at
  float weaponDistance = 100;

  Ref<SceneObject> bulletModel;  // the dart; its first child spins
  Ref<Rectangle> aimCursor;
  Ref<SceneObject> shootBtn;
  Ref<Image> timeToShoot;
  Ref<SceneObject> popupSuccess, popupFailed;
  Ref<CommonMeter> commonMeter;
  Ref<SoundSource> bgMusic, gunSoundSource, flightSound, roarSound;

  Ref<Phrase> karthickDoctorPhrase1, karthickDoctorPhrase2, waniPhrase, karthickDoctorConvo3, shotExclaim1,
      shotExclaim2, shotExclaim3, shotExclaim4, endDoctorConvo;

  int spotedLeopard = 0;
  Ref<Leopard> currentLeopard;                                            // aimed at
  bool triggerPressed = false, hitResult = false, bulletCrossed = false;  // the shot: fired, has hit, has landed

  Sequence StartEvent() override;
  void AimLeopard(Ref<Leopard> leopard);
  bool canAimAt(const Leopard& leopard) const;
  void ShootLeopard();  // the button's click

  DESCRIBED(SpawnLeopardEvent)

 private:
  void PlaceFlatBedCoach();
  Sequence reachSpeed();
  Sequence SpawnAllLeopards();
  Sequence spotLeopards();
  Sequence CheckSpeedLimit();
  bool watchLine();
  Sequence AddLeopard();
  Sequence zoom();
  Sequence SpawnAndHitLeopard(Vector3 endPoint, bool hit);
  Sequence LeopardEmission(bool hitStatus);
  void exclaim();
  Ref<SceneObject> popUp(const Ref<SceneObject>& model) const;
  float covered() const { return legDistance - stage::toStation(); }

  float legDistance = 0;
  SequenceHandle run_, aim_;
  float runs_ = 0;                       // km/h, as run_ has it
  float sinceTouch_ = 1000, quiet_ = 0;  // seconds
  double isHeard_ = 0;                   // when the words about the last leopard have been read, in game time
};
