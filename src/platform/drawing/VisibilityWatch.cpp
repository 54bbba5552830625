/*
 * Compares each sphere's visibility and distance band with those kept under its index, and reports
 * the differences.
 */
#include "platform/drawing/VisibilityWatch.h"

namespace platform {

void VisibilityWatch::update() {
  if (!spheres || !camera || !changed) return;
  const Vector3 from = distancesFrom ? distancesFrom->position() : camera->object().position();
  // New entries hold band -1, which no result equals, so they are reported.
  known_.resize(spheres->size());
  // Handlers may change the list.
  for (int i = 0; i < spheres->count() && i < int(known_.size()); ++i) {
    const Sphere sphere = (*spheres)[i];
    const float away = distance(from, sphere.centre);
    // With distances 100 and 300, a sphere 150 away gets band 1, one 400 away band 2.
    State now{camera->sees(sphere.centre, sphere.radius), 0};
    while (now.band < distances.count() && away > distances[now.band]) ++now.band;
    const State before = std::exchange(known_[std::size_t(i)], now);
    if (before.band != now.band || before.visible != now.visible)
      changed({i, now.visible, before.visible, now.band, before.band});
  }
}

}  // namespace platform
