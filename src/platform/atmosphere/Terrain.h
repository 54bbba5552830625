// The ground: gentle land made from a short description, with plants and stones strewn around the eye. It is flattened
// where railways, roads and houses need it. Terrains of the same countryside and seed that lie side by side fit.
#pragma once

#include "platform/atmosphere/Biome.h"
#include "platform/drawing/Renderer.h"

namespace platform {

class Heightfield;
class TerrainMesh;
class TerrainScatter;

// Flat ground along a line: an embankment, a cutting, a road. Heights and places are the terrain's own.
struct FlattenLine {
  List<Vector3> points;
  float width = 10;   // of what is flat
  float slope = 8;    // metres in which it goes over into the land
  std::string cover;  // none: as the land is
  DESCRIBED_RECORD
};

// A flat rectangle: a yard, a village, fields made by hand.
struct FlattenArea {
  Vector3 centre;
  Vector2 size{20, 20};
  float yaw = 0;  // degrees
  float slope = 8;
  std::string cover;
  DESCRIBED_RECORD
};

class Terrain : public Renderer {
 public:
  Terrain();
  ~Terrain() override;

  Asset<Biome> biome;
  Vector2 size{300, 300};  // around the object's place
  float spacing = 2;       // metres between two measured heights
  float hills = 5;         // how high they are
  float hillSize = 65;     // and how far apart
  int seed = 1;
  Asset<Texture> heights;  // a picture of the whole, added to the hills: black is 0, white is heightRange
  float heightRange = 50;
  List<FlattenLine> lines;
  List<FlattenArea> areas;  // later ones, and areas, lie over earlier ones
  float horizon = 0;        // simple land all around, up to this distance from the middle; 0: none
  float horizonHills = 10;

  // Plants and stones: how many of those that the countryside asks for, and how far they show.
  float detailDensity = 1, detailDistance = 1;

  // Above the object's own height, at a place in the world; outside of the terrain that of its edge.
  float heightAt(float x, float z) const;
  // The same as a height in the world.
  float worldHeightAt(float x, float z) const;

  // After its description was changed.
  void renew();

  Box worldBounds() const override;

  DESCRIBED(Terrain)

 private:
  void draw(const drawing::View& view, drawing::DrawQueue& queue) override;
  const Heightfield& land() const;

  mutable std::unique_ptr<Heightfield> land_;
  std::unique_ptr<TerrainMesh> surface_;
  std::unique_ptr<TerrainScatter> undergrowth_;
};

}  // namespace platform
