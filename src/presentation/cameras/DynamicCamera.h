// The cinematic camera, which films the train by itself.
#pragma once

#include "platform/platform.h"

// stand-in: track-side and on-train shots; until then the dropdown hides its entry and the current view stays
class DynamicCamera : public Component {
 public:
  void Initialized() {}
  void ChangeDynamicCamera() {}
  void StopAllDynamicCamera(bool /*isAutoHiden*/, bool /*isCutSceneCamera*/) {}
  void StopDynamicCamera(bool /*isCutSceneCamera*/) {}

  DESCRIBED(DynamicCamera)
};

// stand-in: goes when the cinematic camera comes. On the dropdown's row template, it hides the row of entry 0.
class HiddenDynamicCameraRow : public Component {
 public:
  DESCRIBED(HiddenDynamicCameraRow)

 protected:
  void onCreated() override {
    if (object().siblingIndex() == 1) object().setActive(false);
  }
};
