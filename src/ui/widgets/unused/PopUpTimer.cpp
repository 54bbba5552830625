/*
 * Pops a bubble up past its full size, settles it, waits and shrinks it again, while a second
 * sequence rewrites the countdown each second. PopUp starts that sequence and stops it before
 * hiding the bubble; factor carries the scale from one step to the next.
 */
#include "ui/widgets/unused/PopUpTimer.h"

#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "platform/motion/Tween.h"

DESCRIPTION(PopUpTimer, Component, timer, progressBar, obj, energyIndicator, energyIndicatingSprite,
            energyIndicatingText, adBtn, useGemBtn, PopUp)

void PopUpTimer::onStart() {
  useGemBtn->clicked.add(this, [this] { scaleTo(obj, 0, 0.5f); });
}

Sequence PopUpTimer::PopUp() {
  showEnergy();
  // Stops an earlier countdown, so that only one writes to the label.
  Stoproutine();
  timercoroutine = start(TimerDisplay());
  obj->setScale(factor = 0);
  // At 6 a second, growing to 1.5 takes about 0.25 s.
  co_await scaleUntil(1.5f);
  co_await scaleUntil(1);
  co_await seconds(5);
  co_await scaleUntil(0);
  Stoproutine();
  obj->setActive(false);
}

void PopUpTimer::showEnergy() {
  if (energyIndicatingSprite.empty() || energyIndicatingText.empty()) return;
  // Doubles as the index into both lists, so each needs two entries once it is filled.
  int shown = MainController::playerdata->driverEnergy > 0 ? 1 : 0;
  energyIndicator->texture = energyIndicatingSprite[shown];
  energyIndicatingText[shown]->setScale(1);
  energyIndicatingText[1 - shown]->setScale(0);
}

Sequence PopUpTimer::scaleUntil(float target) {
  constexpr float rate = 6;  // per second
  while (factor != target) {
    // The clamp lands exactly on the target, which lets the loop compare floats with != and still
    // end.
    factor = std::clamp(target, factor - rate * frameTime(), factor + rate * frameTime());
    obj->setScale(factor);
    co_await nextFrame;
  }
}

Sequence PopUpTimer::TimerDisplay() {
  for (;;) {
    // Counts to 3 hours after the stored time: 1.5 hours after it, 5400 s are left, shown as
    // 01:30:00. Whole days are dropped.
    TimeSpan left = MainController::playerdata->driverEnergyTimer + TimeSpan::ofHours(3) - PlayerDetails::GetTime();
    int total = static_cast<int>(std::fmod(left.seconds(), TimeSpan::ofDays(1).seconds()));
    timer->text = padded(total / 3600, 2) + ":" + padded(total / 60 % 60, 2) + ":" + padded(total % 60, 2);
    co_await seconds(1);
  }
}

void PopUpTimer::StopAllTimer() {
  timercoroutine.stop();
  popUpCoroutine.stop();
  timercoroutine = nullptr;
  popUpCoroutine = nullptr;
}
