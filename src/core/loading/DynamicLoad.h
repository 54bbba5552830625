// Every change of the main scene. A loading overlay covers the old scene and stays until the new one has finished
// setting itself up; that one closes it.
#pragma once

#include "core/loading/DownloadLoadingItem.h"
#include "core/loading/GameLoadingDetails.h"
#include "core/loading/LoadingScreenAnimation.h"
#include "platform/interface/Canvas.h"
#include "platform/interface/Image.h"
#include "ui/widgets/Rotate.h"

class DynamicLoad : public Component {
 public:
  static inline Ref<DynamicLoad> instance;

  Ref<SceneObject> container;  // the whole overlay: active while it shows
  // Backdrops: of story levels, of plain trips, of all else, of the start; and the loading card's parent.
  Ref<CanvasGroup> gameBG, normalBG, conversationBG, instantiationBG, mainLoadingParent;
  List<Asset<Texture>> loadingImage;  // one by chance for each of these
  List<Ref<Image>> loadingUi;
  Ref<Rotate> loader;
  Ref<GameLoadingDetails> _gameLoadingDetails;
  Ref<DownloadLoadingItem> downloadLoadingItem;
  Ref<LoadingScreenAnimation> _loadingScreenAnimation;

  bool isFirstTime = false;  // true once the overlay has been closed
  bool isNewLoadingScreenNeeded = false;
  bool waitForLoadingScreenAnimationCallback = false;
  SequenceHandle dynamicLoad;  // the switch that runs
  std::shared_ptr<SceneLoad> asyncOperation;
  int index = -1;  // the scene of the current or last switch

  Event<> sceneReload;  // the old scene is about to go
  Event<> loadingScreen;

  // With the clouds, or with the plain overlay.
  void OpenScene(int scene, bool isNewLoadingScreenNeeded);
  // Prepares the overlay for a scene, and shows it.
  void Initialize(int scene);
  Sequence CloseLoadingScreen(bool isContainer);
  // Lets the clouds part first when the switch used them.
  void CloseLoadingScreenManual(bool isContainer);

  void FadeInLoadingCircle();
  void FadeOutBGndLoadingCircle() { ResetAllSCreen(); }
  void FadeInBGndLoadingCircle();
  void ResetAllSCreen();

  DESCRIBED(DynamicLoad)

 protected:
  void onCreated() override;
  void onStart() override;

 private:
  Sequence switchTo(int scene);
  Sequence load(int scene);
  Sequence leaveOldScene();
  Sequence playClouds(int scene);
  Sequence downloadPackages(int scene);
  Sequence shutContainer();
  void soundMenuAgain();
  Ref<CanvasGroup> chooseBackdrop(int scene);
  void tintNormalBackdrop(Color color);
  void freeMemory();
  void LoadingScreenAnimationCompleted() { waitForLoadingScreenAnimationCallback = false; }
  void FadeOutTransitionCompletedListener(const LoadingScreenAnimationFinishedEventArgs& args);
};
