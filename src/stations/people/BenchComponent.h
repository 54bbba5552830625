// The benches on a station's platforms.
#pragma once

#include "platform/platform.h"

// Which way people sit. A bench is long along its own x axis; "right" faces its +z and "left" its -z.
ENUM(BenchMesh, OneSideRightFace, OneSideLeftFace, OneSideFrontFace, OneSideBackFace, TwoSide)

// One seat: where a person walks before sitting down, and where it sits.
struct BenchInfo {
  Ref<SceneObject> bench;
  Vector3 checkPoint, sitPoint;
  bool isOccupied = false;
  DESCRIBED_RECORD
};

// On an object with a MeshRenderer.
class BenchComponent : public Component {
 public:
  int stationId = 0;
  List<int> platformId;  // it gives seats only if this names no other platform
  BenchMesh benchType = BenchMesh::OneSideRightFace;

  // Two for each side on which people sit; none for front- and back-facing benches.
  List<BenchInfo> seats() const;

  DESCRIBED(BenchComponent)
};

struct BenchRouteData {
  int routeId = 0;  // the city's station id
  List<Ref<BenchComponent>> benchComponents;
};

// A scene's list of its benches. The game does not use it.
class BenchData : public Component {
 public:
  List<Ref<SceneObject>> all_benches, obstacleParents, allParents;

  DESCRIBED(BenchData)
};
