// The driver's desk of a 3D cab: its levers, gauges, displays and fan follow the train. It sits on the cab's model and
// finds the parts by their node names (tools/art/README.md, "The cab"); a cab may lack any of them.
#pragma once

#include "trip/cab/CabControl.h"

class CabController;
class DrivingController;

class CabDesk : public Component {
 public:
  float speedScale = 180;  // km/h at the end of the speedometer
  float leverLean = 20;    // degrees either way
  Color backlight;         // of the dials, while the engine runs
  Ref<SceneObject> displays;
  Ref<Label> speedText, unitText, limitText, throttleText, brakeText;

  // Hands the throttle, the brake and the speed needle to the player's controls. Until then the desk is dead.
  void ConnectTo(CabController& panel, DrivingController& levers);

  DESCRIBED(CabDesk)

 protected:
  void onFrame() override;

 private:
  // A needle that creeps to its reading.
  struct Gauge {
    Ref<SceneObject> needle;
    Vector3 rest;
    float shown = 0;  // 0 to 1 of its scale
    void approach(float reading);
  };
  // A label that is rewritten only when its number changes.
  struct Figure {
    std::optional<int> shown;
    void show(const Ref<Label>& label, int number, const char* suffix = "");
  };

  Gauge gauge(std::string_view node) const;
  Ref<CabControl> lever(std::string_view node, float offAngle) const;
  void switchInstruments(bool on);
  void moveGauges();
  void writeDisplays();

  Ref<DrivingController> levers_;
  Ref<CabControl> brakeLever_, reverserLever_;
  Ref<SceneObject> fan_;
  bool lit_ = false;
  Gauge brake_, reservoir_, volts_, amps_;
  Figure speed_, limit_, throttle_, braking_;
};
