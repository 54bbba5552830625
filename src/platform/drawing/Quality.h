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
  int shadowPicture;       // points along its side; 0: no shadows
  float shadowReach;       // metres
  float farVersionsBelow;  // things smaller than this are drawn in their distance version
  float nothingBelow;      // and those smaller than this not at all
  int samples;             // for smooth edges
  float resolution;        // of the scene; the interface is always sharp
  int lamps;               // that shed light on their surroundings
};
const QualityLevel& qualityLevel();

}  // namespace platform
