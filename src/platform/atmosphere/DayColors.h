// Keyframes for the colours of sun, sky and haze over a fair day.
//
//   { "sunrise": 6, "sunset": 18.8, "hours": [{ "hour": 7, "sun": [3, 2.2, 1.3], ... }, ...] }
#pragma once

#include "platform/assets/Asset.h"

namespace platform {

// Colours are linear; SceneLighting describes the first five.
struct HourColors {
  float hour = 12;
  Vector3 sun{3, 2.6, 2}, sky{0.7f, 0.8f, 1}, ground{0.6f, 0.5f, 0.4f}, haze{0.6f, 0.8f, 0.9f}, glow;
  Vector3 zenith{0.2f, 0.5f, 1.2f};  // the sky overhead
  float stars = 0;                   // 0 to 1
  float exposure = 0.62f;
  DESCRIBED_RECORD
};

class DayColors : public AssetData {
 public:
  static std::shared_ptr<DayColors> read(const std::string& bytes, const std::string& name);

  float sunrise = 6, sunset = 18.8f;
  float highest = 64;  // the greatest elevation of sun and moon, in degrees
  // The hours between which the moon is the light that casts shadows.
  float moonFrom = 19.4f, moonUntil = 5.2f;
  List<HourColors> hours;  // ascending

  // Interpolated, wrapping round midnight.
  HourColors at(float hour) const;
  // The direction towards the sun or moon. `east` is the heading of sunrise, in degrees from forward.
  Vector3 sunDirection(float hour, float east) const;
  Vector3 moonDirection(float hour, float east) const;
  bool moonShines(float hour) const { return hour >= moonFrom || hour < moonUntil; }

  DESCRIBED_RECORD
};

}  // namespace platform
