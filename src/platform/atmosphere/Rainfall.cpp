#include "platform/atmosphere/Rainfall.h"

namespace platform {
namespace {

List<const Rainfall*> activeRainfalls;
List<const RainShelter*> activeShelters;

List<const RainShelter*> nearest(Vector3 point, float range, bool onlyDark) {
  List<const RainShelter*> near;
  for (const RainShelter* shelter : activeShelters)
    if ((shelter->dark || !onlyDark) && shelter->distanceTo(point) <= range) near.add(shelter);
  std::ranges::sort(near, {}, [&](const RainShelter* shelter) { return shelter->distanceTo(point); });
  return near;
}

}  // namespace

DESCRIPTION(Rainfall, Component, nearest)
DESCRIPTION(RainShelter, Component, centre, size, dark, lit)

float Rainfall::nearestNow() { return activeRainfalls.empty() ? usualNearest : activeRainfalls.back()->nearest; }
void Rainfall::onEnabled() { activeRainfalls.add(this); }
void Rainfall::onDisabled() { activeRainfalls.remove(this); }

void RainShelter::onEnabled() { activeShelters.add(this); }
void RainShelter::onDisabled() { activeShelters.remove(this); }

float RainShelter::distanceTo(Vector3 point) const {
  const Vector3 local = object().toLocal(point);
  const Vector3 nearest = Box{centre - size / 2, centre + size / 2}.closestPoint(local);
  return length(object().world().direction(nearest - local));
}

bool RainShelter::covers(Vector3 point) {
  return std::ranges::any_of(activeShelters,
                             [&](const RainShelter* shelter) { return shelter->distanceTo(point) == 0; });
}

List<const RainShelter*> RainShelter::around(Vector3 point, float range) { return nearest(point, range, false); }
List<const RainShelter*> RainShelter::darkAround(Vector3 point, float range) { return nearest(point, range, true); }

}  // namespace platform
