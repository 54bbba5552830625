/*
 * Slides widgets between their resting place and a point to one side, and fades those whose
 * animation asks for it. groupTransition works out the delays of the whole group, then hands each
 * widget to MoveUIItem, which records the resting place and chooses the move-in, the move-out or
 * plain hiding. The moves wait out their delay in a step tied to the widget, so the next
 * transition can cancel it.
 */
#include "ui/transitions/TweenBase.h"

#include "platform/interface/Tweens.h"

DESCRIPTION(TweenBase, Component)

void TweenBase::groupTransition(const List<Ref<UIElement>>& elements, transitionType transition) {
  // Has to run before the loop, since a move-out reads invertedDelay. It runs for every kind of
  // transition, so maxDelay is renewed by each group.
  invertDelay(elements);
  for (const Ref<UIElement>& element : elements) {
    if (!element) continue;
    // The transition may come before the widget's own onStart, so its parts are looked up here as
    // well.
    element->Initialize();
    if (element->rectTransform) MoveUIItem(element, transition, ownDelay);
  }
}

void TweenBase::itemTransition(Ref<SceneObject> elementGO, transitionType transition) {
  Ref<UIElement> element = elementGO->find<UIElement>();
  element->Initialize();
  MoveUIItem(element, transition, 0);
}

bool TweenBase::isTweening(const List<Ref<UIElement>>& temp) {
  return std::ranges::any_of(temp, [](const Ref<UIElement>& element) {
    return element && platform::isTweening(Ref<SceneObject>(&element->object()));
  });
}

void TweenBase::MoveUIItem(Ref<UIElement> element, transitionType transition, float inputDelay) {
  // Recorded only once: at a later call the widget may be away or halfway, and that spot would be
  // taken for its resting place.
  if (!element->isOriginalPosRecorded) element->originalPosition = element->rectTransform->anchoredPosition();
  element->isOriginalPosRecorded = true;
  if (transition == transitionType::moveIn)
    moveIn(element, inputDelay == ownDelay ? element->delay : inputDelay);
  else if (transition == transitionType::moveOut)
    moveOut(element, inputDelay == ownDelay ? element->invertedDelay : inputDelay);
  else
    SetAlpha(element, 0, 0);
}

// The delayed steps belong to the element, so that a new transition cancels those of the one before: a move-out that
// is still waiting would otherwise hide a screen that was opened again at once.
void TweenBase::moveIn(Ref<UIElement> element, float delay) {
  stopTweens(Ref<Component>(element));
  // A duration of 0 puts the widget at its starting point at once; the visible slide comes after
  // the delay.
  SetMovement(element, getAdjustedPosition(element->rectTransform, element->origin, element->outDistance),
              element->start, 0);
  SetAlpha(element, 0, 0);
  after(delay, element.get(), [element] {
    SetMovement(element, element->originalPosition, element->start, element->movementDuration);
    SetAlpha(element, 1, element->alphaDuration);
  });
  if (element->disappearMode) start(DisappearRoutine(element));
}

void TweenBase::moveOut(Ref<UIElement> element, float delay) {
  stopTweens(Ref<Component>(element));
  Vector2 away = getAdjustedPosition(element->rectTransform, element->origin, element->outDistance);
  SetAlpha(element, 1, 0);
  after(delay, element.get(), [element, away] {
    // The fade takes half the movement time and the slide half the fade time: with the default
    // settings 0.15 s and 0.1 s.
    SetAlpha(element, 0, element->movementDuration * 0.5f);
    SetMovement(element, away, element->end, element->alphaDuration * 0.5f);
  });
}

Sequence TweenBase::DisappearRoutine(Ref<UIElement> tempElement) {
  // With the default settings the fade begins after 0.3 s, when the slide is over, and lasts 1 s.
  co_await seconds(tempElement->delay + tempElement->movementDuration);
  // The widget may have gone during the wait, so it is checked again before use.
  if (tempElement) SetAlpha(tempElement, 0, 1);
}

void TweenBase::invertDelay(const List<Ref<UIElement>>& elements) {
  maxDelay = 0;
  for (const Ref<UIElement>& element : elements)
    if (element) maxDelay = std::max(maxDelay, element->delay);
  // Needs a second pass, because the longest delay is known only after the first. Delays of 0, 0.1
  // and 0.3 s become 0.3, 0.2 and 0 s.
  for (const Ref<UIElement>& element : elements)
    if (element) element->invertedDelay = maxDelay - element->delay;
}

Vector2 TweenBase::getAdjustedPosition(Ref<Rectangle> item, originDirection origin, float outDistance) {
  // The order has to match the enum. From (50, 0), `left` with a distance of 10 leads to (40, 0).
  constexpr Vector2 sides[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}};  // by originDirection
  return item->anchoredPosition() + sides[static_cast<int>(origin)] * outDistance;
}

void TweenBase::SetAlpha(Ref<UIElement> element, float target, float duration) {
  // Other animations keep their opacity, so the `initialize` transition does not hide those
  // widgets.
  if (element->animation == AnimationType::transparentMove) fade(element->canvasGroup, target, duration);
}

void TweenBase::SetMovement(Ref<UIElement> element, Vector2 finalPosition, Ease leanTween, float duration) {
  slideTo(element->rectTransform, finalPosition, duration, {.ease = leanTween});
}
