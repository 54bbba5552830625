// Moves the widgets of a screen in and out, each after its own delay.
#pragma once

#include "ui/transitions/UIElement.h"

class TweenBase : public Component {
 public:
  static constexpr float ownDelay = -1;
  static inline float maxDelay = 0;  // the longest delay of the latest group, of any driver

  void groupTransition(const List<Ref<UIElement>>& elements, transitionType transition);
  // Without a delay. The game does not use it.
  void itemTransition(Ref<SceneObject> elementGO, transitionType transition);
  // True while other code tweens an element's object. Transitions do not count: they tween its rectangle and group.
  static bool isTweening(const List<Ref<UIElement>>& temp);

  void MoveUIItem(Ref<UIElement> element, transitionType transition, float inputDelay);
  static void invertDelay(const List<Ref<UIElement>>& elements);
  static Vector2 getAdjustedPosition(Ref<Rectangle> item, originDirection origin, float outDistance);
  static void SetAlpha(Ref<UIElement> element, float target, float duration);
  static void SetMovement(Ref<UIElement> element, Vector2 finalPosition, Ease leanTween, float duration);

  DESCRIBED(TweenBase)

 private:
  void moveIn(Ref<UIElement> element, float delay);
  void moveOut(Ref<UIElement> element, float delay);
  Sequence DisappearRoutine(Ref<UIElement> tempElement);
};
