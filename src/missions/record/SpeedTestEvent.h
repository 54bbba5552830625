// One run, one number: a rebuilt coal engine has to reach 206 km/h within a minute, over the bridge, with Kavitha and
// the pilot in the cab. Then it has to stop in Arakkonam without spilling the tea.
#pragma once

#include "missions/StoryEvent.h"

enum class CameraPermitType : int;

class SpeedTestEvent : public StoryEvent {
 public:
  enum SpeedTestEventState {
    State_ConversationWithKavitha,
    State_ShowWorkers,
    Stete_Speedometer,
    state_ObjectiveGoal,
    State_Countdown,
    State_ThrottlePush,
    StateOldSpeedAchieved,
    State_StartTrain,
    State_WaitTillReach,
    State_SpeedReached,
    State_SpeedFailedAlert,
    State_SpeedFailed,
    State_StopArakkonam,
    State_ShowBridge,
    State_Victory,
    State_ApproachStation,
    State_StationReached,
    State_PostTrail,
    State_End
  };

  // The set at the platform.
  Ref<VirtualCamera> playerCamera, workersCamera;
  Ref<Actor> player, kavitha, locopilot;
  Ref<SceneObject> banner;         // for the engine
  Asset<Texture> _speedWdg4Tex;    // its paint for the day
  Ref<VirtualCamera> cabinCamera;  // through the windscreen
  // The way, and where it ends.
  Ref<VirtualCamera> beforeBridge, bridge;
  Ref<SceneObject> arrival;  // stands at the last platform, with its camera
  Ref<VirtualCamera> stationCamera;
  Ref<SceneObject> besideTheEngine;  // the last set, for the same platform
  Ref<Phrase> conversationWithKavitha, speedoMeter, objectiveGoal, countdownTimer, throttlePush, countDownPush,
      speedRecord, recordFailed, victorySpeech, postTrailDiscussion;
  Ref<SoundSource> clapSound, tenseMusic;
  // The start count, on its own panel.
  List<std::string> countDownSprite;
  Ref<Label> countDownText;
  Ref<CanvasGroup> canvasGroup;
  float countDownTimer = 60;  // seconds

  bool speedReached = false;

  Sequence StartEvent() override;
  void ShowWorker();          // films them for 4 s
  void SetPlayerPositions();  // the three take their places in the cab

  DESCRIBED(SpeedTestEvent)

 private:
  void dressEngine();
  void tuneEngine();
  Sequence brief();
  void showDesk();
  void showCab(const Ref<Actor>& speaker);
  Sequence ShowWorkers();
  Sequence StartForStartTrain();
  Sequence AutoPushThrottle();
  Sequence CheckSpeed();
  Sequence filmBridge();
  Sequence stopInArakkonam();
  bool isNearArakkonam() const;
  Sequence rideOn();
  Sequence giveMarks();
};
