/*
 * Initialized puts the canvas into its opening state: no timer text, both buttons hidden, and then
 * its elements move in.
 */
#include "core/loading/CommonCanvasFunctions.h"

DESCRIPTION(CommonCanvasFunctions, Component, timerForContinue, continueToNextRoute, skipLoadingBtn, allElements,
            tweenBase)

void CommonCanvasFunctions::Initialized() {
  timerForContinue->text = "";
  continueToNextRoute->object().setActive(false);
  skipLoadingBtn->object().setActive(false);
  tweenBase->groupTransition(allElements, transitionType::moveIn);
}
