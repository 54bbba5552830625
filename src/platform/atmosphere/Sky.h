// The sky and its light: the sun's path, the colours of the hour, clouds, moon and stars. Weather modifies all of
// these. A scene gets both with
//
//   { "name": "sky", "base": "landscape/sky/sky", "components": { "Sky": { "hour": 6.8 }, "Weather": { "startPreset": 1
//   } } }
#pragma once

#include "platform/atmosphere/DayColors.h"
#include "platform/drawing/Light.h"
#include "platform/drawing/Material.h"
#include "platform/services/Calendar.h"

namespace platform {

// Whether the hour is fixed, advances at `pace`, or follows the device's clock.
ENUM(TimeFlow, still, simulated, clock)

class Sky : public Component {
 public:
  float hour = 10;  // of the day, from 0 up to 24
  TimeFlow timeFlow = TimeFlow::still;
  float pace = 60;          // simulated seconds per second
  float moonAge = 13;       // days since new moon; full at 15
  float east = 90;          // where the sun rises, in degrees from forward to the right
  float cloudLayout = 0;    // 0 to 1: where the clouds stand, and how high; each number gives another sky
  float cloudRotation = 0;  // degrees
  float cloudSpeed = 0.1f;  // degrees a second at a wind of 1
  Asset<DayColors> colors;  // defaults to "landscape/sky/day.json"
  Ref<Light> sun;           // follows the sun, and at night the moon
  // A panorama behind the scene, such as "landscape/sky/mountains.json"; may be null.
  Asset<Material> backdrop;
  bool lampsWork = true;  // false is a power cut: the scenery's lamps and windows stay dark at night

  // The active one that was enabled last, or null.
  static Ref<Sky> current();

  void setTime(DateTime time);

  // Whether it is dark enough for lamps.
  bool isDark() const { return dark_; }

  DESCRIBED(Sky)

 protected:
  void onEnabled() override;
  void onDisabled() override;
  void onFrame() override;
  void onCameraFrame() override;

 private:
  void light();
  void updateDarkness(float brightness);
  bool followHour();            // returns whether the hour was set to quite another one
  void fadeLamps(bool jumped);  // over a few seconds, or at once after a jump

  bool dark_ = false;
  float lastHour_ = NAN, shownHour_ = 0;
};

}  // namespace platform
