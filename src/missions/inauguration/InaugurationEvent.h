// The first run of a new train, with the Minister on board. He gives a speech and a medal, and then he sees the cab:
// the horn, the wipers, the head light. What he switches on, the player switches off.
#pragma once

#include "missions/StoryEvent.h"

class CabObject;
class CameraFlash;
enum class CabItemCategory : int;

ENUM(InaugurationEnum, stationCameraPan, cameraPan, ministerCamera, ministerSpeech, medalSequence, medalGiven,
     ministerOldPos, ministerEndSpeech, ministerHornStart, ministerHornPressed, ministerWiperOn, ministerWiperOff,
     ministerHeadLightOn, ministerHeadLightOff, ministerFinalSpeech, approachingStation, approachedStation, levelFailed,
     stationReached, ministerOut, callWithSathidar, endEvent, prologue)

class InaugurationEvent : public StoryEvent {
 public:
  // At the first station.
  Ref<Actor> ministerObj, player;
  Ref<Actor> spgGaurd;                                      // never leaves the Minister alone
  Ref<VirtualCamera> inagurationCameraPan, ministerCamera;  // along the decorations, and up to the speaker
  Ref<VirtualCamera> cabCamera;                             // through the windscreen
  Ref<CameraFlash> press;                                   // takes the picture of the medal
  // At the last one.
  Ref<SceneObject> arrival;
  Ref<VirtualCamera> ministerOut;
  Ref<Phrase> prologuePhoneCall, ministerSpeech, ministerMedal, ministerEndSpeech, ministerHornStart,
      ministerHornPressed, ministerWiperOn, ministerWiperOff, ministerHeadLightOn, ministerHeadLightOff,
      ministerFinalSpeech;  // as they are said
  Ref<SoundSource> clappingAudio, crowd, cameraClick;

  Sequence StartEvent() override;
  // Pulses a control of the cab for as long as it is on. The game does not use it: a hand points there instead.
  static Sequence IndicateCabObject(Ref<CabObject> control);

  DESCRIBED(InaugurationEvent)

 private:
  Sequence holdCeremony();
  Sequence ride();
  Sequence ClapAnimation();
  Sequence takePictures();  // until it is stopped
  Sequence soundHorn();
  // He switches something on and wonders. The player has until that share of the way to switch it off again.
  Sequence playWith(CabItemCategory control, Ref<Phrase> before, Ref<Phrase> after, int objective, float share);
  void CabObjectClicked(Ref<CabObject> control, bool isClicked);

  float distance = 0;        // of the whole way
  Ref<CabObject> cabObject;  // what the player has to switch off
};
