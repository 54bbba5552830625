/*
 * Holds the one set of lighting values, created on first use.
 */
#include "platform/drawing/SceneLighting.h"

namespace platform {

SceneLighting& sceneLighting() {
  static SceneLighting light;
  return light;
}

}  // namespace platform
