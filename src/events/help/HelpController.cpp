#include "events/help/HelpController.h"

#include "core/texts/Amounts.h"
#include "events/Staging.h"
#include "events/help/HelpControllerForMessageType.h"
#include "platform/interface/Tweens.h"
#include "platform/motion/Animator.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/CabNotification.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/messages/MessageCard.h"
#include "ui/ScreenTools.h"

DESCRIPTION(HelpConversationDisplay, Component, messageCard, _canvasGroup)
DESCRIPTION(HelpController, Component, _canvas, handTemplate, leverParent, leverParentDown, _leverUpAnimator,
            _leverDownAnimator, helpConversationDisplay, helpControllerForMessageType, isAnimationPlayed)
DESCRIPTION(PointingOnTarget, Component, pointingGameObject, speedOfPointingMovement, offsetFromTarget,
            pointingAnimationRange)

using screens::translated;

namespace {

constexpr Vector2 fingertip{0, 16.6f};  // from the middle of what the hand points at

Sequence showLeverHint(Ref<SceneObject> hint, Ref<Animator> animator, bool isAccelerator, float speed, bool isDelay) {
  if (isDelay) co_await seconds(0.5f);
  hint->setActive(true);
  animator->set(HelpController::ANIMATION_SPEED, speed);
  hint->setPosition((isAccelerator ? stage::levers().accelerator : stage::levers().brake)->position());
}

}  // namespace

Sequence typeWords(Ref<Label> label, std::string text, float wordDelay, const bool* hurry) {
  std::size_t end = 0;
  for (bool isLast = false; !isLast; ++end) {
    end = text.find(' ', end);
    isLast = end == std::string::npos;
    label->text = text.substr(0, end);
    if (*hurry)
      co_await nextFrame;
    else
      co_await seconds(wordDelay);
  }
}

// Hand and levers -----------------------------------------------------------------------------------------------------

void HelpController::onStart() { stage::pauseMenu().pauseEvent.add(this, &HelpController::PauseEventFired); }

void HelpController::StartClickAnimation(Ref<SceneObject> clickableObject) {
  if (!helpIcon) helpIcon = handTemplate->copy(object())->find<Image>();
  SceneObject& hand = helpIcon->object();
  hand.setParent(clickableObject, Keep::local);
  hand.find<Rectangle>()->setAnchoredPosition(fingertip);
  hand.setScale(1);
  hand.setActive(true);
  if (CabController::autohide) CabController::autohide->showFor(hand);
}

void HelpController::StopClickAnimation() {
  if (!helpIcon) return;
  helpIcon->object().setActive(false);
  helpIcon->object().setParent(object(), Keep::local);
}

bool HelpController::isPointingAt(const Ref<SceneObject>& object) const {
  return helpIcon && helpIcon->object().isActive() && helpIcon->object().parent() == object;
}

void HelpController::LeverAnimationStart(bool isAccelerator, float animationSpeed, bool isDelay) {
  raising_ = start(showLeverHint(leverParent, _leverUpAnimator, isAccelerator, animationSpeed, isDelay));
}

void HelpController::LeverAnimationDown(bool isAccelerator, float animationSpeed, bool isDelay) {
  lowering_ = start(showLeverHint(leverParentDown, _leverDownAnimator, isAccelerator, animationSpeed, isDelay));
}

void HelpController::SetLeverUpAnimationSpeed(float animationSpeed) {
  _leverUpAnimator->set(ANIMATION_SPEED, animationSpeed);
}

void HelpController::SetLeverDownAnimationSpeed(float animationSpeed) {
  _leverDownAnimator->set(ANIMATION_SPEED, animationSpeed);
}

void HelpController::StopLeverAnimation() {
  raising_.stop();
  lowering_.stop();
  leverParent->setActive(false);
  leverParentDown->setActive(false);
}

// The warning ---------------------------------------------------------------------------------------------------------

void HelpConversationDisplay::ShowWarningMessage(float _timerValue, float speedRange, const std::string& header,
                                                 const std::string& body) {
  if (_helpRoutine) return;
  ShowUnlockMessage(header, body);
  fade(_canvasGroup, 1, 0.1f);
  _helpRoutine = start(countDown(_timerValue, speedRange));
}

void HelpConversationDisplay::ShowUnlockMessage(const std::string& /*header*/, const std::string& body) {
  messageCard->header->text = translated("WARNING");
  messageCard->messageText->text = translated(body);
  messageCard->scoreText->text = "";
  fitCard();
  start(messageCard->displaySpecialMessageForMenu(true));
}

// A phrase that takes a second line makes the card higher.
void HelpConversationDisplay::fitCard() const {
  constexpr float forOneLine = 100, air = 12;
  Rectangle& card = *messageCard->object().find<Rectangle>();
  card.setHeight(forOneLine);
  const Label& phrase = *messageCard->messageText;
  const Vector2 room = phrase.object().find<Rectangle>()->size();
  const float missing = layOut(phrase.text, phrase, room, 0).size.y - room.y;
  if (missing > air) card.setHeight(forOneLine + missing);
}

Sequence HelpConversationDisplay::countDown(float count, float speedRange) {
  while (count > 0 && stage::shownSpeed() > speedRange) {
    co_await seconds(1);
    messageCard->scoreText->text = amounts::seconds(static_cast<int>(--count));
  }
  if (count > 0) messageCard->isActive = false;
  closeCard();
}

void HelpConversationDisplay::StopCoureRoutine() {
  if (_helpRoutine) closeCard();
}

void HelpConversationDisplay::closeCard() {
  stopSequences();
  _helpRoutine = nullptr;
  start(messageCard->closeSpecialMessage(false, true));
  fade(_canvasGroup, 0, 0.1f);
}

// The pointer ---------------------------------------------------------------------------------------------------------

void PointingOnTarget::InitPointingOnTarget(Ref<SceneObject> newTarget, Vector3 direction, float speed, float offset,
                                            float rangeOfAnimation) {
  target = newTarget;
  pointingDirection = direction;
  speedOfPointingMovement = speed;
  offsetFromTarget = offset;
  pointingAnimationRange = rangeOfAnimation;
  runningPointingAnimation = true;
  pointingGameObject->setActive(true);
  pointingOnTargetCoroutine.stop();
  pointingOnTargetCoroutine = start(point());
}

Sequence PointingOnTarget::point() {
  for (; runningPointingAnimation && target; co_await nextFrame) {
    const float stroke =
        pointingAnimationRange * (1 + std::cos(static_cast<float>(gameTime()) * speedOfPointingMovement));
    pointingGameObject->setPosition(target->position() + pointingDirection * (offsetFromTarget + stroke));
    pointingGameObject->lookAt(target->position());
  }
}

void PointingOnTarget::StopPointingOnTarget() {
  runningPointingAnimation = false;
  pointingOnTargetCoroutine.stop();
  pointingGameObject->setPosition({});
  pointingGameObject->setActive(false);
}
