// The sky over a scene and the light that comes from it: the sun's way through the day, the colours of the hour,
// clouds, moon and stars. The weather on top of that is Weather's. A scene gets all of it with
//
//   { "name": "sky", "base": "landscape/sky/sky", "components": { "Sky": { "hour": 6.8 }, "Weather": { "startPreset": 1
//   } } }
#pragma once

#include "platform/atmosphere/DayColors.h"
#include "platform/drawing/Light.h"
#include "platform/drawing/Material.h"
#include "platform/services/Calendar.h"

namespace platform {

// How time passes: not at all, by the pace, or with the clock on the player's wall.
ENUM(TimeFlow, still, simulated, clock)

class Sky : public Component {
 public:
  float hour = 10;  // of the day, from 0 up to 24
  TimeFlow timeFlow = TimeFlow::still;
  float pace = 60;          // simulated time is so many times as fast
  float moonAge = 13;       // days since new moon: 15 is a full one
  float east = 90;          // where the sun rises, in degrees from forward to the right
  float cloudRotation = 0;  // degrees by which the clouds have come round
  float cloudSpeed = 0.1f;  // how many more each second, in a wind of 1
  Asset<DayColors> colors;  // of the hours; by itself "landscape/sky/day.json"
  Ref<Light> sun;           // follows the sun, and at night the moon
  // What stands far behind the scene, as "landscape/sky/mountains.json" does; none: the bare horizon.
  Asset<Material> backdrop;

  // The one that was switched on last; none when there is none.
  static Ref<Sky> current();

  void setTime(DateTime time);

  // Whether lamps are needed, under this sky and weather. It tells those who listen when that changes.
  bool isDark() const { return dark_; }
  Event<bool> darkChanged;

  DESCRIBED(Sky)

 protected:
  void onEnabled() override;
  void onDisabled() override;
  void onFrame() override;
  void onCameraFrame() override;

 private:
  void light();
  void noteDarkness(float brightness);

  bool dark_ = false;
};

}  // namespace platform
