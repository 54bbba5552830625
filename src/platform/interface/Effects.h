// Changes to how the image or label on the same object is drawn. Each can be switched on and off like any component.
#pragma once

#include "platform/interface/Graphic.h"

namespace platform {

class GraphicEffect : public Component {
 public:
  virtual void apply(PictureEffects& effects) const = 0;
  DESCRIBED(GraphicEffect)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

ENUM(EffectMode, none, greyScale, color, pixelation)

class ImageEffect : public GraphicEffect {
 public:
  EffectMode mode = EffectMode::greyScale;
  Share factor = 1;
  Color color;  // for that mode: the image turns into it

  DESCRIBED(ImageEffect)
  void apply(PictureEffects& effects) const override;
};

// The image goes away in small pieces, with a bright edge.
class Dissolve : public GraphicEffect {
 public:
  Share factor = 0;  // 1: it is gone
  Color color{1, 0.8f, 0.4f, 1};

  DESCRIBED(Dissolve)
  void apply(PictureEffects& effects) const override;
};

// A gleam that runs across the image.
class Shine : public GraphicEffect {
 public:
  float duration = 0.7f;  // in seconds
  float pause = 2;        // between two, when it loops
  bool loop = false;

  void play();
  void stop();  // the gleam vanishes at once

  DESCRIBED(Shine)
  void apply(PictureEffects& effects) const override;

 protected:
  void onFrame() override;

 private:
  float time_ = -1;  // since the gleam began; below 0: there is none
};

}  // namespace platform
