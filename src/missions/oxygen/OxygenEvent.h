// Oxygen for a hospital, in four parts: Kavitha calls, the pilot calls, four tanks race through the night under green
// signals, and on the platform nobody counts marks.
#pragma once

#include "missions/StoryEvent.h"

ENUM(OxygenEventState, State_Karthik_KavithaPhone, State_LocoPilotPhone, State_ShowEngine, State_PlayerKavithaConvo,
     State_EngineStartState, State_PlayerKavithaWalkieTalkieAfterEngine, State_SignalCleared, State_LeaveNow,
     State_CountDown, State_CountFinished, State_AutoBreak, State_StationReached, State_End, State_ShowPlayer,
     State_Epilogue, State_EndOxygen)

class OxygenEventKavitha : public StagedTalk {
 public:
  Ref<Phrase> kavithaPhrase;

  DESCRIBED(OxygenEventKavitha)

 protected:
  Sequence play() override { return talk(kavithaPhrase); }
};

class OxygenEventPrologue : public StagedTalk {
 public:
  Ref<Phrase> playerLocoPilotPhone;

  DESCRIBED(OxygenEventPrologue)

 protected:
  Sequence play() override { return talk(playerLocoPilotPhone); }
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
  void TankerUpdate();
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
