// The shunting game's HUD: a spring-back lever, the count-down, a button that finds the engine, and the marker of the
// stop points. It also turns taps in the yard into taps on units.
#pragma once

#include "minigames/shunting/ShuntingVocabulary.h"

namespace shunting {

class WorldPointUIAnchor;

class RailYardShuntingUI : public Component {
 public:
  inline static Event<float> OnLeverMoved;  // 0: full backward, 0.5: neutral, 1: full forward
  inline static Event<> OnFocusShuntingTrain;
  inline static Event<Ref<IRailYardShuntingID>> OnClickedCompartment;  // an engine or a coach

  static constexpr int unitLayer = 11;  // of the units' tap colliders; a collider's parent carries the unit

  Ref<SceneObject> container;                      // the lever is read only while this is shown
  Ref<SceneObject> throttleMeter;                  // the lever's scale
  Ref<SceneObject> accelerator, accCollider;       // its handle, and the widget by which a finger takes it
  float accLeverFactor = 500;                      // percent of the travel for a drag as long as the screen is wide
  Vector3 accelatorVect{0, 1, 0};                  // the handle's axis of travel
  float accLeverStartPos = 0, accLeverEndPos = 0;  // along that axis, at full backward and full forward
  Ref<Camera> _camera;                             // of the yard
  Ref<Button> _focsuShuntingTrainButton;
  Ref<Label> _timerText;
  Ref<SceneObject> _timerTextConatiner;
  Ref<CanvasGroup> _cinematicPanelCanvasGroup;  // shown while the HUD is off
  Ref<WorldPointUIAnchor> _stopPointMarkerAnchor;
  Ref<SceneObject> _winPanel, _lostPanel, _mismatchMessagePanel;

  // Switches the HUD on or off. Off also takes the lever from the finger, and returns it to neutral.
  void SetStatus(bool active, float animationTime);
  void SetTimerAndFocusButtonStatus(bool active);  // only the timer

  float Time() const { return _time; }  // seconds left
  void SetTime(float time);
  bool InputFlag() const { return _inputFlag; }  // the lever is held
  Ref<WorldPointUIAnchor> StopPointMarkerAnchor() const { return _stopPointMarkerAnchor; }
  void ShaftMovement();  // puts the handle where the lever's value says

  // Short banners. The game does not use them: its end panel tells the outcome.
  void OnGameWon();
  void OnGameLost();
  void ShowMismatchMessage(float animationTime);

  DESCRIBED(RailYardShuntingUI)

 protected:
  void onEnabled() override;
  void onStart() override;
  void onFrame() override;
  void onDisabled() override;

 private:
  static constexpr float neutral = 50, fullTravel = 100;

  void readLever();
  void releaseLever();
  void SetLeverToMiddle();
  void readUnitTap(Vector2 place) const;
  void showOverlay(bool shown);
  Sequence flash(Ref<SceneObject> panel);

  float accCounter = neutral;     // the lever, from 0 to 100
  float oldAccCounter = neutral;  // where a drag starts from
  float preaccValue = neutral;    // as last reported
  Vector2 initPos;                // of the finger when it took the lever
  int leverFinger_ = 0;
  bool _inputFlag = false;
  float _time = 0;
  Color _timerTextStartColor;
  bool isOverlayShown_ = false;
  SequenceHandle scaling_, fading_;
};

}  // namespace shunting
