#include "freedrive/endscreens/EndScreenController.h"

#include "platform/interface/Tweens.h"

DESCRIPTION(EndScreenController, Component, _canvasGroup, typeOfEndScreen)
DESCRIPTION(EndScreenUiItem, Component, commonEndScreen)
DESCRIPTION(LeaderBoardEndScreenController, EndScreenController, helpCanvas, shareObj)
DESCRIPTION(CareerModeEndScreenController, EndScreenController)

void EndScreenController::CanvasGroupStatus(Ref<CanvasGroup> canvasGroup, float range) {
  fade(canvasGroup, range, 0.5f);
  canvasGroup->blocksTouches = range != 0;
}

void EndScreenUiItem::ShowEndScreen(TypeOfEndScreen typeOfEndScreen, bool isSucess) {
  for (const Ref<EndScreenController>& screen : commonEndScreen)
    if (screen->typeOfEndScreen == typeOfEndScreen) return screen->onOpen(isSucess);
}
