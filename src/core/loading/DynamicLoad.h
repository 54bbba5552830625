// Handles every change of the main scene. A loading overlay covers the old scene, and stays until the new scene has set
// itself up and closes it.
#pragma once

#include "core/loading/DownloadLoadingItem.h"
#include "core/loading/GameLoadingDetails.h"
#include "core/loading/LoadingScreenAnimation.h"
#include "platform/interface/Canvas.h"
#include "platform/interface/Image.h"
#include "ui/widgets/Rotate.h"

struct PlayerNotice;

class DynamicLoad : public Component {
 public:
  static inline Ref<DynamicLoad> instance;

  Ref<SceneObject> container;  // the whole overlay: active while it shows
  // Backdrops: of story levels, of plain trips, of all else, of the start; and the loading card's parent.
  Ref<CanvasGroup> gameBG, normalBG, conversationBG, instantiationBG, mainLoadingParent;
  List<Asset<Texture>> loadingImage;  // each image gets a random one
  List<Ref<Image>> loadingUi;
  Ref<Rotate> loader;
  Ref<GameLoadingDetails> _gameLoadingDetails;
  Ref<DownloadLoadingItem> downloadLoadingItem;
  Ref<LoadingScreenAnimation> _loadingScreenAnimation;

  bool isFirstTime = false;  // true once the overlay has been closed
  bool isNewLoadingScreenNeeded = false;
  bool waitForLoadingScreenAnimationCallback = false;
  SequenceHandle dynamicLoad;  // the scene change in progress
  std::shared_ptr<SceneLoad> asyncOperation;
  int index = -1;  // the scene of the current or last change

  Event<> sceneReload;  // raised before the old scene is destroyed
  Event<> loadingScreen;

  // With the cloud transition, or with the plain overlay.
  void OpenScene(int scene, bool isNewLoadingScreenNeeded);
  // Prepares the overlay for a scene, and shows it.
  void Initialize(int scene);
  Sequence CloseLoadingScreen(bool isContainer);
  // Plays the clouds' closing half first, if the scene change used them.
  void CloseLoadingScreenManual(bool isContainer);
  // For a trip that can't go on: back to the menu, where the player reads why.
  void leaveTrip(const PlayerNotice& reason);

  void FadeInLoadingCircle();
  void FadeOutBGndLoadingCircle() { ResetAllSCreen(); }
  void FadeInBGndLoadingCircle();  // the game does not use it
  void ResetAllSCreen();

  DESCRIBED(DynamicLoad)

 protected:
  void onCreated() override;
  void onStart() override;
  void onFrame() override;

 private:
  Sequence switchTo(int scene);
  Sequence load(int scene);
  Sequence leaveOldScene();
  Sequence playClouds(int scene);
  Sequence downloadPackages(int scene);
  Sequence shutContainer();
  void returnToMenu();
  Ref<CanvasGroup> chooseBackdrop(int scene);
  void tintNormalBackdrop(Color color);
  void freeMemory();
  void LoadingScreenAnimationCompleted() { waitForLoadingScreenAnimationCallback = false; }
  void FadeOutTransitionCompletedListener(const LoadingScreenAnimationFinishedEventArgs& args);

  bool isOpening_ = false;   // the overlay goes in the next frame
  Ref<CanvasGroup> curtain;  // black, over all backdrops: a trip that changes route is only faded out and in
};
