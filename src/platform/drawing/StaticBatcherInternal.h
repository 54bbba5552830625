// Scenery that stands still, merged by region. Internal to this folder.
#pragma once

#include <map>
#include <set>
#include <unordered_map>

#include "platform/drawing/BatchedModel.h"
#include "platform/drawing/DrawCallsInternal.h"

namespace platform::drawing {

// One thing of the scenery: a model, or a single mesh.
struct StillThing {
  BatchedModel* whole = nullptr;
  List<MeshRenderer*> parts;
  struct Cell* cell = nullptr;
};

// Many things as one mesh for each material.
class Merged {
 public:
  void draw(const View& view, DrawQueue& queue, const std::vector<const StillThing*>& things, bool far,
            const Box& bounds);
  bool isBuilt() const { return built_; }
  void forget() { *this = {}; }
  long long lastUse = 0;

 private:
  void build(const std::vector<const StillThing*>& things, bool far);
  void add(const Mesh& mesh, const Matrix& place, const List<Asset<Material>>& materials, bool far);

  struct Bundle {
    std::shared_ptr<Mesh> mesh = std::make_shared<Mesh>();
    List<Asset<Material>> materials;
    MeshDrawCalls pieces;
  };
  Bundle bundles_[2];  // without and with places in pictures
  bool built_ = false;
};

struct Cell {
  std::set<StillThing*> things;
  struct Block* block = nullptr;
  Box bounds;
  Merged near, far;
};

// Some cells of things that are about equally large. From afar a block is one mesh.
struct Block {
  std::map<std::pair<int, int>, Cell> cells;
  Box bounds;
  float radius = 0;  // of one of its things
  float detail = 1;  // see StaticScenery
  Merged far;
};

class StaticBatcher {
 public:
  static StaticBatcher& all();

  void take(BatchedModel& model);
  void take(MeshRenderer& renderer);
  // A thing is no longer still: its parts are back on the stage.
  void release(const Component& part);
  void draw(const View& view, DrawQueue& queue);

 private:
  void put(std::unique_ptr<StillThing> thing, const Box& bounds);
  void drawBlock(Block& block, const View& view, DrawQueue& queue);

  std::map<std::array<int, 4>, Block> blocks_;  // size class, detail, x, z
  std::unordered_map<const Component*, StillThing*> thingOf_;
  std::unordered_map<StillThing*, std::unique_ptr<StillThing>> things_;
};

}  // namespace platform::drawing
