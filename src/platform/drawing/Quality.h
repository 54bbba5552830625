// Graphics quality. A change takes effect in the next frame.
#pragma once

namespace platform {

// From 0, for the weakest phones, to 5. Until it is set, it is a default for the device.
int quality();
void setQuality(int level);
// Whether the open display is drawn by the CPU, as virtual displays are.
bool isSoftwareRenderer();
int recommendedQuality();  // for this device

// Switches shadows off at any level.
bool shadowsOn();
void setShadowsOn(bool on);

// The settings of a level. A screen size is a model's radius as a fraction of half the screen's height.
struct QualityLevel {
  static constexpr int lightLimit = 8;  // the size of the shaders' arrays

  int shadowMapSize;     // texels along a cascade's side; 0: no shadows
  float shadowDistance;  // world units
  bool softShadows;
  float middleLodBelow, farLodBelow, cullBelow;  // screen sizes
  int samples;                                   // for multisampling; 0: a post-processing filter instead
  float resolution;  // of the scene, relative to the window's; the interface is always sharp
  int maxLights;     // point and spot lights
};
const QualityLevel& qualityLevel();

}  // namespace platform
