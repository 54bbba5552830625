// The cloud transition between menus, map and trips: clouds cover the screen before the next scene loads and part when
// it is ready, with a logo and a loading bar in between.
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/motion/Animator.h"

// Only declared here, because DynamicLoad.h includes this header.
class DynamicLoad;

// The direction of the trip. It selects the sequence in both halves, and the finished events pass
// it on.
ENUM(LoadingScreenTransition, MinimapToMainGame, MainGameToMinimap)

struct LoadingScreenAnimationFinishedEventArgs {
  // The scene that is current when the half ends, not when it started.
  int ActiveSceneIndex;
  ::LoadingScreenTransition LoadingScreenTransition;
};

class LoadingScreenAnimation : public Component {
 public:
  static constexpr const char* CLOUD_ANIMATION_INTEGER_NAME = "state";
  // Values for the animator's integer: CLOUD_FADE_IN closes the clouds, CLOUD_FADE_OUT parts them.
  static constexpr int CLOUD_IDLE = 0, CLOUD_FADE_IN = 1, CLOUD_FADE_OUT = 2;

  Ref<Animator> cloudsAnimator;
  // Taken from cloudsAnimator in onEnabled.
  Ref<SceneObject> cloudsParentGameobject;
  Ref<Image> zelvoran2LogoImage, fillImage;
  Ref<CanvasGroup> fillImageCanvasGroup, checkImage;
  Ref<DynamicLoad> dynamicLoad;
  Ref<Label> loadingText;
  float loadingTextTimer = 0;
  // Belongs to the half in progress. There is one slot, so a new half replaces a callback that
  // hasn't run yet.
  std::function<void()> doneCallback;

  // Static, so listeners hear a half whichever instance plays it. Raised after doneCallback has
  // run.
  static inline Event<const LoadingScreenAnimationFinishedEventArgs&> FadeInTransitionCompletedEvent,
      FadeOutTransitionCompletedEvent;

  void TurnOnLoadingScreenAnimation(std::function<void()> doneCallback, LoadingScreenTransition transition);
  void TurnOffLoadingScreenAnimation(std::function<void()> doneCallback, LoadingScreenTransition transition);
  void SetLoadingBarCanvasGroupStatus(bool status);

  // Each of these plays one half.
  void MapToGameFadeInTransition(std::function<void()> doneCallback);
  void GameToMapFadeInTransition(std::function<void()> doneCallback);
  void MapToGameFadeOutTransition(std::function<void()> doneCallback);
  void GameToMapFadeOutTransition(std::function<void()> doneCallback);

  DESCRIBED(LoadingScreenAnimation)

 protected:
  void onEnabled() override;
  void onFrame() override;
  // A half that is cut off here neither calls its callback nor raises its event.
  void onDisabled() override { stopSequences(); }

 private:
  Sequence openToGame();
  Sequence openToMap();
  Sequence closeToGame();
  Sequence closeToMap();
  // Returns once the animator reports the named state.
  Sequence moveClouds(int state, std::string_view until);
  Sequence fillFirstHalf();
  Sequence fillSecondHalf();
  void finish(const Event<const LoadingScreenAnimationFinishedEventArgs&>& event, LoadingScreenTransition transition);
};
