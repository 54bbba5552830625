// The speed dial: its scale, needle and arcs, the limit mark, and the colour of speeding.
#include "trip/hud/TextController.h"
#include "network/followers/TrainController.h"
#include "network/signals/SpeedLimitManager.h"
#include "platform/motion/Tween.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/hud/SpeedDialScale.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"
#include "trip/messages/SpecialMessageClass.h"

using namespace stage;

namespace {

constexpr Color speedingRed{0.9372549f, 0.10196079f, 0.17254902f, 1};

// Missions can lift the limits.
bool limitsApply() { return limits().speedLimitFactor > 0; }

}  // namespace

// Adds a fifth to the top speed in the shown unit and then goes up to the next multiple of ten, so
// the needle has room above the top speed. A top of 87 gives 104.4 and a scale of 110. A sum that
// is already a multiple of ten still gains a full ten: 100 gives 120 and then 130.
void TextController::SpeeddoMeterValue() {
  auto top = static_cast<float>(rounded(driver().powerCalculator->top_speed_Repeat * driver().speed_unitRange));
  top += top * 0.2f;
  totalSpeedValue = top + (10 - std::fmod(top, 10.0f));
  dialScale->Draw(totalSpeedValue);
}

void TextController::DrawSpeedDial() {
  // The scale is 0 until SpeeddoMeterValue has run, and the next line divides by it.
  if (totalSpeedValue <= 0) return;
  // One factor converts to the shown unit and to a share of the scale. On a scale of 130 with a
  // unit range of 1, a speed of 65 becomes 0.5 and a limit of 52 becomes 0.4.
  float toFraction = driver().speed_unitRange / totalSpeedValue;
  float speed = PlayerTrainManager::speed * toFraction;
  // Without a limit the speed stands in for it, so both arcs get the same length and the upper one
  // covers the lower.
  float limit = driver().current_speedlimit > 0 ? driver().current_speedlimit * toFraction : speed;
  speedNeedleParent->setAngles(SpeedDialScale::AnglesAt(speed));
  // The arcs are rings that fill a whole turn.
  constexpr float ofRing = SpeedDialScale::sweep / 360;
  speedoMeterIndicationNegative->fill = speed * ofRing;
  // This arc lies over the other and ends at the limit, so just the part of the speed beyond the
  // limit shows in the lower arc's colour.
  speedoMeterIndicationPositive->fill = std::min(speed, limit) * ofRing;
}

void TextController::SpeedLimitUpdate() {
  if (!driver().powerCalculator || driver().powerCalculator->top_speed_Repeat == 0 || totalSpeedValue <= 0) return;
  // A limit above the full scale is held at its end, which keeps the mark on the dial.
  float limit = std::min(driver().current_speedlimit * driver().speed_unitRange, totalSpeedValue);
  limitMark->setAngles(SpeedDialScale::AnglesAt(limit / totalSpeedValue));
  limitMark->setActive(limitsApply());
  // The halo's own active state is the memory here: each call while limits apply flips it, so it
  // blinks at the pace of limitRefreshed.
  bool halo = limitsApply() && !currentSpeedLimitValue->isActive();
  currentSpeedLimitValue->setActive(halo);
  if (halo) scaleTo(currentSpeedLimitValue, 1, 0.1f);
}

void TextController::SpeedometerColor() {
  bool speeding = driver().isOverLimit() && limitsApply();
  // Lets a call through just when the colour has to change: to red from Green, or to Green from
  // anything else. The fade and the message therefore start once per change and not on each call.
  if (speeding ? speedoColor != SpeedoColor::Green : speedoColor == SpeedoColor::Green) return;

  // Both fades write the colour of the speed number, so the old one has to end before the new one
  // starts.
  colorFade_.stop();
  colorFade_ = start(SpeedoLerpColor(speeding ? SpeedoColor::Red : SpeedoColor::Green));
  MessageSystem& messages = *hub().messageSystem;
  if (speeding) return messages.MessageSystemFunctions->SpeedLimit();
  if (auto warning =
          messages.GetSpecialMessage(SpecialMessageType::SpeedLimitSpecialMessage).as<SpeedLimitSpecialMessage>())
    warning->StopCoureRoutine();
  messages.MessageSystemFunctions->StopSpeedLimitCondition();
}

Sequence TextController::SpeedoLerpColor(SpeedoColor target) {
  speedoColor = target;
  bool red = target == SpeedoColor::Red;
  Ref<Image> arc = red ? speedoMeterIndicationNegative : speedoMeterIndicationPositive;
  // At 60 frames a second and a factor of 0.1 this takes about ten steps. Each step blends from
  // the colour reached so far, with a growing share of the target, so less than a thousandth of
  // the first difference is left at the end.
  for (float progress = 0; progress < 1; progress += factor * frameTime() * 60) {
    arc->color = blend(arc->color, red ? speedingRed : Color{1, 1, 1, 1}, progress);
    slot(TextTypes::trainSpeed).value->color = arc->color;
    co_await nextFrame;
  }
}

void TextController::OverSpeedingRed(bool setred) {
  Color& number = slot(TextTypes::trainSpeed).value->color;
  // Compares exactly with the opposite HUD colour, so a number that is in the middle of a fade is
  // left alone.
  if (number != (setred ? gameUIwhite : gameUIred)) return;
  number = setred ? gameUIred : gameUIwhite;
  (setred ? speedoMeterIndicationNegative : speedoMeterIndicationPositive)->color = number;
}
