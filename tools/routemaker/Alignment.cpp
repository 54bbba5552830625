/*
 * Turns a chain of pieces into points in space, one a metre. The pieces are first cut into metres;
 * the first call of at() sums these up into smoothed points, which are kept for later calls.
 * Pieces added after that call no longer count.
 */
#include "Alignment.h"

#include <cmath>

// Curves and slopes begin and end gently over this way, as trains like it.
static constexpr int easing = 60;

void Alignment::add(float length, float curve, float climb) {
  rest_ += length;
  // What is left over goes into the next piece: after two pieces of 0.6, one metre is stored, with
  // the second one's curve.
  for (; rest_ >= 1; --rest_) metres_.push_back({curve, climb / length});
}

void Alignment::walk() const {
  int count = static_cast<int>(metres_.size());
  Point now{0, 0, 0, 0};
  double curve = 0, slope = 0;  // sums over the metres around
  auto metre = [&](int i) { return i >= 0 && i < count ? metres_[static_cast<std::size_t>(i)] : Metre{0, 0}; };
  // The window around metre 0 is -30 to 29, and metres off the route count as straight and level.
  // So a curve from metre 100 on starts to turn the line at 71 and is at full strength from 130.
  for (int i = -easing / 2; i < easing / 2; ++i) {
    curve += metre(i).curve;
    slope += metre(i).slope;
  }
  for (int i = 0; i <= count; ++i) {
    points_.push_back(now);
    now.heading += curve / easing;
    now.x += std::sin(now.heading);
    now.z += std::cos(now.heading);
    now.y += slope / easing;
    curve += metre(i + easing / 2).curve - metre(i - easing / 2).curve;
    slope += metre(i + easing / 2).slope - metre(i - easing / 2).slope;
  }
}

Vector3 Alignment::at(float distance, float right) const {
  if (points_.empty()) walk();
  // Ending at size - 2 leaves a point after it to blend with; this takes at least one whole metre.
  double last = static_cast<double>(points_.size()) - 2, place = std::clamp<double>(distance, 0, last);
  const Point& before = points_[static_cast<std::size_t>(place)];
  const Point& after = points_[static_cast<std::size_t>(place) + 1];
  double share = distance - std::floor(place);  // beyond the ends it goes straight on
  double heading = before.heading + (after.heading - before.heading) * share;
  return {static_cast<float>(before.x + (after.x - before.x) * share + std::cos(heading) * right),
          static_cast<float>(before.y + (after.y - before.y) * share),
          static_cast<float>(before.z + (after.z - before.z) * share - std::sin(heading) * right)};
}
