// The strip of land along a route while its scenery is laid out: what ground is taken, how it is shaped, and what
// stands where. Positions are [distance along the down line, to the right of it] in true metres.
#pragma once

#include "Scenery.h"

class Site {
 public:
  static constexpr float formationLevel = -0.92f;  // the foot of the ballast, from the rails' tops

  struct Placement {
    std::string model;
    Vector2 at;
    float turn = 0;  // degrees from the line's direction
    Vector3 scale{1, 1, 1};
    float up = 0;
    bool onRailLevel = false;  // instead of on the ground
    bool optional = false;     // dropped where the ground turns out to be steep
    bool extra = false;
  };

  explicit Site(const Plan& plan);

  Terrain& terrain() const { return *terrain_; }
  Vector3 worldAt(Vector2 at, float up = 0) const { return plan_.worldAt(at.x, at.y, up); }
  float headingAt(float place) const;
  // The left (-1) or right (1) limit of tracks and platforms; branches don't count.
  float edgeAt(float place, float side) const;
  float centreAt(float place) const { return (edgeAt(place, -1) + edgeAt(place, 1)) / 2; }
  // Makes a straight siding count for the edges.
  void widen(Vector2 centre, float length) { sidings_.push_back({centre, {length / 2, 0}}); }

  void reserve(Vector2 centre, Vector2 size) { taken_.push_back({centre, size / 2}); }
  bool isFree(Vector2 centre, Vector2 size) const;
  // Whether a thing stands in the rectangle, which lies straight in the world however the line curves.
  bool isBuiltOn(Vector2 centre, Vector2 size) const;
  // Whether a point of the world lies within `margin` true metres of water, a river's bed or the railway's formation.
  bool isWetOrLine(Vector3 point, float margin) const;
  void put(const Placement& placement);
  // Only where nothing else is, and clear of the line. Returns whether it was put.
  bool tryPut(Placement placement);
  // The same, but also between tracks that lie far enough apart for it and their masts.
  bool tryPutAmongTracks(const Placement& placement);

  void addArea(const SightPatch& patch, Vector2 centre, Vector2 size);
  void addStreet(Vector2 from, Vector2 to);
  void addMound(Vector2 centre, Vector2 radii, float height);

  // Gives a yard to what would stand in a pond or among crops, and drops what would stand in a river, the sea or,
  // unless it is a vehicle, a road.
  void clearWaterAndRoads();
  // Stands everything on the terrain, once that has its final shape.
  List<Prop> finish() const;

 private:
  struct Footprint {
    Vector2 centre, half;
  };
  struct WorldFootprint {
    Vector2 centre, along, half;  // true metres in x and z; `along` is the direction of half.x
    bool overlaps(const WorldFootprint& other) const;
  };
  WorldFootprint inWorld(Footprint footprint) const;
  const Box& boundsOf(const std::string& model) const;  // in true metres
  Footprint footprintOf(const Placement& placement) const;

  const Plan& plan_;
  Ref<Terrain> terrain_;
  std::vector<Footprint> taken_, sidings_;
  List<Placement> placements_;
  std::vector<WorldFootprint> built_;
  mutable std::map<std::string, Box> bounds_;
};
