// The end of a level on the season's map: a banner flies in with the outcome and comes to rest above the ways on. A won
// level is recorded before anything moves. Who lost can try again.
#pragma once

#include "platform/platform.h"

class MapViewEndScreenMapViewController : public Component {
 public:
  Ref<Label> status_center, statusFinal_center;  // the outcome, on the flying banner and at its place of rest
  Ref<Label> level, reason;                      // the level's title; why the trip failed
  List<Ref<Image>> statusBar;                    // take the outcome's colour
  Ref<CanvasGroup> statusCanvas, subStatusCanvas, thisParentCanvas, retryCanvas, continueCanvas;
  Ref<Button> retryBtn, continueBtn;
  Ref<SceneObject> adsTag;  // stays hidden: trying again is free
  Ref<SceneObject> statusStartPos, statusEndPos, subStatusEndPos, continueStartPos, continueEndPos;
  float successAnimationSpeed = 1;
  bool isRetry = false;  // the next try is being loaded

  void Init();  // closes and resets it
  void ShowScreen(bool isSucess) { start(ShowScreenRoutine(isSucess)); }
  Sequence ShowScreenRoutine(bool isSucess);
  void ContineBtn();  // saves the trip and leaves it
  void ContinueStory(bool /*isSucess*/) { ContineBtn(); }
  void Retry();

  DESCRIBED(MapViewEndScreenMapViewController)

 protected:
  void onFrame() override;  // the back key continues

 private:
  void describeOutcome(bool isSuccess);
  static void recordLevel();
  Sequence fly(Ref<SceneObject> target);
};
