// Copies of one model at many places: the masts along a route, the houses of a town.
#pragma once

#include "platform/platform.h"

namespace platform {
class StaticInstances;
}

class PlacedPieces : public Component {
 public:
  std::string piece;
  List<Vector3> places;
  List<float> headings;  // in degrees
  List<Vector3> scales;  // empty: all 1

  Matrix matrixOf(int copy) const;  // relative to this object

  // The active ones; quicker than a search of the scenes.
  static const List<Ref<PlacedPieces>>& all() { return all_; }
  // Every copy of a model in them, in the world.
  static List<Matrix> copiesOf(const std::string& piece);
  // Makes room for a set: takes away the copies of a model, or of all in a folder, that stand within the radius, until
  // the route is loaded again.
  static void clear(const std::string& pieceOrFolder, Vector3 place, float radius);

  DESCRIBED(PlacedPieces)

 protected:
  void onCreated() override { show(); }
  void onEnabled() override { all_.add(this); }
  void onDisabled() override { all_.remove(this); }

 private:
  void show();

  Ref<platform::StaticInstances> shown_;
  inline static List<Ref<PlacedPieces>> all_;
};
