// Copies of model files as static scenery, without a scene object for each: the houses of a town, the pieces of a
// track. They are drawn in the same batches as StaticScenery, whose `detail` applies if there is one above. The files
// are read in the background once something is drawn, so without a display this costs almost nothing.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

class StaticInstances : public Component {
 public:
  struct Placement {
    Matrix transform;     // to the world
    Color tint;           // multiplies the vertex colours
    float curvature = 0;  // 1 / radius: bends the model's z axis into an arc to the right
  };
  // A point of a model, bent by a placement's curvature.
  static Vector3 bent(Vector3 position, float curvature);

  // `model` is the path of a .glb file. The copies show while this component is active.
  void add(const std::string& model, List<Placement> placements);

  DESCRIBED(StaticInstances)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  struct Copies {
    std::string model;
    List<Placement> placements;
  };
  void show(const Copies& copies) const;

  List<Copies> copies_;
};

}  // namespace platform
