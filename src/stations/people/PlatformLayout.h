// Makes a route's platform records from its track and scenery, so that no route has to list them: one record for each
// platform number, on that track's half of the paving. When a platform is first used, whatever stands on it becomes an
// obstacle and its benches give seats. Sits beside the PlatformCollection.
#pragma once

#include <map>

#include "platform/drawing/Mesh.h"
#include "platform/platform.h"

namespace platform {
class MeshRenderer;
class NavSurface;
}  // namespace platform
class LaidPieces;
class PlatformController;
class PlatformPeople;

class PlatformLayout : public Component {
 public:
  Ref<SceneObject> pavings;  // a straight spline for each, along its middle, at the height of the rails
  Ref<SceneObject> stops;    // a child for each platform number, with its PlatformControllers
  float height = 0.42f;      // of the paving above the rails
  float halfWidth = 1.85f;   // within which people walk
  float innerSpots = 0.4f, outerSpots = 1.35f;  // from the middle: the lane in which they stand
  float endMargin = 4;                          // no spots this near to a paving's end
  Asset<Mesh> bench;                            // pieces of this model give seats

  DESCRIBED(PlatformLayout)

 protected:
  void onStart() override;

 private:
  // One stretch of paving. In its surface's space x runs along it, z across it, and y is 0 on top.
  struct Paving {
    Ref<NavSurface> surface;
    Box floor;
    bool surveyed = false;
    List<Box> obstacles;
    List<Matrix> benches;  // in the world
  };

  void addPaving(const SceneObject& spline);
  Ref<PlatformPeople> addRecord(const PlatformController& stop);
  void furnish(PlatformPeople& record, Paving& paving, float side);
  void addBenches(PlatformPeople& record, const Paving& paving, float side) const;
  void survey(Paving& paving);
  void addObstacles(Paving& paving, const Asset<Mesh>& mesh, const Matrix& place);

  List<Paving> pavings_;
  List<Ref<LaidPieces>> laidPieces_;
  List<Ref<MeshRenderer>> trackside_;  // boards and signals
  std::map<std::pair<std::shared_ptr<Mesh>, int>, List<Box>>
      footprints_;  // by model, and the paving's level in it in cm
};
