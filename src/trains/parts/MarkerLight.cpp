/*
 * Lists the fields of the marker lamp components for the platform.
 */
#include "trains/parts/MarkerLight.h"

DESCRIPTION(MarkerLightData, Component, _sideDetection, _markerPosition, _markerPositionAvail)
DESCRIPTION(MarkerLight, Component, markerLight)
