// How the player's train gains and loses speed: traction, drag and brake, each for one frame. Speeds are km/h.
// It sits on the engine's "EnginePower" object, the first child of the head point.
#pragma once

#include "platform/motion/KeyedCurve.h"
#include "platform/platform.h"

class CompartmentData;
class TrainParentData;

class EnginePowerCalculation : public Component {
 public:
  KeyedCurve power_curve;  // share of max_power by speed / top_speed

  // Written by the driver from the engine's catalogue entry; missions change them for a while.
  int top_speed = 0;
  int max_power = 0;
  float top_speed_Repeat = 0;  // base of the dial's scale

  Ref<TrainParentData> trainParentData;  // the set weighed last
  float weight = 0;
  float weight_factor = 1;                    // 1.25 for the lightest train, 0.75 for the heaviest
  float double_heading = 1;                   // 1.3 with two engines
  float brakingFactorBasedOnTemperature = 1;  // share of the brake left by its heat

  void setFigures(float topSpeed, float acceleration);  // from the catalogue: km/h, and 10 to 100
  void init();                                          // weighs the player's train
  void WeightCalculation(const CompartmentData& unit);

  // Each returns the speed after this frame.
  float calculateSpeed(float current_speed, float throtle_percentage) const;
  float decelaration(float speed) const;
  float braking(float speed) const;  // may be negative
  float BrakingFactor() const;       // km/h a second at full brake and weight factor 1

  // The time for a leg from a stand to a stand at the limits of the line, within some 10 s.
  float secondsToRun(float metres) const;

  DESCRIBED(EnginePowerCalculation)
};
