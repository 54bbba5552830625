// The two panels of the shunting scene: the pause, and the end of a game. No result is saved or paid.
#pragma once

#include "platform/platform.h"

namespace shunting {

class PauseMenuCommonController : public Component {
 public:
  Ref<Button> pauseButton, exitButton, cancelButton;
  Ref<CanvasGroup> pauseCanvasGroup;  // of the pause button
  Ref<CanvasGroup> exitMenuObj;       // the panel

  void PauseButtonFun();  // also the back key, until the game is over
  void CancelButtonFun();
  void ExitButtonFun();

  DESCRIBED(PauseMenuCommonController)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence freezeAfterFade();

  SequenceHandle freeze_;
};

class EndScreenControllerCommonly : public Component {
 public:
  Ref<CanvasGroup> mainParentCanvasGroup, sucessCanvasGroup, failureCanvasGroup;
  Ref<Label> gameStatusMessage;  // why the game was lost
  Ref<Button> nextButton, failednextButton, retryButton;
  Ref<Button> nextYardButton;  // after a win, also of the lesson

  void OnGameWon();
  void OnGameLost(int gameStatus);
  void CloseLoadingScreen();  // opens the menu

  DESCRIBED(EndScreenControllerCommonly)

 protected:
  void onStart() override;
  void onDestroyed() override;
};

}  // namespace shunting
