// The walkable ground of one surface, in that surface's own space. Built in portions, tile by tile, so that no frame
// waits for it. Only for this folder.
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

class WalkGround {
 public:
  // Three corners for each triangle, clockwise from above.
  explicit WalkGround(List<Vector3> triangles);

  // Builds the next tile; true when it was the last.
  bool buildMore();
  bool empty() const { return polygons_ == 0; }

  struct Spot {
    dtPolyRef polygon = 0;
    Vector3 point;
    int island = -1;  // two spots are joined when their islands are the same
  };
  std::optional<Spot> nearest(Vector3 point, Vector3 reach) const;

  // The people on it. Made when the first one comes.
  dtCrowd& crowd();
  // Room for more; everybody has to come in anew.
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
