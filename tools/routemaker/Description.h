// A route in short, as somebody writes it: see tools/routes/README.md.
#pragma once

#include "network/track/PlatformController.h"

ENUM(PlatformSide, none, left, right, both)
ENUM(Line, none, down, up)

struct TrackDescription {
  int platform = 0;  // 0: none, for passing through
  PlatformSide side = PlatformSide::none;
  Line line = Line::none;
  PlatformType kind = PlatformType::passenger;
  float length = 675;
  std::string branch;  // where it leads on to, away from the route
  DESCRIBED_RECORD

  bool facesRight() const { return side == PlatformSide::right || side == PlatformSide::both; }
  bool facesLeft() const { return side == PlatformSide::left || side == PlatformSide::both; }
};

struct PieceDescription {
  float length = 0, left = 0, right = 0, climb = 0;
  DESCRIBED_RECORD
};

struct WayDescription {
  bool single = false;
  List<PieceDescription> pieces;
  std::string region;  // empty: those of its stations
  List<std::string> sights;
  DESCRIBED_RECORD
};

struct StationDescription {
  std::string name;
  std::string sign;  // the name in the script of the land
  int id = 0;
  std::string region, town = "town", building = "hall_cream";
  std::string canopy = "canopy";  // a model in models/station/
  List<std::string> sights;
  List<TrackDescription> tracks;  // from left to right
  WayDescription onwards;
  DESCRIBED_RECORD

  // -1 when it has none.
  int trackOf(Line line) const {
    for (int i = 0; i < tracks.count(); ++i)
      if (tracks[i].line == line) return i;
    return -1;
  }
};

struct RouteDescription {
  int seed = 1;
  List<StationDescription> stations;
  DESCRIBED_RECORD
};
