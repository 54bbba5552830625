/*
 * Lays the points of an area, chains them through nextTargetPoint and steps the inhabitants. The
 * subclasses' layPoints fill the list without linking it; StartAIMovement then links the points
 * and hands out the starting ones, and MyUpdate does nothing until that has happened. The chain
 * follows the order of the list, so whatever reorders the list changes the route and has to call
 * link() afterwards.
 */
#include "mapview/life/RoamingArea.h"

#include "core/utilities/CommonFunctions.h"
#include "mapview/life/MiniMapRoamingAI.h"
#include "mapview/life/MinimapAIManager.h"
#include "platform/space/Raycast.h"

RECORD_DESCRIPTION(AIPoint, position, terrain, parentRoamingAreaHashCode)
DESCRIPTION(IAIRoamingArea, Component, hashCode, points, _miniMapRoamingAIs)
DESCRIPTION(BoxColliderAIRoamingArea, IAIRoamingArea)
DESCRIPTION(SplineAIRoamingArea, IAIRoamingArea)

// Points -------------------------------------------------------------------------------------------------------------

Vector3 onTerrain(const Terrain& terrain, Vector3 position) {
  // The sampled height is local to the terrain's object, so toWorld turns it into a world height;
  // x and z stay as given.
  const float height = terrain.heightAt(position.x, position.z);
  return {position.x, terrain.object().toWorld({0, height, 0}).y, position.z};
}

AIPoint* AIPoint::ReverseLinkedPoints() const {
  return MinimapAIManager::instance->GetAIRoamingArea(parentRoamingAreaHashCode)->ReverseLinkedPoints();
}

std::string AIPoint::ToString() const {
  const auto yes = [](bool value) { return value ? "True\n" : "False\n"; };
  const std::string place = "(" + text(position.x) + ", " + text(position.y) + ", " + text(position.z) + ")";
  return "AI Point\n\tposition : " + place + "\n\t is Occupied : " + yes(isOccuppied) +
         "\t Has next target point : " + yes(nextTargetPoint != nullptr) +
         "\t Has terrain : " + yes(terrain != nullptr);
}

// Living in an area --------------------------------------------------------------------------------------------------

void IAIRoamingArea::link() {
  for (int i = 0; i < points.count(); ++i) {
    points[i]->isOccuppied = false;
    // Of four points, the last one (i = 3) leads to (3 + 1) % 4 = 0 in a ring. On an open path
    // next is 4, which is out of range, so the chain ends in null.
    const int next = isRing() ? (i + 1) % points.count() : i + 1;
    points[i]->nextTargetPoint = next < points.count() ? points[next].get() : nullptr;
  }
}

int IAIRoamingArea::inhabitants() const { return std::min(_miniMapRoamingAIs.count(), points.count()); }

void IAIRoamingArea::StartAIMovement() {
  if (_miniMapRoamingAIs.empty()) return;
  link();
  for (int i = 0; i < inhabitants(); ++i) _miniMapRoamingAIs[i]->SetRunningState(points[i].get());
  _running = true;
}

void IAIRoamingArea::MyUpdate() {
  if (!_running) return;
  for (int i = 0; i < inhabitants(); ++i) _miniMapRoamingAIs[i]->MyUpdate();
}

// Turns the shared list itself round, so the way changes for every inhabitant, and link() frees
// all points. Of A, B, C it makes C, B, A and returns B, the point to go to from the end C. On an
// open path with one point the result is null.
AIPoint* IAIRoamingArea::ReverseLinkedPoints() {
  if (points.empty()) return nullptr;
  std::ranges::reverse(points);
  link();
  return points.front()->nextTargetPoint;
}

// Laying points ------------------------------------------------------------------------------------------------------

void BoxColliderAIRoamingArea::layPoints(BoxCollider& box, float spacing, const Ref<Terrain>& terrain,
                                         const Ref<Collider>& meshCollider) {
  constexpr float rayHeight = 100, rayLength = 1000;
  const Box bounds = box.bounds();
  points.clear();
  const auto lay = [&](Vector3 position) { points.add(Shared<AIPoint>::make(position, hashCode, terrain)); };
  const auto forEachPlace = [&](auto visit) {
    // Starts one spacing inside the box and stops before the far side: from 0 to 10 with spacing
    // 3, the places are 3, 6 and 9. The spacing must be above zero, or the loop would not advance.
    for (float x = bounds.min.x + spacing; x < bounds.max.x; x += spacing)
      for (float z = bounds.min.z + spacing; z < bounds.max.z; z += spacing) visit(x, z);
  };
  if (terrain) {
    forEachPlace([&](float x, float z) { lay(onTerrain(*terrain, {x, 0, z})); });
  } else if (meshCollider) {
    // Only the mesh's own layer counts, so that other things above it don't catch the ray. Where
    // the ray misses, the point lies at height 0.
    const Layers only = layer(meshCollider->object().layer());
    forEachPlace([&](float x, float z) {
      const auto hit = castRay({{x, rayHeight, z}, {0, -1, 0}}, rayLength, only);
      lay({x, hit ? hit->point.y : 0, z});
    });
  } else {
    for (float y = bounds.min.y; y < bounds.max.y; y += spacing)
      forEachPlace([&](float x, float z) { lay({x, y, z}); });
  }
  // The ring follows the list's order, so without the shuffle the inhabitants would walk the grid
  // row by row.
  points = CommonFunctions::Randomized(points);
}

void SplineAIRoamingArea::layPoints(const Spline& spline, int steps) {
  points.clear();
  // The count guards against rounding: the sum of the steps may stay just below 1 and would then
  // give one point too many. Four steps give 0, 0.25, 0.5 and 0.75, so the path's very end has no
  // point.
  for (float tf = 0; tf < 1 && points.count() < steps; tf += 1 / static_cast<float>(steps))
    points.add(Shared<AIPoint>::make(spline.positionAt(spline.distanceAt(tf)), hashCode, nullptr));
}
