/*
 * Supplies the descriptions that the two empty components declare.
 */
#include "services/ServiceComponents.h"

DESCRIPTION(FrameRateManager, Component)
DESCRIPTION(MainThreadTrackingSystem, Component)
