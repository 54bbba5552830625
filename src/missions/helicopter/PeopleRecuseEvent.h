// The dam's camp burns, and three of Farida's people are behind the fire. Captain Dolma flies Karthik there; the player
// lowers the rope to them in time, catches one after the other, and raises them into the helicopter.
#pragma once

#include "missions/StoryEvent.h"
#include "missions/helicopter/GrabBarSystem.h"
#include "missions/helicopter/Helicopter.h"
#include "missions/helicopter/RescueRope.h"
#include "platform/atmosphere/ParticleEmitter.h"

class PeopleRecuseEvent : public StoryEvent {
 public:
  enum PeopleRescueState {
    State_Start,
    State_PlayerMovement,
    State_Kalid_Karthik,
    State_ShouldDo,
    State_HelicopterFly,
    State_MovePlayer,
    State_DoorOpen,
    State_MoveDoorPlayer,
    State_HelicopterFlyAgain,
    State_RopeAngle,
    State_Grab,
    State_BackToStation,
    State_End,
    State_Failed
  };

  // On the platform, in `set`.
  Ref<Actor> player;
  Ref<SceneObject> playerendPos;  // where the telephone rings
  Ref<VirtualCamera> playerHeadView;
  Ref<SoundSource> howlingSound, phoneSound, tenseSound, chopperSound;

  // The rest stands about the dam, whose middle is the origin.
  Ref<SceneObject> valley;
  Ref<SceneObject> camp;  // the middle of the ground that is levelled for it
  float campLength = 20, campWidth = 15;
  Ref<VirtualCamera> rescuePeopleCam, chopperPlayerView, chopperPlayerOutsideView, chopperAgainPlayerView,
      chopperPlatformView, longShoot, downAngle, topAngleAgain, chopperRopeView, grabView, endAngle;
  Ref<SceneObject> playerStart, playerDestination;  // over the lawn to the helicopter's door
  Ref<SceneObject> waiting;                         // who meets the helicopter

  // Rigid on the helicopter, or following it.
  Ref<Helicopter> chopperObject;
  Ref<VirtualCamera> chopperView, topAngle, doorAngleBottom, raisingView, chopperFinalAngle;
  List<Ref<VirtualCamera>> choppersAngle;
  Ref<SceneObject> playerSeat, playerSeatNearRope;
  List<Ref<SceneObject>> peoplePosHeli;  // seats, in the order of rescue

  List<Ref<Actor>> groundPeople;                // in the order of rescue
  List<Ref<ParticleEmitter>> flamingParticles;  // between them; the rotor's wind puts these out
  List<Ref<SceneObject>> emergencyAnim;         // more tents, which catch fire one after the other

  Ref<RopeControllerSimple> controllerSimple;
  Ref<SceneObject> holdingPeople, target;  // the seat on the rope, and the place on it
  Ref<SceneObject> resueObj;               // what the rotor's wind blows about
  float countDownTimer = 90;               // seconds for the rope to come down

  Ref<Button> doorOpen, grapPeople;
  Ref<RopeMovement> ropeButton;
  Ref<CanvasGroup> doorOpenCanvas, grapPeopleCanvas, ropeMovementCanvas, _commonCanvas;
  Ref<GrabBarSystem> barSystem;
  Ref<CommonMeter> _commonMeter;

  Ref<Phrase> khalid_Karthik, khalid_ShouldKarthik, chopper_Message, findingmessage, pilotRope, againRope, endGame,
      counted;

  Ref<Actor> selectedPeople;  // on the rope
  int peopleCount = 0;        // in the helicopter

  Sequence StartEvent() override;
  void GrapPeople();  // the grab button

  // The game does not use these: it cuts the flight by its course, and the boarding by a change of camera.
  Ref<SceneObject> playerDoorDestination;
  Ref<VirtualCamera> chopperPlayerInside;
  Sequence ChangeCameraAutomatically();  // draws a view of the flight every 5 s, each once before any comes again
  Sequence MovePlayerToDoor();           // he is carried there within 5 s, and the flight goes on

  DESCRIBED(PeopleRecuseEvent)

 private:
  void pitchCamp();
  Sequence PeopleResuceCam();
  Sequence callPlayer();
  Sequence ChopperSequence();
  Sequence land();
  Sequence climbAboard();
  Sequence ChopperFlyAgain();
  Sequence flyOut();
  Sequence lowerRope();
  Sequence rescue();
  Sequence flyBack();
  Sequence meetFarida();
  void lose();

  void FlamingControl(bool flamingStatus);
  Sequence EmergencyAnim();
  Sequence zoom(Ref<VirtualCamera> camera, float from, float to, float seconds);
  Sequence flown(float position);  // until the helicopter has come to that share of its course
  void cut(const Ref<VirtualCamera>& camera, float position);  // the flight goes on from there

  Sequence tell(Ref<Phrase> phrase);

  void offerGrab();
  Sequence climbOn(Ref<Actor> person);
  Sequence RopeDown();
  void help();
};
