// Draws many copies of one plant or stone by instancing, in one draw call per level of detail: the model, its far
// version, and for trees an impostor. Trees also cast shadows.
#pragma once

#include "platform/drawing/batching/SpritesInternal.h"
#include "platform/drawing/passes/LevelFade.h"

namespace platform {

class ScatterModel {
 public:
  struct Instance {
    Vector3 position;
    float scale = 1;
    std::array<std::uint8_t, 4> ground{};  // the ground's colour there, and how much of it the instance takes on
    float yaw = 0;                         // radians
    // The dithered fraction of its pixels that is drawn. In a cross-fade the finer level has s, the coarser s - 1.
    float share = 1;
  };

  // Returns null, and logs why, if the model can't be read.
  static std::unique_ptr<ScatterModel> load(const std::string& path);

  const Box& bounds() const { return bounds_; }
  bool isTree() const;  // taller than a person

  // For each view: add() the instances in range, positioned in the world, then flush(). `level` is an instance's own: 0
  // for the model, then its coarser versions; -1 while it is hidden.
  void add(Instance instance, drawing::LevelFade& level, float distance, const drawing::View& view,
           drawing::Sprites& sprites);
  void flush(drawing::DrawQueue& queue);

 private:
  struct Level {
    drawing::InstancedMesh mesh;
    Asset<Material> material;
    std::vector<Instance> instances;
  };
  void addLevel(Asset<Mesh> mesh, Asset<Material> material);
  void addGroundShadow(const Instance& instance, float distance, drawing::Sprites& sprites) const;

  Box bounds_;
  float radius_ = 0;
  std::vector<Level> levels_;  // the finest first
  bool hasImpostor_ = false;
};

}  // namespace platform
