#include "platform/interface/Effects.h"

#include "platform/interface/CanvasContent.h"

namespace platform {

DESCRIPTION(GraphicEffect, Component)
DESCRIPTION(ImageEffect, GraphicEffect, mode, factor, color)
DESCRIPTION(Dissolve, GraphicEffect, factor, color)
DESCRIPTION(Shine, GraphicEffect, duration, pause, loop, play, stop)

void GraphicEffect::onEnabled() { canvasesChanged(); }
void GraphicEffect::onDisabled() { canvasesChanged(); }

void ImageEffect::apply(EffectParameters& effects) const {
  if (mode == EffectMode::greyScale) effects.grey = std::max(effects.grey, factor);
  if (mode == EffectMode::color) {
    effects.colored = factor;
    effects.paint = color;
  }
  if (mode == EffectMode::pixelation) effects.pixelation = factor;
}

void Dissolve::apply(EffectParameters& effects) const {
  effects.dissolved = factor;
  effects.paint = color;
}

void Shine::play() { time_ = 0; }

void Shine::stop() {
  time_ = -1;
  loop = false;
}

void Shine::onFrame() {
  if (time_ < 0 && loop) time_ = 0;
  if (time_ < 0) return;
  time_ += realFrameTime();
  if (time_ > duration + (loop ? pause : 0)) time_ = loop ? 0 : -1;
}

void Shine::apply(EffectParameters& effects) const {
  if (time_ >= 0 && duration > 0) effects.shine = time_ / duration;
}

}  // namespace platform
