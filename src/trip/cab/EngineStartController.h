// The engine's key. Every trip begins with the engine off; the player's tap, or a mission, runs the start sequence.
#pragma once

#include "platform/platform.h"

class TweenScale;

class EngineStartController : public Component {
 public:
  Ref<Button> engineStartButton;
  Ref<TweenScale> _anim;  // wiggles the button every 8 s
  Ref<SceneObject> key;
  Ref<SceneObject> lightCover;  // hides the key's light until it has turned
  Asset<SoundClip> enginePressureRelease;

  bool isEngineOn = false;  // the start sequence is running
  using EngineStartDelegate = Event<>;
  EngineStartDelegate engineStart;  // at its end

  Sequence Initialize();
  // Turns the key, then starts the marker lamps, the engine, the clock and the doors.
  Sequence EngineStartButton();

  void InitializeButton(bool state, float delay);  // turns the key, or puts it back
  Sequence SpecialCase();
  Sequence HissingSoundForEngine();  // air escapes now and then until the engine runs
  bool HissingSoundCondition() const;
  bool IsJuction() const;  // a season, or a change of route: the start skips the station views
  // True if there is a StationStop angle; otherwise selects the last Platform angle.
  bool IsCameraAngle();
  void DoorStatus();  // a train without passenger doors has no door task, nor has a story level that leaves them out

  void PathFoundEvent();
  void PauseEventFired(bool ispaused);
  void RenderCamEventFired(bool renderCam);
  void SceneReLoad();

  DESCRIBED(EngineStartController)

 protected:
  void onStart() override;

 private:
  void showButton(bool shown);
  void showKeyLight() { lightCover->setActive(false); }
  void switchOn();
  void continueOnNewRoute();

  bool isPreviousStatus = false;  // a pause has hidden the button
};
