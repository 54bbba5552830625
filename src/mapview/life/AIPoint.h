// A place on the map where an animal, a bird or a car can go. The points of an area form a chain or a ring.
#pragma once

#include "platform/atmosphere/Terrain.h"
#include "platform/platform.h"

struct AIPoint {
  Vector3 position;
  bool isOccuppied = false;            // somebody stands here
  AIPoint* nextTargetPoint = nullptr;  // in the same area; null at the end of a chain
  Ref<Terrain> terrain;                // whoever walks here keeps to its height; may be null
  int parentRoamingAreaHashCode = 0;

  AIPoint() = default;
  AIPoint(Vector3 position, int parentRoamingAreaHashCode, Ref<Terrain> terrain)
      : position(position), terrain(terrain), parentRoamingAreaHashCode(parentRoamingAreaHashCode) {}

  // Turns the whole area round, and returns its new second point.
  AIPoint* ReverseLinkedPoints() const;
  std::string ToString() const;

  DESCRIBED_RECORD
};

// The terrain's surface at the x and z of a position.
Vector3 onTerrain(const Terrain& terrain, Vector3 position);
