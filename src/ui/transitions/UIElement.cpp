/*
 * Looks up the parts that transitions move and fade; a repeated call finds the canvas group that
 * the first one added.
 */
#include "ui/transitions/UIElement.h"

DESCRIPTION(UIElement, Component, animation, origin, delay, outDistance, movementDuration, alphaDuration, start, end,
            disappearMode, canvasGroup, rectTransform)

void UIElement::Initialize() {
  go = &object();
  rectTransform = go->find<Rectangle>();
  canvasGroup = go->find<CanvasGroup>();
  if (!canvasGroup) canvasGroup = go->add<CanvasGroup>();
}
