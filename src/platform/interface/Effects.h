// Shader effects for the image or label on the same object.
#pragma once

#include "platform/interface/Graphic.h"

namespace platform {

class GraphicEffect : public Component {
 public:
  virtual void apply(EffectParameters& effects) const = 0;
  DESCRIBED(GraphicEffect)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

ENUM(EffectMode, none, greyScale, color, pixelation)

class ImageEffect : public GraphicEffect {
 public:
  EffectMode mode = EffectMode::greyScale;
  Fraction factor = 1;
  Color color;  // the target colour in `color` mode

  DESCRIBED(ImageEffect)
  void apply(EffectParameters& effects) const override;
};

// Dissolves the image with noise, leaving a glowing edge.
class Dissolve : public GraphicEffect {
 public:
  Fraction factor = 0;  // 1: fully dissolved
  Color color{1, 0.8f, 0.4f, 1};

  DESCRIBED(Dissolve)
  void apply(EffectParameters& effects) const override;
};

// A gleam that runs across the image.
class Shine : public GraphicEffect {
 public:
  float duration = 0.7f;  // in seconds
  float pause = 2;        // seconds between loops
  bool loop = false;

  void play();
  void stop();  // the gleam vanishes at once

  DESCRIBED(Shine)
  void apply(EffectParameters& effects) const override;

 protected:
  void onFrame() override;

 private:
  float time_ = -1;  // seconds since the gleam began; negative: not playing
};

}  // namespace platform
