/*
 * Plays a flicker over an image when a keypad key goes down. Two sequences then run side by side:
 * one lays out the stripes and flashes them one at a time, the other raises the image's alpha.
 * They share only the image, whose alpha the layout sets to zero first.
 */
#include "ui/widgets/unused/UIImagesAnimation.h"

#include "platform/interface/Input.h"

DESCRIPTION(UIImagesAnimation, Component, thisImage, sampleImage, duration_delay, shiny, AnimRoutine, AlphaRoutine)

namespace {

Key keypad(int digit) { return Key(static_cast<int>(Key::keypad0) + digit); }

Color stripeColor() {
  // Of 100 stripes about 29 are green; of the other 71 some 42 are grey and 29 black.
  if (rng().integer(1, 101) < 30) return {0, 1, 0, 1};
  return rng().integer(1, 101) < 60 ? Color{0.5f, 0.5f, 0.5f, 1} : Color{0, 0, 0, 1};
}

}  // namespace

void UIImagesAnimation::onFrame() {
  if (keyWentDown(keypad(2))) {
    start(AnimRoutine());
    start(AlphaRoutine());
  }
  if (keyWentDown(keypad(3))) shiny->play();
}

void UIImagesAnimation::Init() {
  InitialSetup();
  sampleImage->object().setActive(true);
  Vector2 size = thisImage->object().find<Rectangle>()->size();
  maxSampleHeight = size.y / 6;
  maxSampleWidth = size.x * 2;
  // An image 600 high gets stripes 10 to 100 high, so roughly 6 to 60 of them. The last may reach
  // past the lower edge.
  for (float covered = 0; covered < size.y;) {
    // The copies hang under this object's parent but are placed by the image's local position, so
    // the image must share that parent.
    Ref<SceneObject> stripe = sampleImage->object().copy(object().parent());
    float height = rng().real(maxSampleHeight / 10, maxSampleHeight);
    stripe->find<Rectangle>()->setSize({rng().real(maxSampleWidth / 5, maxSampleWidth), height});
    stripe->setLocalPosition(thisImage->object().localPosition() + Vector3{0, size.y / 2 - covered, 0});
    stripe->find<Image>()->color = stripeColor();
    stripe->setActive(false);
    images.add(stripe->find<Image>());
    covered += height;
  }
  sampleImage->object().setActive(false);
}

Sequence UIImagesAnimation::AnimRoutine() {
  Init();
  while (!images.empty()) {
    Ref<Image> stripe = rng().pick(images);
    // Taken off the list before the wait, so no stripe flashes twice.
    images.remove(stripe);
    stripe->object().setActive(true);
    co_await seconds(duration_delay);
    stripe->object().destroy();
  }
}

Sequence UIImagesAnimation::AlphaRoutine() {
  // The step is per frame: at a delay of 0.05 alpha grows by 0.025, so the fade takes about 40
  // frames.
  for (float alpha = 0; alpha < 1; alpha += duration_delay * 0.5f) {
    thisImage->color.a = alpha;
    co_await nextFrame;
  }
  thisImage->color.a = 1;
}
