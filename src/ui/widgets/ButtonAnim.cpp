/*
 * Plays a wipe in which an image fills and then empties from the other side. Two components start
 * it by key: one reveals a label under the image, the other goes on to slide two pictures apart,
 * frame by frame.
 */
#include "ui/widgets/ButtonAnim.h"

#include "platform/interface/Input.h"

DESCRIPTION(ButtonAnim, Component, img, text, InitialSetup, LerpAnim)
DESCRIPTION(SlideOpen, Component, leftImg, rightImg, lerpImg, factor, LerpAnim, SlideOutX)

namespace {

constexpr int wipeSteps = 10;
constexpr float wipeStepTime = 0.05f;
// Relies on the keypad's digits having consecutive key codes.
constexpr Key keypad4 = Key(static_cast<int>(Key::keypad0) + 4);

// `revealed` may be empty.
Sequence wipe(Ref<Image> image, Ref<Label> revealed) {
  image->fillFrom = FillFrom::left;
  for (int step = 1; step <= wipeSteps; ++step) {
    image->fill = static_cast<float>(step) / wipeSteps;
    co_await seconds(wipeStepTime);
  }
  // The image is full at this point, so neither the change of side nor the label's appearance
  // beneath it can be seen.
  image->fillFrom = FillFrom::right;
  if (revealed) revealed->object().setActive(true);
  // Starts at 9, as the full image has already had its wait: 10 + 9 waits of 0.05 s make 0.95 s.
  for (int step = wipeSteps - 1; step > 0; --step) {
    image->fill = static_cast<float>(step) / wipeSteps;
    co_await seconds(wipeStepTime);
  }
  // The loop ends with a tenth still filled, which is cleared here.
  image->fill = 0;
}

}  // namespace

void ButtonAnim::onFrame() {
  if (keyWentDown(keypad4)) start(LerpAnim());
}

void ButtonAnim::InitialSetup() {
  text->object().setActive(false);
  img = object().find<Image>();
}

Sequence ButtonAnim::LerpAnim() {
  InitialSetup();
  co_await wipe(img, text);
}

void SlideOpen::onFrame() {
  if (keyWentDown(Key('a'))) start(LerpAnim());
}

Sequence SlideOpen::LerpAnim() {
  co_await wipe(lerpImg, nullptr);
  co_await SlideOutX();
}

Sequence SlideOpen::SlideOutX() {
  constexpr Vector3 step{0, 20, 0};
  rightImg->object().setLocalPosition({-16.63f, 0, 0});
  while (factor > 0) {
    // 200 steps of 20 carry each picture 4000 units. The time depends on the frame rate: about 3.3
    // s at 60 frames a second.
    factor -= 1;
    rightImg->object().setPosition(rightImg->object().position() - step);
    leftImg->object().setPosition(leftImg->object().position() + step);
    co_await nextFrame;
  }
}
