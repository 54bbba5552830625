/*
 * Derives the seats of a bench from the size of its mesh and the sides on which people sit.
 */
#include "stations/people/BenchComponent.h"

#include "platform/drawing/MeshRenderer.h"

RECORD_DESCRIPTION(BenchInfo, bench, checkPoint, sitPoint)
DESCRIPTION(BenchComponent, Component, stationId, platformId, benchType)
DESCRIPTION(BenchData, Component, all_benches, obstacleParents, allParents)

List<BenchInfo> BenchComponent::seats() const {
  const Vector3 size = object().find<MeshRenderer>()->mesh->bounds.size();
  const bool low = benchType == BenchMesh::OneSideLeftFace || benchType == BenchMesh::TwoSide,
             high = benchType == BenchMesh::OneSideRightFace || benchType == BenchMesh::TwoSide;
  List<BenchInfo> all;
  // Seats lie a quarter of the length either side of the middle. A two-sided bench 2 m by 0.6 m
  // has them at x ±0.5, with check points at z ±0.3 and sitting points at ±0.15.
  for (const float x : {-size.x / 4, size.x / 4}) {
    const auto seat = [&](float z) {
      all.add({object(), object().toWorld({x, 0, z}), object().toWorld({x, 0, z / 2})});
    };
    if (low) seat(-size.z / 2);
    if (high) seat(size.z / 2);
  }
  return all;
}
