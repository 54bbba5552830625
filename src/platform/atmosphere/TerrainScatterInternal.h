// Plants and stones strewn over a terrain, where its countryside has them. They appear around the eye and are always
// the same at the same place. Internal to this folder.
#pragma once

#include <map>

#include "platform/atmosphere/Heightfield.h"
#include "platform/atmosphere/InstancedMeshInternal.h"

namespace platform {

class TerrainScatter {
 public:
  TerrainScatter(const Terrain& terrain, const Heightfield& land);

  void draw(const drawing::View& view, drawing::DrawQueue& queue, Vector3 origin, float density, float distance);

 private:
  struct One {
    Vector3 place;
    float size;
    std::array<std::uint8_t, 4> ground;  // the colour below it, and how much of that it takes over
  };
  using Ones = std::vector<One>;
  // Those of one mesh that are drawn together.
  struct Crowd {
    Asset<Mesh> mesh;
    List<Asset<Material>> materials;
    Ones ones;
    InstancedMesh manifold{{Ogre::VET_FLOAT4, Ogre::VET_UBYTE4_NORM}};

    void load(const std::string& model);
    void draw(drawing::DrawQueue& queue);
  };
  // One kind.
  struct Kind {
    ScatterRule rule;
    std::map<std::pair<int, int>, Ones> cells;  // those that the eye came near to
    Crowd near, far;
  };

  const Ones& cell(Kind& kind, int column, int row, float side);
  void gather(Kind& kind, const drawing::View& view, Vector3 origin, float density, float reach);

  const Heightfield& land_;
  Asset<Biome> biome_;
  std::vector<std::unique_ptr<Kind>> kinds_;
  int seed_;
  float horizon_, horizonHills_;
};

}  // namespace platform
