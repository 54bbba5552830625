// Fades the trip's picture to black and back, to hide a jump of the camera or the scene. Sits on the main camera.
#pragma once

#include <functional>

#include "platform/atmosphere/SnowCover.h"
#include "platform/platform.h"

class CameraEyeController : public Component {
 public:
  using Action = std::function<void()>;

  Ref<Image> objectFading;  // covers the screen; only its alpha changes
  Ref<SnowCover> snowCover;
  int fadeSpeed = 20;  // alpha per second

  bool iSFadeHappen = false;  // a fade is running
  bool isFadeBlock = false;   // the last fade ended black

  // Starts a fade from the present alpha, and stops the previous one that was started this way.
  void FadeIn_Out(bool fadeToBlack);
  // Black, fadin, `time` seconds, clear. Above 0.5 s the loading panel covers the wait.
  Sequence FadeIn_Out(float time, Action fadin);
  // One fade, then fadin.
  Sequence FadeIn_Out(bool fadeToBlack, Action fadin);
  // One fade; fadeIn is the alpha at which a fade to black ends. Does nothing while the trip's report is shown.
  Sequence FadeBlackOutSquare(bool fadeToBlack, float fadeIn);
  void clear();  // at once, for a caller that has stopped its fade half way

  // The game does not use these two.
  Sequence FadeIn_Out_Alpha(float time, Action fadin);  // black, clear, fadin
  Sequence WaitForLoadingScreen();

  DESCRIBED(CameraEyeController)

 protected:
  void onCreated() override;
  void onDestroyed() override;

 private:
  SequenceHandle cameraEyeController, loadingScreenWaitRoutine, loadingScreenRoutine;
};
