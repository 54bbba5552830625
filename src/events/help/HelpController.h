// The hints of a trip: a tapping hand, arrows over the levers, a warning with a count-down, and the guide's cards.
// Tutorials, missions and conversations decide when one is due.
#pragma once

#include "platform/platform.h"

namespace platform {
class Animator;
}
class HelpControllerForMessageType;
class MessageCard;

// Types a text into a label, a word every `wordDelay` seconds, or every frame while `*hurry` is set.
Sequence typeWords(Ref<Label> label, std::string text, float wordDelay, const bool* hurry);

// A warning that counts down until the train is slow enough.
class HelpConversationDisplay : public Component {
 public:
  Ref<MessageCard> messageCard;
  Ref<CanvasGroup> _canvasGroup;
  SequenceHandle _helpRoutine;  // set while a warning shows

  // speedRange is in the unit that the HUD shows. Ignored while another warning shows.
  void ShowWarningMessage(float _timerValue, float speedRange, const std::string& header, const std::string& body);
  void ShowUnlockMessage(const std::string& header, const std::string& body);  // the header always reads "WARNING"
  void StopCoureRoutine();

  DESCRIBED(HelpConversationDisplay)

 private:
  void fitCard() const;
  Sequence countDown(float count, float speedRange);
  void closeCard();
};

class HelpController : public Component {
 public:
  static inline const std::string ANIMATION_SPEED = "speed";

  Ref<Canvas> _canvas;
  Ref<SceneObject> handTemplate;
  Ref<SceneObject> leverParent, leverParentDown;
  Ref<Animator> _leverUpAnimator, _leverDownAnimator;
  Ref<HelpConversationDisplay> helpConversationDisplay;
  Ref<HelpControllerForMessageType> helpControllerForMessageType;
  bool isAnimationPlayed = false;

  Ref<Image> helpIcon;  // the one hand; made anew if it was destroyed with the button that it pointed at

  void StartClickAnimation(Ref<SceneObject> clickableObject);
  void StopClickAnimation();
  bool isPointingAt(const Ref<SceneObject>& object) const;
  // isAccelerator: over the throttle, otherwise over the brake. isDelay: after 0.5 s.
  void LeverAnimationStart(bool isAccelerator, float animationSpeed, bool isDelay);
  void LeverAnimationDown(bool isAccelerator, float animationSpeed, bool isDelay);
  // The game does not use these two.
  void SetLeverUpAnimationSpeed(float animationSpeed);
  void SetLeverDownAnimationSpeed(float animationSpeed);
  void StopLeverAnimation();

  void PauseEventFired(bool isPaused) { _canvas->setEnabled(!isPaused); }

  DESCRIBED(HelpController)

 protected:
  void onStart() override;

 private:
  SequenceHandle raising_, lowering_;  // run until their hint shows
};

// A pointer in the world that bobs towards its target.
class PointingOnTarget : public Component {
 public:
  Ref<SceneObject> pointingGameObject;
  float speedOfPointingMovement = 1;  // radians per second
  float offsetFromTarget = 6;         // at the near end of the stroke, in lengths of the direction
  float pointingAnimationRange = 10;  // half the stroke
  Ref<SceneObject> target;
  Vector3 pointingDirection;  // from the target to the pointer
  bool runningPointingAnimation = false;

  void InitPointingOnTarget(Ref<SceneObject> newTarget, Vector3 direction, float speed, float offset,
                            float rangeOfAnimation);
  void StopPointingOnTarget();

  DESCRIBED(PointingOnTarget)

 private:
  Sequence point();

  SequenceHandle pointingOnTargetCoroutine;
};
