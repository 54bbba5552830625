// A terrain's description made ready for queries: how high the land is and what covers it. Positions are the terrain's
// own x and z. It never changes, so any thread may ask. Only for this folder.
#pragma once

#include <span>

#include "platform/atmosphere/Terrain.h"

namespace platform {

class Heightfield {
 public:
  static constexpr float finestCell = 2;  // distance between the vertices of the nearest ring

  explicit Heightfield(const Terrain& terrain);

  struct Relief {
    float height = 0;
    float upland = 0;  // how far mountains and mounds lift the land here
    float cut = 0;     // how much earthworks took away
    float biome = 0;   // interpolated index
  };
  // For a grid with cells of this size: earthworks widen with it, so that no coarse triangle buries a track.
  Relief reliefAt(Vector2 position, float cell = finestCell) const;
  // On the triangles of the nearest ring.
  float heightAt(Vector2 position) const;

  struct Ground {
    Color color;
    float stones = 0, water = 0;
    float clearance = INFINITY;  // distance from the nearest earthworks' level part
    const Biome* biome = nullptr;
    const GroundCover* cover = nullptr;  // the prevailing one
  };
  // Leaves out what is smaller than a texel of this size.
  Ground groundAt(Vector2 position, float texel, const Relief& relief) const;

 private:
  // What the segments of one line, or an area, have in common.
  struct Feature {
    float slope = 0, grade = 0;
    bool coverOnly = false;
    std::vector<const GroundCover*> covers;  // by biome; null where it leaves the cover alone
  };
  // A rounded rectangle; a line's segment is one without a width of its own.
  struct Segment {
    int feature = 0;
    Vector2 start, direction;
    float length = 0, halfWidth = 0;
    Vector2 radii, heights;  // at its start and its end
  };
  struct Nearest {
    float outside, height;  // distance from the level part, negative within; the height of that part
  };
  struct Mound {
    TerrainMound shape;
    Vector2 right;
  };
  // A biome's covers, looked up by name once.
  struct Palette {
    Asset<Biome> biome;
    const GroundCover *border = nullptr, *upland = nullptr, *cutting = nullptr;
    std::vector<const GroundCover*> crops;
    std::vector<std::pair<const GroundCover*, float>> heights;
    Vector2 fieldRight;
  };

  void addPalette(const Asset<Biome>& biome);
  void addFeature(float slope, float grade, bool coverOnly, const std::string& cover);
  void add(const FlattenLine& line);
  void add(const FlattenArea& area);
  void buildIndex();
  // Calls visit(feature, nearest) for each feature that reaches the position, in order.
  template <class Visit>
  void forFeaturesAt(Vector2 position, Visit visit) const;

  Relief naturalReliefAt(Vector2 position) const;
  void layFields(Ground& ground, const Palette& palette, Vector2 world, float open, float texel, float spots) const;

  Vector2 origin_;
  float hillSize_;
  std::uint32_t seed_;
  std::vector<TerrainAnchor> anchors_;
  std::vector<Mound> mounds_;
  std::vector<GroundCover> covers_;
  std::vector<Palette> palettes_;
  std::vector<Feature> features_;
  std::vector<Segment> segments_;

  // The segments that reach each cell of a grid.
  Vector2 indexCorner_;
  int indexColumns_ = 0, indexRows_ = 0;
  std::vector<std::vector<int>> index_;
};

}  // namespace platform
