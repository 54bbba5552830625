// The panel that covers a trip when it is left. Once active it fades in, then opens the transition scene.
#pragma once

#include "platform/platform.h"

class ExitMenuController : public Component {
 public:
  Ref<SceneObject> fadeObj;      // has the backdrop's Image
  Ref<SceneObject> continueTxt;  // has the Label that fades in after the backdrop
  float factor = 0.01f;          // alpha per frame at 30 frames a second
  Ref<Label> title, descriptiongameEnd;

  DESCRIBED(ExitMenuController)

 protected:
  void onEnabled() override { start(leave()); }

 private:
  Sequence leave();
  Sequence fadeIn(float* alpha, float target);
};
