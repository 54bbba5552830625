// Metadata of a route's scenery.
#pragma once

#include "platform/platform.h"

class TrackSet : public Component {
 public:
  // The three field names are repeated in the DESCRIPTION in TrackSet.cpp, so rename them
  // together.
  List<Ref<SceneObject>> high_terrains;
  List<int> sectors, stations;

  DESCRIBED(TrackSet)
};

class TrackSetData : public Component {
 public:
  List<int> stationIDs;

  DESCRIBED(TrackSetData)
};
