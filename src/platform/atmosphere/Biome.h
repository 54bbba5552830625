// What a region's ground looks like, for all terrains that lie in it: its soils and crops, how fields are cut, and what
// grows between them. Files stand in assets/landscape/terrain/.
#pragma once

#include "platform/assets/Asset.h"

namespace platform {

struct GroundCover {
  std::string name;
  Color color, spots;    // mixed in spots
  float stones = 0;      // close up, 0: grass, 0.3 to 0.6: bare soil, 0.8: tarmac, 1: gravel
  float water = 0;       // 1: it ripples and mirrors the sky
  float ragged = 0;      // how far its edge strays where a line or an area lays it
  float furrows = 0;     // how much rows of plants or of a plough show, 0 to 1
  float share = 0;       // how much of the open land it takes by itself, in patches
  float patchSize = 25;  // metres
  DESCRIBED_RECORD
};

struct FieldPattern {
  float share = 0;          // of the open land
  Vector2 size{42, 26};     // of one field, in metres
  float yaw = 12;           // degrees
  List<std::string> crops;  // covers; one that stands twice is twice as common
  std::string border;       // what the banks between them are covered with
  DESCRIBED_RECORD
};

// Plants and stones that are scattered over the ground.
struct ScatterRule {
  std::string model;
  List<std::string> on;  // covers
  float perHectare = 100;
  float distance = 60;  // metres from the eye, beyond which none is shown
  float minScale = 0.7f, maxScale = 1.3f;
  float clumps = 0;      // 0: evenly, 1: only in clumps
  float groundTint = 0;  // how much of the ground's colour it takes, 0 to 1
  DESCRIBED_RECORD
};

// What covers mountains from a height above the land around them, in metres.
struct HeightCover {
  std::string cover;
  float from = 0;
  DESCRIBED_RECORD
};

struct Biome : AssetData {
  static std::shared_ptr<Biome> read(const std::string& bytes, const std::string& name);

  List<GroundCover> covers;     // the first is where no other is
  std::string upland, cutting;  // the covers of hillsides and of cut faces; may be empty
  List<HeightCover> heights;    // from the lowest up
  FieldPattern fields;
  List<ScatterRule> scatter;
  DESCRIBED_RECORD

  // Null if there is none.
  const GroundCover* coverNamed(const std::string& name) const;
};

}  // namespace platform
