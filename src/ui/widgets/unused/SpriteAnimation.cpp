/*
 * Runs picture changes as sequences that begin when a component starts and then wait between
 * steps. The flip-book and the tile wall loop without an end of their own, while the third
 * component hands its list of widgets to a tween once.
 */
#include "ui/widgets/unused/SpriteAnimation.h"

#include "platform/motion/Tween.h"
#include "ui/transitions/TweenBase.h"

DESCRIPTION(SpriteAnimation, Component, sprites, targetImage, timeDelay)
DESCRIPTION(TileShow, Component, images, stationImages)
DESCRIPTION(ThoughtController, Component, tweenBase, allElements)

Sequence SpriteAnimation::play() {
  // With no sprites the condition fails at once, so the remainder by zero is never reached.
  for (int i = 0; i < sprites.count(); i = (i + 1) % sprites.count()) {
    targetImage->texture = sprites[i];
    co_await seconds(timeDelay);
  }
}

Sequence TileShow::play() {
  constexpr float fullAlpha = 0.5f;
  constexpr int steps = 10;
  // Both lists are drawn from by chance below, so neither may be empty.
  if (images.empty() || stationImages.empty()) co_return;
  for (const Ref<Image>& tile : images) {
    tile->texture = rng().pick(stationImages);
    tile->color = {1, 1, 1, fullAlpha};
  }
  while (true) {
    temp = rng().integer(0, images.count());
    images[temp]->color.a = 0;
    images[temp]->texture = rng().pick(stationImages);
    for (int step = 1; step <= steps; ++step) {
      co_await seconds(0.1);
      // Alpha climbs from 0.05 to 0.5 in ten steps.
      images[temp]->color.a = fullAlpha * static_cast<float>(step) / steps;
    }
  }
}

void ThoughtController::onStart() {
  after(0, this, [this] { tweenBase->groupTransition(allElements, transitionType::moveIn); });
}
