#include "trip/driver/EnginePowerCalculation.h"

#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/TrainLength.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(EnginePowerCalculation, Component, power_curve)

namespace {

constexpr float lightTrain = 100, heavyTrain = 900;
constexpr float lightFactor = 1.25f, heavyFactor = 0.75f;
constexpr float doubleHeadingGain = 1.3f;
constexpr float gainPerPower = 0.008f;             // km/h a second
constexpr float drag = 0.012f;                     // share of the speed lost in a second
constexpr float fullBrake = 8, storyBrake = 5.8f;  // km/h a second

}  // namespace

void EnginePowerCalculation::setFigures(float topSpeed, float acceleration) {
  top_speed = truncated(topSpeed);
  max_power = truncated(remap(acceleration, 10, 100, 400, 1100));
  // A fifth more than the top speed, raised to the next multiple of 10.
  top_speed_Repeat = static_cast<float>((top_speed * 12 / 100 + 1) * 10);
}

void EnginePowerCalculation::init() {
  const TrainData& train = *object().findAbove<TrainData>();
  weight = 0;
  double_heading = 1;
  for (const Ref<TrainParentData>& set : {train.engine, train.currentCoach}) {
    if (!(trainParentData = set)) continue;
    for (const Ref<CompartmentData>& unit : set->trainModel) WeightCalculation(*unit);
  }
  weight_factor = blend(lightFactor, heavyFactor, remap(weight, lightTrain, heavyTrain, 0, 1));
}

void EnginePowerCalculation::WeightCalculation(const CompartmentData& unit) {
  const TrainLength& measures = *unit.object().find<TrainLength>();
  if (measures.CoachType != CoachModel::SeatedEngine) weight += measures.weight;
  if (measures.CoachType == CoachModel::Engine && object().findAbove<TrainData>()->engine->trainModel.count() > 1)
    double_heading = doubleHeadingGain;
}

float EnginePowerCalculation::calculateSpeed(float current_speed, float throtle_percentage) const {
  float share = power_curve.evaluate(current_speed / static_cast<float>(top_speed));
  float power = std::trunc(share * static_cast<float>(max_power) * throtle_percentage);
  return current_speed + double_heading * weight_factor * frameTime() * power * gainPerPower;
}

float EnginePowerCalculation::decelaration(float speed) const {
  return speed - weight_factor * frameTime() * speed * drag;
}

float EnginePowerCalculation::braking(float speed) const {
  float lever = levers().brakeCounterTranslation;
  return speed - lever * BrakingFactor() * frameTime() * weight_factor * brakingFactorBasedOnTemperature;
}

// In stories heavier trains get a stronger brake, so that all stop in about the same distance.
float EnginePowerCalculation::BrakingFactor() const {
  float strength = inSeason() ? (lightFactor - weight_factor) / lightFactor * storyBrake + storyBrake : fullBrake;
  return strength * trip().engineClass->GetSpecPercentage(SpecType::Braking);
}

float EnginePowerCalculation::secondsToRun(float metres) const {
  constexpr float lineLimit = 140, stationLimit = 50, stationZones = 400;  // km/h, m
  constexpr float lossPerKmh = 460;  // seconds lost in getting to speed and braking, for a power of 1
  const float speed = std::min(static_cast<float>(top_speed), lineLimit);
  const float power = double_heading * weight_factor * static_cast<float>(max_power);
  return stationZones / (stationLimit * PlayerTrainManager::unitsPerKmh) +
         std::max(metres - stationZones, 0.0f) / (speed * PlayerTrainManager::unitsPerKmh) + speed * lossPerKmh / power;
}
