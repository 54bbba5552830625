// Copies of one model at many places: the masts along a route.
#pragma once

#include "platform/platform.h"

class PlacedPieces : public Component {
 public:
  std::string piece;
  List<Vector3> places;
  List<float> headings;  // in degrees

  DESCRIBED(PlacedPieces)

 protected:
  void onCreated() override;
};
