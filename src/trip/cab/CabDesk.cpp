#include "trip/cab/CabDesk.h"

#include "core/texts/Amounts.h"
#include "stage/Stage.h"
#include "trains/parts/InteriorData.h"
#include "trains/parts/PantoAnim.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(CabDesk, Component, speedScale, leverLean, backlight, displays, speedText, unitText, limitText,
            throttleText, brakeText)

namespace {

constexpr Vector3 fullSweep{0, 0, -270};  // of every needle, clockwise
constexpr float needleLag = 0.4f;         // seconds
constexpr float fanSpeed = 900;           // degrees a second

// Readings, as fractions of each gauge's scale.
constexpr float fullBrakePressure = 0.5f, chargedReservoir = 0.78f, reservoirDrop = 0.12f;
constexpr float lineVoltage = 0.83f, voltageSag = 0.04f, startingCurrent = 0.72f;

}  // namespace

void CabDesk::ConnectTo(CabController& panel, DrivingController& levers) {
  levers_ = &levers;
  // The throttle opens away from the driver, the brake applies towards them.
  panel.throttleControl = lever("lever_throttle", -leverLean);
  panel.brakeControl = brakeLever_ = lever("lever_brake", leverLean);
  reverserLever_ = lever("lever_reverser", leverLean);
  Gauge speedometer = gauge("needle_speed");
  levers.needle = speedometer.needle;
  levers.needleStartingPos = speedometer.rest;

  brake_ = gauge("needle_brake");
  reservoir_ = gauge("needle_reservoir");
  volts_ = gauge("needle_volts");
  amps_ = gauge("needle_amps");
  fan_ = object().child("fan");
  if (unitText) unitText->text = amounts::speedUnit(driver().speed_unitRange != 1);
}

CabDesk::Gauge CabDesk::gauge(std::string_view node) const {
  Ref<SceneObject> needle = object().child(node);
  return {needle, needle ? needle->angles() : Vector3{}};
}

Ref<CabControl> CabDesk::lever(std::string_view node, float offAngle) const {
  Ref<SceneObject> handle = object().child(node);
  if (!handle) return nullptr;
  Ref<CabControl> control = handle->add<CabControl>();
  control->_behaviour = CabControl::behaviour::lever;
  control->_switchData.offAngle.x = offAngle;
  control->_switchData.onAngle.x = -offAngle;
  return control;
}

void CabDesk::onFrame() {
  if (!levers_) return;
  // The levers turn the speed needle over the engine's top speed, which is not the end of the printed scale.
  levers_->needleEndPos =
      levers_->needleStartingPos + fullSweep * (static_cast<float>(PlayerTrainManager::needleSpeed) / speedScale);
  if (levers_->needle) levers_->NeedlePosRotChange();
  // The automatic brake works without moving the levers on the screen.
  if (brakeLever_) brakeLever_->LeanTo(levers_->brakeCounterTranslation);
  if (reverserLever_) reverserLever_->LeanTo(levers_->isReverseImage ? 1 : 0);
  moveGauges();

  bool running = engineRuns();
  if (fan_ && running) fan_->turn({0, 0, 1}, fanSpeed * frameTime());
  if (running != lit_) switchInstruments(running);
  if (running) writeDisplays();
}

void CabDesk::switchInstruments(bool on) {
  lit_ = on;
  if (displays) displays->setActive(on);
  const Ref<InteriorData> unit = object().findAbove<InteriorData>();
  if (unit && unit->InstruLight) unit->InstruLight->setColor("_EmissionColor", on ? backlight : Color{0, 0, 0, 1});
}

void CabDesk::moveGauges() {
  bool running = engineRuns();
  bool powered = running && !PantoAnim::isAvailable;
  float throttle = levers_->accCounterTranslation, braking = levers_->brakeCounterTranslation;
  brake_.approach(braking * fullBrakePressure);
  reservoir_.approach(running ? chargedReservoir - braking * reservoirDrop : 0);
  volts_.approach(powered ? lineVoltage - throttle * voltageSag : 0);
  // The motors draw less as the train gathers speed.
  amps_.approach(powered ? throttle * startingCurrent * (1 - 0.5f * PlayerTrainManager::speed / speedScale) : 0);
}

void CabDesk::writeDisplays() {
  const PlayerTrainManager& train = driver();
  speed_.show(speedText, train.shownSpeed(PlayerTrainManager::speed));
  limit_.show(limitText, train.current_speedlimit > 0 ? train.shownSpeed(train.current_speedlimit) : -1);
  throttle_.show(throttleText, std::max(0, truncated(levers_->accCounter)), "%");
  braking_.show(brakeText, truncated(levers_->brakeCounter), "%");
}

void CabDesk::Gauge::approach(float reading) {
  if (!needle || std::abs(reading - shown) < 0.001f) return;
  shown += (reading - shown) * std::min(1.0f, frameTime() / needleLag);
  needle->setAngles(rest + fullSweep * shown);
}

void CabDesk::Figure::show(const Ref<Label>& label, int number, const char* suffix) {
  if (!label || shown == number) return;
  shown = number;
  label->text = number < 0 ? "--" : text(number) + suffix;
}
