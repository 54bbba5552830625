/*
 * Hands a bike that touches the checkpoint to LoadBikeEvent, provided the count of parked bikes
 * equals `availablePoint`.
 */
#include "missions/bikes/CheckPointMiniGame.h"

#include "missions/bikes/LoadBikeEvent.h"

DESCRIPTION(BikeCollider, Component)
DESCRIPTION(CheckPointMiniGame, Component, markerPoint, point1, availablePoint, loadBikeEvent)

void CheckPointMiniGame::onEnter(Ref<Collider> other) {
  // park() raises the count, so further contacts here no longer match.
  if (!other || !other->object().find<BikeCollider>() || availablePoint != totalBikesParked) return;
  loadBikeEvent->park(other->object().parent()->parent()->find<BikeControl>(), point1);
}

void CheckPointMiniGame::onFrame() {
  constexpr float spin = 5;  // degrees a frame
  markerPoint->setAngles(markerPoint->angles() - Vector3{0, spin, 0});
}
