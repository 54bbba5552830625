// The lie of a terrain's land, worked out once from its description: how high it is and what covers it. Places are the
// terrain's own x and z. Internal to this folder.
#pragma once

#include "platform/atmosphere/Terrain.h"

namespace platform {

class Heightfield {
 public:
  explicit Heightfield(const Terrain& terrain);

  // From what was measured, as it is drawn; beyond the edge that of the edge.
  float heightAt(Vector2 place) const;
  // Worked out anew, beyond the edge too.
  float shapeAt(Vector2 place) const;

  struct Ground {
    Color color;
    float stones = 0;  // 0: blades and crumbs, 1: pebbles
    int cover = 0;     // of the countryside's
  };
  // Things smaller than a grain (in metres) are left out.
  Ground groundAt(Vector2 place, float grain) const;

  // It is measured in steps, and drawn in square pieces of so many.
  static constexpr int quadsAlongPiece = 48;
  int columns() const { return columns_; }
  int rows() const { return rows_; }

  Vector2 half() const { return half_; }
  float lowest() const { return lowest_; }
  float highest() const { return highest_; }

 private:
  // A line or an area that was flattened.
  struct Level {
    List<Vector3> points;  // none: an area
    Vector3 centre;
    Vector2 half, right;
    float slope = 0;
    int cover = -1;
    Vector2 least, most;  // beyond these it changes nothing

    // How far a place lies outside of what is flat, and how high that is.
    struct Near {
      float outside, height;
    };
    Near near(Vector2 place) const;
    bool reaches(Vector2 place) const {
      return place.x > least.x && place.y > least.y && place.x < most.x && place.y < most.y;
    }
  };

  void add(const FlattenLine& line);
  void add(const FlattenArea& area);
  void measure(const Terrain& terrain);
  float rollingAt(Vector2 place) const;
  float pictureAt(Vector2 place) const;
  void lay(Ground& under, int cover, float amount, Vector2 place, float grain) const;
  void layFields(Ground& under, Vector2 place, float open, float grain) const;

  Asset<Biome> biome_;
  Asset<Texture> heights_;
  float heightRange_;
  Vector2 half_, origin_;
  float hills_, hillSize_, horizonHills_;
  std::uint32_t seed_;
  std::vector<Level> levels_;

  int columns_ = 0, rows_ = 0;
  Vector2 step_;
  std::vector<float> measured_;
  float lowest_ = 0, highest_ = 0;
};

}  // namespace platform
