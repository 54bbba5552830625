// The heat of the player's engine and brakes, with its gauges; every lever set carries one. The engine heats above half
// throttle, the brakes while they are applied. Heat weakens both, and an engine that overheats ends the trip.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/platform.h"

class DrivingController;

// What engine and brake have alike.
struct HeatedItem {
  float miniTemperature = 0, maxTemperature = 100, currentTemperature = 0;
  float minimumAffectedPercentage = 60;    // the temperature at which the warning glass begins to show
  Ref<CanvasGroup> temperatureIndication;  // the loss of performance
  Ref<Label> temperatureIndicationValue;
  bool isTemperatureCkeck = true;  // false freezes the temperature, its factor and its gauge

  float scaleValue() const { return remap(currentTemperature, miniTemperature, maxTemperature, 0, 100); }
  float heatRatio() const { return clamp01(currentTemperature / maxTemperature); }
};

struct EngineTemperature : HeatedItem {
  float acceleratorStopping = 100;  // the scale value at which the engine fails; drawn for each trip
  Asset<SoundClip> engineoffSound;
  Ref<SoundSource> engineOffAudioSource;
  Ref<Image> engineWarningGlass, engineWarningIndication;
  Ref<SceneObject> engineTemperatureNeedle;
  DESCRIBED_RECORD
};

struct BrakeTemperature : HeatedItem {
  Ref<Image> brakeWarningGlass, brakeWarningIndication;
  Ref<SceneObject> brakeTemperatureNeedle;
  DESCRIBED_RECORD
};

// The warning that both share.
struct CommonItemTemperature {
  Ref<SoundSource> warningAudio;
  Ref<CanvasGroup> warningMessage;
  Ref<Label> warningTemperatureValue;

  void WarningPlaySound(bool isBrake) const;
  void WarningStopSound() const { warningAudio->stop(); }
  DESCRIBED_RECORD
};

class TemperatureCalaculation : public Component {
 public:
  EngineTemperature engineTemperature;
  BrakeTemperature brakeTemperature;
  CommonItemTemperature commonItemTemperature;
  List<Ref<SceneObject>> gauges;  // without the warning
  Ref<DrivingController> drivingController;

  void Init();
  void TemperatureStateChange(bool engineTemperatureCheck);  // of both items

  float AcceleratorFactor() const;  // the share of traction that the heat leaves; 0: the engine fails
  float BrakingFactor() const;
  void UpdateAcceleration();  // these two show the losses
  void UpdateBrakeFactor();
  static void ChangeColor(Ref<Image> warningGlass, float value) { warningGlass->color.a = value; }
  void StopTrainMechanism();  // the engine fails: the train rolls out and the trip ends
  void PathFoundEvent();

  DESCRIBED(TemperatureCalaculation)

 private:
  Sequence follow(HeatedItem* item, void (TemperatureCalaculation::*step)());
  void stepEngine();
  void stepBrake();
  float brakeFraction() const;
  Sequence warn(bool isBrake);
  void showWarning(bool shown);
  Sequence rollOut();
};
