// Oxygen for a hospital, in four parts: Kavitha calls, the pilot calls, five tanks race through the night under green
// signals, and on the platform nobody counts marks.
#pragma once

#include "missions/StoryEvent.h"

ENUM(OxygenEventState, State_Karthik_KavithaPhone, State_LocoPilotPhone, State_ShowEngine, State_PlayerKavithaConvo,
     State_EngineStartState, State_PlayerKavithaWalkieTalkieAfterEngine, State_SignalCleared, State_LeaveNow,
     State_CountDown, State_CountFinished, State_AutoBreak, State_StationReached, State_End, State_ShowPlayer,
     State_Epilogue, State_EndOxygen)

// A call, while the train is being loaded.
class OxygenCall : public StagedTalk {
 public:
  Ref<SceneObject> tankObj, emergencyLight;

  DESCRIBED(OxygenCall)

 protected:
  virtual Ref<Phrase> call() const = 0;
  Sequence play() override;
};

class OxygenEventKavitha : public OxygenCall {
 public:
  Ref<Phrase> kavithaPhrase;

  DESCRIBED(OxygenEventKavitha)

 protected:
  Ref<Phrase> call() const override { return kavithaPhrase; }
  void onFrame() override;
};

class OxygenEventPrologue : public OxygenCall {
 public:
  Ref<Phrase> playerLocoPilotPhone;

  DESCRIBED(OxygenEventPrologue)

 protected:
  Ref<Phrase> call() const override { return playerLocoPilotPhone; }
};

class OxygenEvent : public StoryEvent {
 public:
  Ref<SceneObject> tankObj, emergencyLight;  // for the wagons and the cab's roof
  Ref<Actor> player;
  Ref<VirtualCamera> sideView, overallView, playerView;
  Ref<SceneObject> trainView;  // the cameras beside the line, authored for stage::placeAlongPath
  Ref<Phrase> playerKavithaConvo, playerKavithaWalkieTalkieAfterEngineStart, greenSignalMessage, kavithaLeaveNowMessage,
      playerKavithaEndGame;  // as they are said
  Ref<SoundSource> tenseMusic;
  float countDownTimer = 120;  // seconds: about 1.3 times what an ordinary driver needs

  Sequence StartEvent() override;

  DESCRIBED(OxygenEvent)

 private:
  Sequence ShowEngine();
  Sequence TrainViewChanger();
};

class OxygenEventEpilogue : public StagedTalk {
 public:
  Ref<Phrase> epilogueOxygen;
  Ref<VirtualCamera> sideView;

  DESCRIBED(OxygenEventEpilogue)

 protected:
  Sequence play() override;
};
