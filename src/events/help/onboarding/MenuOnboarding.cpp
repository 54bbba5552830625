/*
 * Shows queued steps on one shared card over a backdrop that takes the touches. CallStepQueue
 * presents the front step, waits until someone sets its isShown, then removes it; the backdrop and
 * card close once the queue is empty. Each call handles one step, so a queue of three needs three
 * calls. The step's widget decides where the card stands and which glow pulses.
 */
#include "events/help/onboarding/MenuOnboarding.h"

#include "core/utilities/Panels.h"
#include "platform/interface/Tweens.h"
#include "platform/text/Unicode.h"
#include "ui/ScreenTools.h"

using screens::translated;

DESCRIPTION(OnboardingCard, Component, character, bubble, target, responseText, messageText, continueBtn, closeBtn)
DESCRIPTION(MenuStepData, Component, interactionType, interactionItem, messageText, buttonText, isShown)
DESCRIPTION(OnboardingSteps, Component, menuOnboardSteps)
DESCRIPTION(MenuOnboarding, Component, onboardStepQueue, background, glowBackgrounds, mainBG, glowParent,
            onboardingCard, allElements)

namespace {

struct Place {
  Vector2 position;
  AlignX alignment;
  originDirection glow;
};

// `height` is the canvas's reference height.
Place placeBeside(const Ref<UIElement>& item, float height) {
  // With a reference height of 1080, near is 180 and far is 360: a card below stands at y -360,
  // one above at y 180. The sideways places are measured from the height too.
  const float near = height / 2 - height / 3, far = height / 2 - height / 6;
  if (!item || item->origin == originDirection::down) return {{0, -far}, AlignX::centre, originDirection::down};
  if (item->origin == originDirection::up) return {{0, near}, AlignX::centre, originDirection::up};
  if (item->origin == originDirection::left) return {{-far, 0}, AlignX::left, originDirection::left};
  return {{near, 0}, AlignX::right, originDirection::right};
}

}  // namespace

void MenuOnboarding::onCreated() {
  panels::showAtOnce(mainBG, false);
  onboardingCard->object().setActive(false);
}

void MenuOnboarding::AddStepsToQueue(Ref<OnboardingSteps> stepContainer) {
  onboardStepQueue.addAll(stepContainer->menuOnboardSteps);
}

void MenuOnboarding::AddStepsToQueue(Ref<MenuStepData> step) { onboardStepQueue.add(step); }

Sequence MenuOnboarding::CallStepQueue() {
  if (onboardStepQueue.empty()) co_return;
  const Ref<MenuStepData> step = onboardStepQueue.front();
  StepCall(step);
  // The step stays at the front while it is shown, so a second call made meanwhile would present
  // the same step again.
  co_await until([step] { return step->isShown; });
  // If steps remain, card and backdrop stay up for the next call.
  onboardStepQueue.erase(onboardStepQueue.begin());
  if (onboardStepQueue.empty()) close();
}

void MenuOnboarding::StepCall(Ref<MenuStepData> step) {
  onboardingCard->object().setActive(true);
  DetermineDirection(step->interactionItem);
  onboardingCard->messageText->text = translated(step->messageText);
  const EditableButton& next = *onboardingCard->continueBtn;
  // A step without a button text has to be answered in another way, for instance by the close
  // button.
  next.object().setActive(!step->buttonText.empty());
  next.buttonText->bold = true;
  next.buttonText->text = upperCase(translated(step->buttonText));
}

void MenuOnboarding::DetermineDirection(Ref<UIElement> interactionItem) {
  const Place place = placeBeside(interactionItem, object().find<Canvas>()->referenceSize.y);
  onboardingCard->rectTransform->setAnchoredPosition(place.position);
  onboardingCard->messageText->alignX = place.alignment;
  showGlow(place.glow);
}

void MenuOnboarding::showGlow(originDirection side) {
  fade(mainBG, 0.9f, 0.2f);
  mainBG->interactable = mainBG->blocksTouches = true;
  // The side is used as an index, so glowBackgrounds must be in the order of originDirection.
  for (int i = 0; i < glowBackgrounds.count(); ++i) glowBackgrounds[i]->object().setActive(i == static_cast<int>(side));
  glowParent->alpha = 0;
  // A pulse left from the previous step would fade the same group against the new one.
  pulsing_.stop();
  pulsing_ = start(pulse());
}

// Runs until it is stopped, in cycles of 3.5 s; each pause is as long as the fade before it.
Sequence MenuOnboarding::pulse() {
  while (true) {
    fade(glowParent, 1, 2);
    co_await seconds(2);
    fade(glowParent, 0, 1.5f);
    co_await seconds(1.5f);
  }
}

void MenuOnboarding::close() {
  // Stopped before the fade out, or its next round would light the glow again.
  pulsing_.stop();
  fade(glowParent, 0, 0.2f);
  panels::showAtOnce(mainBG, false);  // the trip that starts now would end a fade halfway
  onboardingCard->object().setActive(false);
}
