// Copies of one model at many places: the masts along a route, the houses of a town.
#pragma once

#include "platform/platform.h"

class PlacedPieces : public Component {
 public:
  std::string piece;
  List<Vector3> places;
  List<float> headings;  // in degrees
  List<Vector3> scales;  // empty: all 1

  Matrix matrixOf(int copy) const;  // relative to this object

  // The active ones; quicker than a search of the scenes.
  static const List<Ref<PlacedPieces>>& all() { return all_; }

  DESCRIBED(PlacedPieces)

 protected:
  void onCreated() override;
  void onEnabled() override { all_.add(this); }
  void onDisabled() override { all_.remove(this); }

 private:
  inline static List<Ref<PlacedPieces>> all_;
};
