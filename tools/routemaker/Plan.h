// Where a route's tracks, switches and signals lie, worked out from its description. All places are distances along the
// down line from the route's start, in true metres; Plan::worldAt turns them into the world's units.
#pragma once

#include "Alignment.h"
#include "Description.h"
#include "platform/basics/WorldScale.h"

struct PlannedTrack {
  std::string name;
  float from = 0, to = 0;
  float right = 0;  // of the down line
  struct Shift {
    float from, to, by;
  };
  List<Shift> shifts;               // where it moves sideways
  float branchesAt = 0, curve = 0;  // from there on it turns away for good; in 1/radius, to the right

  float rightAt(float place) const;
};

// Its first end is the one nearer to the route's start.
struct PlannedSwitch {
  std::string name;
  std::array<int, 2> tracks;
  std::array<float, 2> places;
  std::array<bool, 2> trackEnds;  // behind it: every train must take the switch
};

// The way of a switch from one track to the other: a share of it, and of the distance between them.
inline float gently(float share) { return share * share * (3 - 2 * share); }

struct PlannedItem {
  std::string name;
  int track;
  float place;
};
struct PlannedSignal : PlannedItem {
  Direction direction;
};
struct PlannedBoard : PlannedItem {
  Direction direction;  // of the trains that read it
  int limit;            // km/h, or SpeedLimitController::bufferStop
  bool forStoppingTrains = false;
};
struct PlannedPlatform {
  int station, number, track;
  std::string name;
  PlatformType kind;
  PlatFormPosition side;  // for trains that run forward
  float from, to;

  // Where the head of a train should come to rest.
  float stop(Direction direction) const { return direction == Direction::forward ? to - stopInset : from + stopInset; }
  static constexpr float stopInset = 30;
};

// What people stand on: between two tracks it serves both.
struct PlannedSurface {
  std::string name, sign;
  float right, from, to;

  // As shares of its length: three roofs of whole 12.5 m bays, and a footbridge in each gap between them.
  static constexpr std::array<Vector2, 3> roofs{
      {{5 / 54.0f, 15 / 54.0f}, {17 / 54.0f, 37 / 54.0f}, {39 / 54.0f, 49 / 54.0f}}};
  static constexpr std::array<float, 2> footbridges{16 / 54.0f, 38 / 54.0f};
  bool isRoofed(float place) const {
    const float share = (place - from) / (to - from);
    return std::ranges::any_of(roofs, [&](Vector2 roof) { return share > roof.x - 0.002f && share < roof.y + 0.002f; });
  }
};

struct Plan {
  Alignment alignment;
  List<PlannedTrack> tracks;
  List<PlannedSwitch> switches;
  List<PlannedSignal> signals;
  List<PlannedBoard> boards;
  List<PlannedItem> blocks;
  List<PlannedPlatform> platforms;
  List<PlannedSurface> surfaces;
  List<float> stations;  // their middles
  List<Vector2> ways;    // from one station's last switch to the next one's first
  float length = 0;

  // The one place where true metres become the world's units. `up` counts from the rails' tops.
  Vector3 worldAt(float place, float right, float up = 0) const {
    return (alignment.at(place, right) + Vector3{0, up, 0}) * unitsPerTrueMetre;
  }
  // Whether something can stand there without a train touching it.
  bool isClear(float place, float right) const;
  bool isOnSurface(float place, float right) const;
};

// An Error says what is wrong with the description.
Plan planRoute(const RouteDescription& route);
