#include "ui/overlay/CommonPop.h"

#include "core/utilities/CommonFunctions.h"
#include "platform/interface/Tweens.h"

DESCRIPTION(CommonPop, ScreenType, gemValue, rupees, nextB, backB, topBar, backParent, commonPopCanvas, menuLoader,
            topBarCanvasGroup, menuLoaderSpinner)

void CommonPop::Init() {
  commonPopController = this;
  CommonFunctions::SetCanvasGroupStatus(menuLoader, false);
  menuLoaderSpinner->setEnabled(false);
}

void CommonPop::onStart() { fade(topBarCanvasGroup, 1, 0.25f); }

void CommonPop::SetLoadStatus(bool state) {
  menuLoaderSpinner->setEnabled(state);
  fade(menuLoader, state ? 1 : 0, 0.01f);
}
