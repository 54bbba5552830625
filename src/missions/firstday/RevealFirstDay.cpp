/*
 * Parts the two halves of a curtain while a title fades in and out. StartReveal only sets this
 * going and returns at once.
 */
#include "missions/firstday/RevealFirstDay.h"

#include "platform/interface/Tweens.h"

DESCRIPTION(RevealFirstDay, Component, revealScreen, showLogo, topScreeen, bottomScreeen, Init, StartReveal)

namespace {

constexpr float outOfView = 1024, opening = 5;                           // units; seconds
constexpr float titleFade = 2, titleComesAfter = 2, titleGoesAfter = 8;  // seconds

}  // namespace

void RevealFirstDay::Init() {
  showLogo->alpha = 0;
  revealScreen->alpha = 1;
}

void RevealFirstDay::StartReveal() {
  slideTo(topScreeen, {0, outOfView}, opening);
  slideTo(bottomScreeen, {0, -outOfView}, opening);
  // Both delays count from this call: full at 4 s, still there when the curtain stops at 5 s,
  // fading from 8 s.
  after(titleComesAfter, this, [this] { fade(showLogo, 1, titleFade); });
  after(titleGoesAfter, this, [this] { fade(showLogo, 0, titleFade); });
}
