/*
 * Finds a canvas when first needed and keeps it; a screen 1920 wide over a reference of 960 gives
 * 2.
 */
#include "ui/transitions/unused/UIAnchoring.h"

#include "platform/interface/Input.h"

DESCRIPTION(UIAnchoring, Component, canvasScaler)

float UIAnchoring::ScreenCanvasRatio() {
  if (!canvasScaler) canvasScaler = findInScenes<Canvas>();
  return canvasScaler ? static_cast<float>(screenWidth()) / canvasScaler->referenceSize.x : 1;
}
