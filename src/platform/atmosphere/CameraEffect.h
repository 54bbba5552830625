// A post-processing effect for the camera on the same object. Several are applied in order.
//
// The material has one of these shaders, with its properties:
//   Custom/ImageEffects/GrayScale   _Transition: from colour (0) to grey (1)
//   picture/blur                    _Radius, as a fraction of the height
//   picture/pixelation              _Transition: from fine (0) to coarse (1)
//   picture/dissolve                _Transition: from the image (0) to _Color (1), closing towards the middle
//   picture/grading                 _Vignette, _Warmth, _Contrast, _Saturation: each changes nothing at 0
#pragma once

#include "platform/drawing/Material.h"
#include "platform/scene/Component.h"

namespace platform {

namespace drawing {
class PostProcessor;
}

class CameraEffect : public Component {
 public:
  Asset<Material> material;
  bool decoration = false;  // skipped at low quality levels

  DESCRIBED(CameraEffect)

 protected:
  // Called before each use, to set the material's properties.
  virtual void onBeforeApply() {}

 private:
  friend class drawing::PostProcessor;
};

}  // namespace platform
