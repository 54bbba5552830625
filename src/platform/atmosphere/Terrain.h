// The ground: land without an edge, computed from a short description and drawn in rings around the camera, with
// plants and stones scattered on it. Railways, roads, rivers and towns are lines and areas laid over it. All positions
// and heights are relative to the terrain's object.
#pragma once

#include "platform/atmosphere/Biome.h"
#include "platform/drawing/Renderer.h"

namespace platform {

class Heightfield;
class TerrainMesh;
class TerrainScatter;

// Sets the lie of the land around it. Between anchors the values are interpolated.
struct TerrainAnchor {
  Vector3 position;     // the land's mean height there
  float hills = 0;      // amplitude of the rolling ground
  float mountains = 0;  // height of the ridges, which rise some hundred metres away from all anchors
  int biome = 0;        // index into Terrain::biomes; neighbouring anchors differ by one at most
  DESCRIBED_RECORD
};

// A single hill, or with a negative height a valley.
struct TerrainMound {
  Vector2 centre;  // x and z
  Vector2 radii{50, 50};
  float yaw = 0;  // degrees
  float height = 10;
  DESCRIBED_RECORD
};

// Level ground along a line: an embankment, a cutting, a road, a river.
struct FlattenLine {
  List<Vector3> points;
  float width = 5;         // of the level part
  List<float> widths;      // one for each point, in place of `width`
  float slope = 4;         // distance over which it blends into the land
  float grade = 0;         // above 0: the sides are earthworks of this rise per metre, as far out as `slope`
  bool coverOnly = false;  // leaves the heights as they are
  std::string cover;       // empty: as the land is
  DESCRIBED_RECORD
};

// A level rectangle: a yard, a village, a pond.
struct FlattenArea {
  Vector3 centre;
  Vector2 size{10, 10};
  float rounding = 0;  // radius of the corners
  float yaw = 0;       // degrees
  float slope = 4;
  bool coverOnly = false;
  std::string cover;
  DESCRIBED_RECORD
};

class Terrain : public Renderer {
 public:
  Terrain();
  ~Terrain() override;

  List<Asset<Biome>> biomes;
  List<GroundCover> covers;     // for lines and areas, where the biome has no cover of that name
  List<ScatterRule> scatter;    // in every biome, besides its own
  List<TerrainAnchor> anchors;  // none: a plain at height 0
  float hillSize = 65;          // distance between the crests of the rolling ground
  int seed = 1;
  List<TerrainMound> mounds;
  List<FlattenArea> areas;  // later ones lie over earlier ones,
  List<FlattenLine> lines;  // and lines over areas

  // The active ones; quicker than a search of the scenes.
  static const List<Ref<Terrain>>& all() { return all_; }

  // Factors on the number of scattered plants and stones, and on how far they show.
  float detailDensity = 1, detailDistance = 1;

  // Above the object's own height, at a position in the world.
  float heightAt(float x, float z) const;
  // The same as a height in the world.
  float worldHeightAt(float x, float z) const;

  struct Tree {
    std::string model;
    Matrix transform;  // to the world
  };
  // The scattered trees that stand within `range` of any of these world positions, at full density.
  List<Tree> treesNear(const List<Vector3>& positions, float range) const;

  // Call after changing the description.
  void renew();

  Box worldBounds() const override;

  DESCRIBED(Terrain)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  inline static List<Ref<Terrain>> all_;

  void draw(const drawing::View& view, drawing::DrawQueue& queue) override;
  const Heightfield& heightfield() const;

  mutable std::unique_ptr<Heightfield> heightfield_;
  std::unique_ptr<TerrainMesh> mesh_;
  std::unique_ptr<TerrainScatter> scatter_;
};

}  // namespace platform
