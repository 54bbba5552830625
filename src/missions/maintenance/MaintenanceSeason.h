// The season's day with the track gang, in three parts: Kavitha gives the order of the day, the train passes twelve
// people at work below 50, and Kavitha calls with the marks. Who is still too fast when the warning ends has lost.
#pragma once

#include "events/EventBaseClass.h"
#include "events/Staging.h"
#include "events/cutscenes/Actor.h"
#include "platform/motion/Animator.h"
#include "platform/sound/SoundSource.h"

ENUM(MaintenanceEnumSeasonSeason, kavitha_karthik_speech, wait_till_distance, speed_comm_done, speed_limit_over,
     end_comm_over, rajiveSpeech, rajivSpeechProgress, stationReached, rajivInterviewStart, rajivInterviewFinished,
     kavithaPhoneCall, endEvent)

// A part that is one conversation. It ends with the first answer that is not the state in which it began.
class MaintenanceTalk : public EventBaseClass {
 public:
  Sequence StartEvent() override;
  void EndEvent() override;  // with the report
  void OnCommunicationReceived(const CommData& _commonData) override;

  DESCRIBED(MaintenanceTalk)

 protected:
  MaintenanceEnumSeasonSeason maintenanceEventEnum = MaintenanceEnumSeasonSeason::kavitha_karthik_speech;
  virtual Ref<Phrase> conversation() const { return nullptr; }
};

class MaintenanceKavithaKarthik : public MaintenanceTalk {
 public:
  Ref<Phrase> kavithaKarthikPhrase;

  DESCRIBED(MaintenanceKavithaKarthik)

 protected:
  Ref<Phrase> conversation() const override { return kavithaKarthikPhrase; }
};

class MaintenanceEpilogue : public MaintenanceTalk {
 public:
  Ref<Phrase> kavithaPhoneCall;

  DESCRIBED(MaintenanceEpilogue)

 protected:
  Ref<Phrase> conversation() const override { return kavithaPhoneCall; }
};

class MaintenanceEventSeason : public EventBaseClass {
 public:
  Ref<Actor> player;
  Ref<SceneObject> works;  // the set
  Ref<SceneObject> gang;   // in it: the twelve and Farida
  Ref<SceneObject> audioGameobject;
  List<Ref<VirtualCamera>> allCameras;  // the three shots, in their order; the last one follows a coach
  Ref<VirtualCamera> countingView;      // of the gang, when the engine has passed
  Ref<Phrase> warnLocoPilot, speedUpdates;

  MaintenanceEnumSeasonSeason event_state = MaintenanceEnumSeasonSeason::wait_till_distance;
  Ref<Animator> rajiv;                       // for the interview
  Ref<SoundSource> cameraSound, crowdSound;  // of the reporters

  stage::Milestone position;  // of the gang
  bool isLost = false;        // a warning has ended in vain

  Sequence StartEvent() override;
  void EndEvent() override;
  void OnCommunicationReceived(const CommData& _commonData) override;

  // For timelines of a set; the game's own level has none and does not use them. An interview with the rival, as the
  // last camera sees it, and a run that has failed and ends by itself at the next stop point.
  void RajivConversation();
  void AutoBreak() { start(braking()); }

  DESCRIBED(MaintenanceEventSeason)

 private:
  Sequence braking();
  void setOut();
  void placeWorks();
  void PlaceLookAt();
  Sequence CheckSpeedLimit();
  Sequence MaintenanceSequence();
  void ActivateCamera(int index);
  void lose();
};
