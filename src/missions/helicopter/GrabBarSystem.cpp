#include "missions/helicopter/GrabBarSystem.h"

DESCRIPTION(GrabBarSystem, Component, marker, grabColor, farColor, pointer, speed, pointerLimit, grabLimit,
            barSystemCanvas)

void GrabBarSystem::Init() {
  if (checkMakerChecker.running()) return;
  canMove = true;
  checkMakerChecker = start(CheckMarkerStatus());
}

void GrabBarSystem::StopCheckMarker() {
  canMove = false;
  std::exchange(checkMakerChecker, nullptr).stop();
}

GrabStatus GrabBarSystem::GetMarkerStatus() {
  canMove = false;
  return currentHit;
}

void GrabBarSystem::onFrame() {
  if (!canMove) return;
  const float x = pointer->anchoredPosition().x;
  if (x >= pointerLimit.y) speed = -std::abs(speed);
  if (x <= pointerLimit.x) speed = std::abs(speed);
  pointer->setAnchoredX(x + speed * frameTime() * 30);
}

Sequence GrabBarSystem::CheckMarkerStatus() {
  for (; canMove; co_await nextFrame) {
    currentHit = CheckInsideBoundary(grabLimit) ? GrabStatus::grab : GrabStatus::far;
    marker->color = currentHit == GrabStatus::grab ? grabColor : farColor;
  }
}

bool GrabBarSystem::CheckInsideBoundary(const List<Vector2>& zones) const {
  const float x = pointer->anchoredPosition().x;
  return std::ranges::any_of(zones, [x](Vector2 zone) { return zone.x < x && x < zone.y; });
}
