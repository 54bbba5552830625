// The geometry of static scenery, and how many placed copies of it are merged into one mesh. Models are immutable once
// they are made, so loading and merging can run on worker threads.
#pragma once

#include "platform/drawing/BatchedModel.h"
#include "platform/drawing/DrawCallsInternal.h"

namespace platform::drawing {

struct StaticLamp {
  Vector3 position;
  float range = 0;      // of its pool of light
  bool roofed = false;  // so its halo is not seen from above
};

struct StaticModel {
  // How a submesh is merged. Paint, lamps and night windows share one material, and so do distant leaves and glass.
  enum class Kind { paint, lamp, nightWindow, leaf, glass, opaque, transparent };
  struct Surface {
    Kind kind = Kind::paint;
    Asset<Material> material;
  };
  struct Part {
    std::shared_ptr<const Mesh> mesh;
    Matrix transform;
    bool isNightWindow = false;
    std::vector<Surface> surfaces;  // one per submesh
  };

  std::vector<Part> parts, farParts;  // the far parts may be missing
  Box bounds;
  Box footprint;        // where a building stands on the ground; empty for anything else
  float solidity = 1;   // its feature size as a fraction of its radius: small for a mast or a wire
  bool isFlat = false;  // barely rises above its origin
  std::vector<StaticLamp> lamps;
  Asset<Texture> skin;  // until resolveMaterials()

  // Reads a model file with its far version and skin, on any thread. Throws an Error if it is missing or damaged.
  static std::shared_ptr<StaticModel> load(const std::string& path);
  // Must follow load(), on the main thread.
  void resolveMaterials();
  // From scene objects, in world space. `model` may be null.
  static std::shared_ptr<StaticModel> of(const List<MeshRenderer*>& renderers, BatchedModel* model);
};

struct StaticInstance {
  std::shared_ptr<const StaticModel> model;
  Matrix transform;
  Color tint;
  float curvature = 0;  // see StaticInstances::Placement

  Vector3 toWorld(Vector3 local) const;
  Box worldBounds() const;
  float radius() const;
};

// Each range's triangles are sorted by the size of the part that they belong to, the largest first. Drawing fewer of
// them with distance is a continuous level of detail.
struct MergedMesh {
  static constexpr int sizeSteps = 20;
  using IndexCounts = std::array<std::size_t, sizeSteps>;  // of the parts at or above each step
  static int sizeStep(float featureSize);

  PackedMesh mesh;  // has one more range than there are materials: the triangles that cast shadows
  List<Asset<Material>> materials;
  std::vector<IndexCounts> indexCounts;  // per range
};

struct MergeSettings {
  bool far = false;          // uses the models' far parts
  float minFeatureSize = 0;  // smaller parts are left out
  Vector3 origin;            // of the merged positions
  Asset<Material> paint;     // the shared material of that name
};
MergedMesh merge(const std::vector<StaticInstance>& instances, const MergeSettings& settings);

}  // namespace platform::drawing
