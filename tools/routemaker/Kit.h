// What scenery is made from: the regions and sights of tools/routes/kit/. Lengths are true metres; see
// tools/routes/README.md.
#pragma once

#include "platform/platform.h"

// The models that can play one part, such as "$house". One that is listed twice is twice as common.
struct Role {
  std::string name;
  List<std::string> models;
  DESCRIBED_RECORD
};

struct Region {
  std::string name;  // its biome is landscape/terrain/<name>.json, unless it is like another
  std::string like;  // a region whose biome it has, and whose roles and sights where it names none
  float hills = 3, mountains = 0;
  List<Role> roles;
  // Sights that follow one another all through it: beside the line, out in the fields, and on the skyline.
  List<std::string> nearby, distant, skyline;
  DESCRIBED_RECORD
};

// Positions within a sight are [along the line, out from it].
struct SightPatch {
  std::string cover;
  Vector2 at, size;
  float rounding = 0;
  float slope = 0;        // above 0: the ground is levelled, and blends into the land over this distance
  float level = -2;       // of levelled ground, from the rails' tops
  bool follows = false;   // bends with the line
  bool reserved = false;  // nothing is put there by chance
  DESCRIBED_RECORD
};

struct SightThing {
  std::string model;  // below models/, or a role
  Vector2 at;
  int count = 1;
  Vector2 step;    // from one to the next, in a row
  Vector2 spread;  // or the size of the rectangle over which they are scattered
  float turn = 0;  // degrees; 0 faces the line
  float scale = 1;
  float up = 0;
  bool onRailLevel = false;  // instead of on the ground
  DESCRIBED_RECORD
};

struct SightMound {
  Vector2 at, radii;
  float height = 0;
  DESCRIBED_RECORD
};

ENUM(Crossing, none, river, viaduct, tunnel)

struct Sight {
  std::string name;
  bool centred = false;  // "out" counts from the middle of the line instead of from its outermost track
  Vector2 size;          // the free ground that it needs around [0, 0]; only for those that a region lays
  List<SightMound> mounds;
  List<SightPatch> patches;
  List<SightThing> things;

  // What carries the line across it.
  Crossing crossing = Crossing::none;
  std::string span;
  float spanLength = 25;
  int spans = 0;
  float waterShare = 0.7f;  // of a river's bed
  DESCRIBED_RECORD
};

struct TownSize {
  std::string name;
  float reach = 700, depth = 150;  // along the line from the station's middle, and out from it
  float tallShare = 0;             // of its buildings
  DESCRIBED_RECORD
};

struct Kit {
  List<Role> roles;  // for regions that name no models of their own
  List<Region> regions;
  List<TownSize> towns;
  List<Sight> sights;
  DESCRIBED_RECORD
};

// An Error names what there is to choose from.
template <class Entry>
const Entry& entryNamed(const List<Entry>& entries, const std::string& name, const std::string& kind) {
  std::string names;
  for (const Entry& entry : entries) {
    if (entry.name == name) return entry;
    names += (names.empty() ? "" : ", ") + entry.name;
  }
  throw Error("There is no " + kind + " \"" + name + "\"; there are: " + names);
}
