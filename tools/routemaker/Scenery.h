// The land along a route and all that stands on it, worked out from the route's plan, its description and the kit.
// Positions here are in the world's units.
#pragma once

#include "Kit.h"
#include "Plan.h"
#include "platform/atmosphere/Terrain.h"

struct Prop {
  std::string model;  // below models/
  Vector3 position;
  float yaw = 0;
  Vector3 scale{1, 1, 1};
  int station = 0;     // index of the nearest, with whose city it is loaded
  bool extra = false;  // left out at the lowest detail level
};

// Where coaches hear a bridge or a tunnel.
struct SoundZone {
  bool isTunnel = false;
  Box bounds;
};

// Track workers beside the line.
struct Gang {
  Vector3 position, angles;
  int station = 0;  // index of the nearest
};

struct Scenery {
  Ref<Terrain> terrain;
  List<std::string> biomes;
  List<Prop> props;
  List<SoundZone> zones;
  List<Gang> gangs;
  List<float> sights;        // places along the line, in true metres, of those that the description names
  List<std::string> faults;  // where a track hangs in the air or lies under the ground
};

inline std::string biomeFile(const std::string& biome) { return "landscape/terrain/" + biome + ".json"; }

// An Error says what is wrong with the description.
Scenery planScenery(const Plan& plan, const RouteDescription& route, const Kit& kit);
