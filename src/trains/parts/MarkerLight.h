// The marker lamps of an engine, as the cab's lamp switch finds them.
#pragma once

#include "trains/parts/SideDetect.h"

ENUM(MarkerPosition, up, down)
ENUM(MarkerPositionAvail, multi, none)

class MarkerLightData : public Component {
 public:
  SideDetection _sideDetection = SideDetection::Front;
  MarkerPosition _markerPosition = MarkerPosition::up;
  MarkerPositionAvail _markerPositionAvail = MarkerPositionAvail::multi;

  DESCRIBED(MarkerLightData)
};

class MarkerLight : public Component {
 public:
  List<Ref<MarkerLightData>> markerLight;

  DESCRIBED(MarkerLight)
};
