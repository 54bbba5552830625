// How much the pictures may cost. A change shows in the next frame.
#pragma once

namespace platform {

// From 0, for the weakest phones, to 5. Until somebody chooses it is what suits the device.
int quality();
void setQuality(int level);

// All shadows, or none whatever the level.
bool shadowsOn();
void setShadowsOn(bool on);

// What a level means. Sizes are those that things have on the screen: 1 is half its height.
struct QualityLevel {
  int shadowMapSize;     // points along its side; 0: no shadows
  float shadowDistance;  // metres
  float farLodBelow;     // things smaller than this are drawn in their distance version
  float cullBelow;       // and those smaller than this not at all
  int samples;           // for smooth edges
  float resolution;      // of the scene; the interface is always sharp
  int maxLights;         // that shed light on their surroundings
};
const QualityLevel& qualityLevel();

}  // namespace platform
