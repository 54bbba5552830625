#include "missions/filming/CameraFlash.h"

#include "platform/drawing/Light.h"

DESCRIPTION(CameraFlash, Component, Flashlight, flashImage, picture, flashSpeed, flashColour, TurnOnLight)

void CameraFlash::onStart() {
  if (!Flashlight) return;
  light = Flashlight->find<Light>();
  cone = Flashlight->child(0);
  TurnOnLight(false);
  start(FlashCam());
}

void CameraFlash::TurnOnLight(bool state) {
  light->setEnabled(state);
  cone->setActive(false);
}

void CameraFlash::onFrame() {
  if (flashImage)
    flashImage->color =
        picture ? flashColour : blend(flashImage->color, Color{0, 0, 0, 0}, clamp01(flashSpeed * frameTime()));
  picture = false;
}

Sequence CameraFlash::FlashCam() {
  while (true) {
    co_await seconds(static_cast<float>(rng().integer(5, 15)));
    for (int flash = 0; flash < 2; ++flash) {
      if (flash > 0) co_await seconds(0.5f);
      TurnOnLight(true);
      co_await nextFrame;
      TurnOnLight(false);
    }
  }
}
