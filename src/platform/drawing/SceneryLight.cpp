/*
 * Holds the one object that all callers share, created on first use.
 */
#include "platform/drawing/SceneryLight.h"

namespace platform {

SceneryLight& sceneryLight() {
  static SceneryLight light;
  return light;
}

}  // namespace platform
