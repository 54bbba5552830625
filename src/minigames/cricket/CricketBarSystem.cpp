#include "minigames/cricket/CricketBarSystem.h"

RECORD_DESCRIPTION(BoundaryLimit, limit)
DESCRIPTION(CricketBarSystem, Component, marker, pointer, speed, bowledColor, sixColor, noRunColor, pointerLimit,
            bowledLimit, sixLimit)

namespace {

constexpr float unitsPerSpeed = 30, change = 5;
constexpr float leastSpeed = 10;  // a slower pointer would be no game

}  // namespace

void CricketBarSystem::onFrame() {
  if (!canMove) return;
  const float x = pointer->object().localPosition().x;
  if (x >= pointerLimit.y && speed >= 0)
    speed = -speed;
  else if (x <= pointerLimit.x)
    speed = std::abs(speed);
  SceneObject& moved = pointer->object();
  const Vector3 way = moved.localRotation() * Vector3{speed * frameTime() * unitsPerSpeed, 0, 0};
  moved.setLocalPosition(moved.localPosition() + way);
}

void CricketBarSystem::Init() {
  canMove = true;
  start(CheckMarkerStatus());
}

Sequence CricketBarSystem::CheckMarkerStatus() {
  for (; canMove; co_await nextFrame) classify();
}

void CricketBarSystem::classify() {
  if (CheckInsideBoundary(bowledLimit)) {
    currentHit = HitStatus::Out;
    marker->color = bowledColor;
  } else if (CheckInsideBoundary(sixLimit)) {
    currentHit = HitStatus::Six;
    marker->color = sixColor;
  } else {
    currentHit = HitStatus::NoRun;
    marker->color = noRunColor;
  }
}

HitStatus CricketBarSystem::GetMarkerStatus() {
  canMove = false;
  classify();  // it has moved since the last time
  const float way = speed < 0 ? -1 : 1;
  speed = way * std::max(way * (speed - change), leastSpeed);
  return currentHit;
}

bool CricketBarSystem::CheckInsideBoundary(const List<BoundaryLimit>& zones) const {
  const float x = pointer->object().localPosition().x;
  return std::ranges::any_of(zones, [x](const BoundaryLimit& zone) { return zone.contains(x); });
}
