// One surface's Recast navigation mesh, in its local space. Built tile by tile over several frames. Internal to this
// folder.
#pragma once

#include <DetourCrowd.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include <memory>
#include <optional>
#include <vector>

#include "platform/basics/List.h"
#include "platform/basics/Maths.h"

namespace platform {

class NavMesh {
 public:
  // Three vertices per triangle, clockwise from above.
  explicit NavMesh(List<Vector3> triangles);

  // Builds the next tile. Returns true when all are done.
  bool buildNextTile();
  bool empty() const { return polygons_ == 0; }

  struct Spot {
    dtPolyRef polygon = 0;
    Vector3 point;
    int island = -1;  // connected component: spots on the same island can reach each other
  };
  std::optional<Spot> nearest(Vector3 point, Vector3 reach) const;

  // The Detour crowd, created on first use.
  dtCrowd& crowd();
  // Replaces the crowd with a larger one. All agents must be added again.
  void enlargeCrowd();

 private:
  void buildTile(int x, int z);
  void findIslands();

  List<Vector3> triangles_;
  Box bounds_;
  int columns_ = 0, rows_ = 0, next_ = 0;
  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_{dtAllocNavMesh(), dtFreeNavMesh};
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};
  std::vector<std::vector<int>> islands_;  // by tile and polygon
  std::unique_ptr<dtCrowd, void (*)(dtCrowd*)> crowd_{nullptr, dtFreeCrowd};
  int polygons_ = 0, crowdSize_ = 32;
};

}  // namespace platform
