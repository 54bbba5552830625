// The geometry of static scenery, and how many placed copies of it are merged into one mesh. Models are immutable once
// they are made, so loading and merging can run on worker threads.
#pragma once

#include "platform/drawing/BatchedModel.h"
#include "platform/drawing/passes/DrawCallsInternal.h"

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
    bool isClosed = false;  // so its back faces can't be seen
  };
  struct Part {
    std::shared_ptr<const Mesh> mesh;
    Matrix transform;
    bool isNightWindow = false;
    std::vector<Surface> surfaces;  // one per submesh
  };

  std::vector<Part> parts, farParts;  // the far parts may be missing
  Box bounds;
  Box footprint;            // what it shades from above, from the ground to its top; empty for what is flat or thin
  bool isRoof = false;      // a canopy or a tree, which stands on less than it shades
  float solidity = 1;       // its feature size as a fraction of its radius: small for a mast or a wire
  bool isFlat = false;      // barely rises above its origin
  bool isFloodlit = false;  // at night, from its foot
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
  float featureSize() const;  // of the whole; see Mesh::featureSizes
  float radius() const;
};

// The triangles of one instance, or of neighbouring ones: the unit that a view culls.
struct StaticCluster {
  static constexpr int sizeSteps = 20;
  static int sizeStep(float featureSize);

  // The indices of one material, sorted by the size of the part that they belong to, the largest first. Drawing fewer
  // of them with distance is a continuous level of detail.
  struct Run {
    std::size_t material = 0;
    std::uint32_t first = 0;
    std::array<std::uint32_t, sizeSteps> counts{};  // of the parts at or above each step
  };
  // An instance with far parts has a cluster for each level, and a view takes one of them.
  enum class Level { only, near, far };
  static constexpr float smallestLodSize = 2.5f;  // smaller models change level where one of this feature size does

  Box bounds;             // in the world
  float featureSize = 0;  // of its largest instance
  Level level = Level::only;
  bool isFlat = false;
  // The instance's entry in the batch's NearShares, which both its levels have; 0 if it can't fade. The shader gets it
  // from the fourth byte of the normals, negative for the far level.
  std::int8_t fade = 0;
  std::vector<Run> runs;
};

struct MergedMesh {
  PackedMesh mesh;
  List<Asset<Material>> materials;
  std::vector<StaticCluster> clusters;
};

struct MergeSettings {
  bool withNearParts = false;  // besides the far ones; needs a cluster for each instance
  bool stillLeaves = false;    // near ones join the paint too, which saves a draw call
  float clusterSide = 0;       // of the grid cells whose instances form a cluster; 0: each is its own
  float minFeatureSize = 0;    // smaller parts are left out
  Vector3 origin;              // of the merged positions
  Asset<Material> paint;       // the shared material of that name
};
MergedMesh merge(const std::vector<StaticInstance>& instances, const MergeSettings& settings);

}  // namespace platform::drawing
