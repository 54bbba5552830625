// A viewer that shows a model from all sides, as the fingers ask. The game does not use it.
#pragma once

#include "platform/platform.h"

// One finger turns the object, two scale it. The first ten frames of a touch are ignored, so a tap turns nothing.
class RotateZoom : public Component {
 public:
  Ref<SceneObject> m_objecttorotate;
  int m_minScale = 1, m_maxScale = 2;

  DESCRIBED(RotateZoom)

 protected:
  void onFrame() override;
  void onLateFrame() override;

 private:
  void turn();
  void pinch();

  float initialFingersDistance = 0;  // pixels
  Vector3 initialScale;
  float m_firstpoint = 0, m_secondpoint = 0;  // the finger's x in the last frame and in this one
  int m_inc = 0;                              // frames that the single touch has lasted
};
