#include "platform/drawing/Quality.h"

#include <algorithm>
#include <array>

#include "platform/drawing/DisplayInternal.h"

namespace platform {
namespace {

constexpr std::array<QualityLevel, 6> levels{{
    {0, 0, 0.20f, 0.020f, 0, 0.6f, 2},
    {512, 25, 0.16f, 0.014f, 0, 0.75f, 4},
    {1024, 45, 0.12f, 0.010f, 0, 1, 4},
    {1024, 65, 0.09f, 0.007f, 4, 1, 6},
    {2048, 90, 0.08f, 0.005f, 4, 1, 8},
    {2048, 130, 0.06f, 0.003f, 4, 1, 8},
}};
int chosen = 3;
bool isChosen = false;
bool shadows = true;
QualityLevel current = levels[3];

void apply() {
  current = levels[std::size_t(chosen)];
  if (!shadows) current.shadowMapSize = 0;
}

// Machines without a graphics card draw with their processor.
void suitDevice() {
  if (isChosen) return;
  const std::string& card = Ogre::Root::getSingleton().getRenderSystem()->getCapabilities()->getDeviceName();
  const bool software = card.find("llvmpipe") != card.npos || card.find("SwiftShader") != card.npos;
  chosen = software ? 2 : 3;
  apply();
}
const bool opening = drawing::at(drawing::Turn::opened, 5, [](float) { suitDevice(); });

}  // namespace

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
