/*
 * Describes the five settings of SnowCover; it has no other code.
 */
#include "platform/atmosphere/SnowCover.h"

namespace platform {

DESCRIPTION(SnowCover, Component, snowfall, altitude, altitudeScatter, altitudeBlending, sunshine)

}  // namespace platform
