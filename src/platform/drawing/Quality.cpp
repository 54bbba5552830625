/*
 * Keeps the chosen level, the shadow switch and a working copy of the level's row in the table,
 * which callers read by reference. Whoever changes one of the first two then calls apply() to
 * rebuild the copy. The device's default counts until a level is set and never replaces one.
 */
#include "platform/drawing/Quality.h"

#include <algorithm>
#include <array>

#include "platform/drawing/Display.h"
#include "platform/drawing/passes/DisplayInternal.h"

namespace platform {
namespace {

constexpr std::array<QualityLevel, 6> levels{{
    {0, 0, false, 1.0f, 0.26f, 0.022f, 0, 0.6f, 2},
    {512, 25, false, 0.7f, 0.17f, 0.014f, 0, 0.75f, 4},
    {1024, 45, false, 0.55f, 0.13f, 0.010f, 0, 1, 4},
    {1024, 65, true, 0.42f, 0.10f, 0.007f, 4, 1, 6},
    {2048, 90, true, 0.32f, 0.08f, 0.005f, 4, 1, 8},
    {4096, 170, true, 0.12f, 0.03f, 0.0015f, 4, 1.5f, 8},  // supersampled
}};
int chosen = 3;
bool isChosen = false;
bool shadows = true;
QualityLevel current = levels[3];

void apply() {
  current = levels[std::size_t(chosen)];
  // Changes the copy alone, so the table keeps its size for when shadows are switched on again.
  if (!shadows) current.shadowMapSize = 0;
}

}  // namespace

bool isSoftwareRenderer() {
  // Before the display opens the answer is no, and recommendedQuality() gives 3.
  if (!Display::isOpen()) return false;
  const std::string& name = Ogre::Root::getSingleton().getRenderSystem()->getCapabilities()->getDeviceName();
  return name.find("llvmpipe") != name.npos || name.find("SwiftShader") != name.npos;
}

int recommendedQuality() { return isSoftwareRenderer() ? 2 : 3; }

void drawing::chooseDefaultQuality() {
  if (isChosen) return;
  chosen = recommendedQuality();
  apply();
}

int quality() { return chosen; }
void setQuality(int level) {
  isChosen = true;
  chosen = std::clamp(level, 0, int(levels.size()) - 1);
  apply();
}

bool shadowsOn() { return shadows; }
void setShadowsOn(bool on) {
  shadows = on;
  apply();
}

const QualityLevel& qualityLevel() { return current; }

}  // namespace platform
