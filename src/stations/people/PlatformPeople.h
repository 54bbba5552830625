// Where people stand, sit and walk on one platform.
#pragma once

#include "platform/platform.h"

// One seat: where a person walks before sitting down, and where it sits.
struct BenchInfo {
  Ref<SceneObject> bench;
  Vector3 checkPoint, sitPoint;
  bool isOccupied = false;
  DESCRIBED_RECORD
};

// stand-in: the spots are written down, and the people below its object are there from the start; finding spots, and
// who comes and goes, comes with the stations
class PlatformPeople : public Component {
 public:
  List<Vector3> peoplePositions;  // where nobody stands yet
  List<BenchInfo> benchInfos;

  void CreatePointsInPlatform() {}

  DESCRIBED(PlatformPeople)

 protected:
  void onStart() override;
};
