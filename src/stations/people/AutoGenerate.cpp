/*
 * Measures the rectangle between two markers, fills it with evenly spaced points and drops those
 * that obstacles cover. Init must run before GetIdlePositions, as the counts start at 0 and would
 * give an empty grid. RemoveOutsideColliderPositions can then narrow a list to the points within
 * boundsCollider.
 */
#include "stations/people/AutoGenerate.h"

#include "platform/drawing/MeshRenderer.h"
#include "platform/space/Collider.h"

DESCRIPTION(AutoGenerate, Component, starting, ending, characterSize, boundsCollider, isTest, isEditor, sampleSphere)

void AutoGenerate::Init() {
  if (characterSize <= 0) throw Error(object().path() + ": characterSize must be above 0");
  // In the generator's own axes. Local positions keep their precision kilometres from the origin.
  const bool areChildren = starting->parent() == &object() && ending->parent() == &object();
  const Vector3 span = areChildren ? (ending->localPosition() - starting->localPosition()) * object().worldScale()
                                   : object().rotation().inverse() * (ending->position() - starting->position());
  signLength = span.x > 0 ? 1 : -1;
  signWidth = span.z > 0 ? 1 : -1;
  lengthSpan = std::abs(span.x);
  widthSpan = std::abs(span.z);
  positionalDifferencex = characterSize;
  positionalDifferencez = 1.5f;
  // Truncating keeps the last point from passing the end marker, and the 1 adds the point at the
  // start. A length of 6.2 m at 1.5 m spacing gives 4 + 1 = 5 points.
  noOfLengthObjects = truncated(lengthSpan / positionalDifferencez) + 1;
  noOfWidthObjects = truncated(widthSpan / positionalDifferencex) + 1;
}

const List<Vector3>& AutoGenerate::GetIdlePositions(const List<Ref<MeshRenderer>>& obstacles) {
  for (const Ref<SceneObject>& sphere : std::exchange(spheres, {}))
    if (sphere) isEditor ? sphere->destroyNow() : sphere->destroy();

  std::vector<Box> taken;
  for (const Ref<MeshRenderer>& obstacle : obstacles)
    if (obstacle) taken.push_back(obstacle->worldBounds());
  // Boxes are widened by half a character and height is ignored. With a size of 0.3, a box from x
  // 2 to 3 blocks x between 1.85 and 3.15 where z overlaps too.
  const auto isTaken = [&, h = characterSize / 2](Vector3 p) {
    return std::ranges::any_of(taken, [&](const Box& box) {
      return box.min.x - h < p.x && p.x < box.max.x + h && box.min.z - h < p.z && p.z < box.max.z + h;
    });
  };
  const Vector3 corner = starting->position(), along = starting->right() * (positionalDifferencez * float(signLength)),
                across = starting->forward() * (positionalDifferencex * float(signWidth));
  for (int row = 0; row < noOfWidthObjects; ++row)
    for (int i = 0; i < noOfLengthObjects; ++i) {
      const Vector3 point = corner + across * float(row) + along * float(i);
      if (isTaken(point)) continue;
      idlePositions.add(point);
      mark(point);
    }
  return idlePositions;
}

List<Vector3> AutoGenerate::RemoveOutsideColliderPositions(const List<Vector3>& positions) {
  List<Vector3> inside;
  for (const Vector3 point : positions)
    if (IsInside(*boundsCollider, point)) {
      inside.add(point);
      mark(point);
    }
  return inside;
}

bool AutoGenerate::IsInside(const Collider& collider, Vector3 point) {
  // For a point inside, the closest point is the point itself; the tolerance is 0.00001 m.
  return squaredLength(collider.closestPoint(point) - point) < 1e-10f;
}

void AutoGenerate::mark(Vector3 point) {
  if (isTest) spheres.add(sampleSphere->copyAt(point, {}, object()));
}
