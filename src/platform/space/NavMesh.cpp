/*
 * Turns loose triangles into a Detour navigation mesh, with Recast building one square tile per
 * call so that the work can be spread over many frames. The constructor lays the tile grid over
 * the bounds, and each buildNextTile() rasterizes the triangles around one tile and adds the
 * resulting polygons. After the last tile the triangles are dropped, the query is set up and
 * connected polygons get a common island number; nearest() depends on both. The crowd is made on
 * demand over the same mesh.
 */
#include "platform/space/NavMesh.h"

#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include <cstring>

#include "platform/basics/Error.h"

namespace platform {

namespace {

// Agent dimensions, in world units and degrees.
constexpr float agentHeight = 0.9f, agentRadius = 0.1f, highestStep = 0.11f, steepest = 45;
constexpr float cell = 0.075f, cellHeight = 0.01f;
constexpr int tileCells = 100;
// 100 cells of 0.075 make a tile 7.5 units wide.
constexpr float tileSize = tileCells * cell;
// 0.1 / 0.075 is cut to 1, so the border is 4 cells, or 0.3 units.
constexpr int border = static_cast<int>(agentRadius / cell) + 3;  // so that neighbouring tiles meet

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

// Detour samples velocities around the wanted one, here in 5 directions on 2 rings and in 2
// passes, and takes the one with the least penalty. The weights balance straying from the wanted
// or current velocity, the choice of side and an early collision.
dtObstacleAvoidanceParams avoidance() {
  dtObstacleAvoidanceParams params{};
  params.velBias = 0.4f;
  params.weightDesVel = 2;
  params.weightCurVel = 0.75f;
  params.weightSide = 0.75f;
  params.weightToi = 2.5f;
  params.horizTime = 2.5f;
  params.gridSize = 33;
  params.adaptiveDivs = 5;
  params.adaptiveRings = 2;
  params.adaptiveDepth = 2;
  return params;
}

}  // namespace

NavMesh::NavMesh(List<Vector3> triangles) : triangles_(std::move(triangles)) {
  for (Vector3 corner : triangles_) bounds_.add(corner);
  Vector3 size = bounds_.size();
  // A surface without extent still gets one tile.
  columns_ = std::max(1, roundedUp(size.x / tileSize));
  rows_ = std::max(1, roundedUp(size.z / tileSize));
  // Multiplied in 64 bits, since the product of two large counts could overflow an int.
  if (static_cast<long long>(columns_) * rows_ > 1 << 14) throw Error("A walk surface of more than 2 km square");

  dtNavMeshParams params{};
  std::memcpy(params.orig, &bounds_.min, sizeof params.orig);
  params.tileWidth = params.tileHeight = tileSize;
  params.maxTiles = columns_ * rows_;
  // A 32-bit polygon reference holds salt, tile and polygon, and Detour insists on 10 bits of
  // salt. That leaves 22 bits for the other two: with the full 16384 tiles (14 bits) the limit
  // stays at 256 polygons (8 bits), while small surfaces get up to 16384 per tile.
  params.maxPolys = 1 << 8;
  while (params.maxPolys < 1 << 14 && params.maxTiles * params.maxPolys * 2 < 1 << 22) params.maxPolys *= 2;
  if (dtStatusFailed(mesh_->init(&params))) throw Error("A walk surface that can't be built");
  islands_.resize(static_cast<std::size_t>(params.maxTiles));
}

bool NavMesh::buildNextTile() {
  if (next_ < columns_ * rows_) {
    // Goes row by row: with 3 columns, tile 7 is column 1 of row 2.
    buildTile(next_ % columns_, next_ / columns_);
    ++next_;
  }
  if (next_ < columns_ * rows_) return false;
  triangles_ = {};
  query_->init(mesh_.get(), 2048);
  // Links across a tile border exist only once both tiles are in the mesh, so this has to wait for
  // the last one.
  findIslands();
  return true;
}

void NavMesh::buildTile(int column, int row) {
  constexpr float margin = border * cell;
  Box area = bounds_;
  // Column 1 reaches from 7.2 to 15.3 beyond the minimum: its own 7.5 units and 0.3 on either
  // side.
  area.min.x = bounds_.min.x + static_cast<float>(column) * tileSize - margin;
  area.min.z = bounds_.min.z + static_cast<float>(row) * tileSize - margin;
  area.max.x = area.min.x + tileSize + 2 * margin;
  area.max.z = area.min.z + tileSize + 2 * margin;
  std::vector<float> vertices;
  Box heights;
  for (std::size_t i = 0; i < triangles_.size(); i += 3) {
    Box triangle;
    for (std::size_t corner = 0; corner < 3; ++corner) triangle.add(triangles_.data()[i + corner]);
    // Compared from above only. A triangle across a border goes into each tile it touches.
    if (triangle.max.x < area.min.x || triangle.min.x > area.max.x || triangle.max.z < area.min.z ||
        triangle.min.z > area.max.z)
      continue;
    heights.add(triangle);
    // Reads the three corners as nine consecutive floats.
    const auto* coordinates = &triangles_.data()[i].x;
    vertices.insert(vertices.end(), coordinates, coordinates + 9);
  }
  if (vertices.empty()) return;
  area.min.y = heights.min.y;  // Recast stores heights relative to the minimum, in a limited range
  area.max.y = heights.max.y;
  int count = static_cast<int>(vertices.size() / 9);
  std::vector<int> indices(static_cast<std::size_t>(count) * 3);
  for (std::size_t i = 0; i < indices.size(); ++i) indices[i] = static_cast<int>(i);
  std::vector<unsigned char> areas(static_cast<std::size_t>(count), 0);

  rcContext context(false);
  const int width = tileCells + 2 * border;
  // 90 cells of headroom, rounded up, and 11 cells of step, rounded down.
  const int room = static_cast<int>(std::ceil(agentHeight / cellHeight)),
            step = static_cast<int>(highestStep / cellHeight);
  Owned<rcHeightfield> solid(rcAllocHeightfield(), rcFreeHeightField);
  Owned<rcCompactHeightfield> open(rcAllocCompactHeightfield(), rcFreeCompactHeightfield);
  Owned<rcContourSet> contours(rcAllocContourSet(), rcFreeContourSet);
  Owned<rcPolyMesh> polygons(rcAllocPolyMesh(), rcFreePolyMesh);
  Owned<rcPolyMeshDetail> heightsOfPolygons(rcAllocPolyMeshDetail(),
                                            rcFreePolyMeshDetail);  // the detail mesh gives accurate heights
  // Marks the faces that point up and slope less than 45 degrees. The others keep area 0 but are
  // rasterized all the same, so they still block the way.
  rcMarkWalkableTriangles(&context, steepest, vertices.data(), count * 3, indices.data(), count, areas.data());
  bool fine = rcCreateHeightfield(&context, *solid, width, width, &area.min.x, &area.max.x, cell, cellHeight) &&
              rcRasterizeTriangles(&context, vertices.data(), areas.data(), count, *solid, step);
  if (!fine) return;
  // Lets low obstacles such as kerbs count as floor, then takes out ledges and floor without
  // headroom. The first filter would undo the work of the second, so it has to run before it.
  rcFilterLowHangingWalkableObstacles(&context, step, *solid);
  rcFilterLedgeSpans(&context, room, step, *solid);
  rcFilterWalkableLowHeightSpans(&context, room, *solid);
  // Each stage needs the one before, and the first failure ends the chain. The floor shrinks by
  // one cell at its edges, so that an agent's centre keeps off the walls, and isolated regions
  // under 8 cells are dropped.
  fine = rcBuildCompactHeightfield(&context, room, step, *solid, *open) &&
         rcErodeWalkableArea(&context, static_cast<int>(agentRadius / cell), *open) &&
         rcBuildLayerRegions(&context, *open, border, 8) && rcBuildContours(&context, *open, 1.3f, 0, *contours) &&
         rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *polygons) &&
         rcBuildPolyMeshDetail(&context, *polygons, *open, 6 * cell, 2 * cellHeight, *heightsOfPolygons);
  if (!fine || polygons->npolys == 0) return;
  polygons_ += polygons->npolys;
  // The default query filter skips polygons without any flag, so each needs at least one.
  std::fill_n(polygons->flags, polygons->npolys, static_cast<unsigned short>(1));

  dtNavMeshCreateParams params{};
  params.verts = polygons->verts;
  params.vertCount = polygons->nverts;
  params.polys = polygons->polys;
  params.polyAreas = polygons->areas;
  params.polyFlags = polygons->flags;
  params.polyCount = polygons->npolys;
  params.nvp = polygons->nvp;
  params.detailMeshes = heightsOfPolygons->meshes;
  params.detailVerts = heightsOfPolygons->verts;
  params.detailVertsCount = heightsOfPolygons->nverts;
  params.detailTris = heightsOfPolygons->tris;
  params.detailTriCount = heightsOfPolygons->ntris;
  params.tileX = column;
  params.tileY = row;
  // Unlike `area`, this box leaves out the border, so neighbouring tiles join edge to edge.
  std::memcpy(params.bmin, polygons->bmin, sizeof params.bmin);
  std::memcpy(params.bmax, polygons->bmax, sizeof params.bmax);
  params.walkableHeight = agentHeight;
  params.walkableRadius = agentRadius;
  params.walkableClimb = highestStep;
  params.cs = cell;
  params.ch = cellHeight;
  params.buildBvTree = true;
  unsigned char* data = nullptr;
  int size = 0;
  // The mesh takes ownership of the data only if it accepts the tile; otherwise it is freed here.
  if (dtCreateNavMeshData(&params, &data, &size) &&
      dtStatusFailed(mesh_->addTile(data, size, DT_TILE_FREE_DATA, 0, nullptr)))
    dtFree(data);
}

void NavMesh::findIslands() {
  const dtNavMesh& mesh = *mesh_;
  std::vector<dtPolyRef> waiting;
  int count = 0;
  for (int t = 0; t < mesh.getMaxTiles(); ++t) {
    const dtMeshTile* tile = mesh.getTile(t);
    if (tile->header)
      islands_[static_cast<std::size_t>(t)].assign(static_cast<std::size_t>(tile->header->polyCount), -1);
  }
  auto islandOf = [&](dtPolyRef polygon) -> int& {
    return islands_[mesh.decodePolyIdTile(polygon)][mesh.decodePolyIdPoly(polygon)];
  };
  for (int t = 0; t < mesh.getMaxTiles(); ++t) {
    const dtMeshTile* tile = mesh.getTile(t);
    for (int p = 0; tile->header && p < tile->header->polyCount; ++p) {
      waiting.push_back(mesh.getPolyRefBase(tile) | static_cast<dtPolyRef>(p));
      // Already labelled from an earlier start: emptying the list skips the flood fill.
      if (islandOf(waiting.back()) >= 0) waiting.clear();
      for (; !waiting.empty();) {
        dtPolyRef polygon = waiting.back();
        waiting.pop_back();
        // A polygon can be queued by several neighbours before its turn comes.
        if (islandOf(polygon) >= 0) continue;
        islandOf(polygon) = count;
        const dtMeshTile* at = nullptr;
        const dtPoly* shape = nullptr;
        mesh.getTileAndPolyByRefUnsafe(polygon, &at, &shape);
        for (unsigned link = shape->firstLink; link != DT_NULL_LINK; link = at->links[link].next)
          if (at->links[link].ref) waiting.push_back(at->links[link].ref);
      }
      // Counts up for labelled polygons too, so the numbers have gaps; only their equality
      // matters. If polygons 0 and 1 are linked and 2 is apart, they get 0, 0 and 2.
      ++count;
    }
  }
}

std::optional<NavMesh::Spot> NavMesh::nearest(Vector3 point, Vector3 reach) const {
  // Turns down far points cheaply, before the query runs.
  Box around = bounds_;
  around.min = around.min - reach;
  around.max = around.max + reach;
  if (!around.contains(point)) return {};
  Spot spot;
  dtQueryFilter filter;
  query_->findNearestPoly(&point.x, &reach.x, &filter, &spot.polygon, &spot.point.x);
  // The query also succeeds when it finds nothing, and then leaves the polygon 0.
  if (!spot.polygon) return {};
  spot.island = islands_[mesh_->decodePolyIdTile(spot.polygon)][mesh_->decodePolyIdPoly(spot.polygon)];
  return spot;
}

dtCrowd& NavMesh::crowd() {
  if (crowd_) return *crowd_;
  crowd_.reset(dtAllocCrowd());
  if (!crowd_->init(crowdSize_, 0.5f, mesh_.get())) throw Error("No memory for a crowd");
  dtObstacleAvoidanceParams params = avoidance();
  // Agents use set 0 unless their parameters name another.
  crowd_->setObstacleAvoidanceParams(0, &params);
  return *crowd_;
}

void NavMesh::enlargeCrowd() {
  // The next crowd() call allocates the new one. Agent indices of the old crowd mean nothing in
  // it.
  crowdSize_ *= 2;
  crowd_.reset();
}

}  // namespace platform
