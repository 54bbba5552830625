// The hero's first drive. The train runs by itself past the crossing that his mother keeps; then the pilot gives him
// the throttle. He reaches 60 and 90 before the next station, where the train brakes by itself.
//
// Whoever does not push the throttle is reminded, and has lost soon after: the pilot brakes.
#pragma once

#include "missions/StoryEvent.h"

class CarMovement;
class ClosingGate;
class RevealFirstDay;

class FirstDayEvent : public StoryEvent {
 public:
  enum FirstDayEventState {
    State_SpawnPlayer,
    State_LocoPilotIntroduction,
    State_PushThrottle,
    State_Reach70,
    State_Near60,
    State_SomeMore,
    State_Reached90,
    State_Down30,
    State_End
  };

  // The base's `set` is the level crossing, which replaces the route's own.
  Ref<ClosingGate> closingGate;
  List<Ref<CarMovement>> lateCars;  // come while the gate closes
  Ref<SceneObject> signal;          // the route's, which guards the crossing; green as the gate closes
  Ref<VirtualCamera> signalView, gateView, keeperView;
  Ref<SceneObject> singalEndPos;  // where the first shot of the crossing ends
  Ref<SoundSource> crossingSound;

  Ref<SceneObject> onBoard;  // people and cameras that ride on the engine
  Ref<Actor> player, locoPilot;
  List<Ref<SceneObject>> doorways;  // where the hero looks out at the end, one on each side
  Ref<VirtualCamera> engineAngle, aboveView, cabinAngle, pilotView, playerView;

  Ref<SceneObject> arrival;                  // stands at the next platform
  List<Ref<VirtualCamera>> cameraAutoSwitc;  // along the way in; the last one at the stop point
  Ref<SoundSource> intro;                    // the music of the arrival

  Ref<Phrase> phraseLocoPilotIntro, phraseThrottlePush, phraseReach70, phraseReached70;
  Ref<Phrase> reminder;  // for who has not pushed it after 20 s
  Ref<RevealFirstDay> revealFirstDay;

  // A pan across the platform to the station master. The game does not use it: its last camera waits for the hero.
  Ref<VirtualCamera> endAngle;
  Sequence ShowStationMasterArea();

  Sequence StartEvent() override;

  DESCRIBED(FirstDayEvent)

 private:
  void setOut();
  void placeCrossing();
  void boardCab();
  Sequence rideToCrossing();
  Sequence passCrossing();
  Sequence pushThrottle();
  Sequence gatherSpeed();
  static Sequence askForFullThrottle();  // with an arrow, until it is stopped
  Sequence arrive();

  Sequence watchThrottle();  // the only way to lose
  Sequence AutoSwtich();
  Sequence SoundStart();
  void PathFoundUi() { stage::showHud(false); }
  void LevelFailed(bool isSuccess);  // the trip has ended before the mission
  void hidePartsOfHud();

  bool isNear() const;  // so near the station that the train has to brake
  SequenceHandle run_;  // the train drives by itself
};
