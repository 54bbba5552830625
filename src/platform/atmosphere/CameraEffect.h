// Changes the picture that a camera has drawn: put it beside the camera. Several work one after the other.
//
// The picture is drawn anew through a material with one of these shaders, whose numbers and colours go by name:
//   Custom/ImageEffects/GrayScale   _Transition: from colour (0) to grey (1)
//   picture/blur                    _Radius, as a share of the height
//   picture/pixelation              _Transition: from fine (0) to coarse (1)
//   picture/dissolve                _Transition: from the picture (0) to _Color (1), closing towards the middle
//   picture/grading                 _Vignette, _Warmth, _Contrast, _Saturation: each changes nothing at 0
#pragma once

#include "platform/drawing/Material.h"
#include "platform/scene/Component.h"

namespace platform {

class CameraEffect : public Component {
 public:
  Asset<Material> material;
  bool decoration = false;  // left out where the quality is low

  DESCRIBED(CameraEffect)

 protected:
  // For each picture, before it is changed: the time to set the material's numbers.
  virtual void onBeforeApply() {}

 private:
  friend class PostProcessor;
};

}  // namespace platform
