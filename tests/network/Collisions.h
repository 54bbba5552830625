// Looks for trains that touch each other.
#pragma once

#include "network/followers/CompartmentController.h"
#include "network/track/TrackManager.h"

// Names two trains that touch; empty if none do. A unit is the line between its two points.
inline std::string touchingTrains(const TrackManager& network) {
  constexpr float width = 1.6f, farApart = 40;
  struct Body {
    const TrainController* train;
    Vector3 front, back;
    float distanceTo(Vector3 point) const {
      Vector3 way = back - front;
      return distance(point, front + way * clamp01(dot(point - front, way) / squaredLength(way)));
    }
  };
  std::vector<Body> bodies;
  for (const Ref<TrainController>& train : network.train_list)
    for (Ref<TrainUnit> unit = train; unit && unit->behind(); unit = unit->behind())
      bodies.push_back({train.get(), unit->object().position(), unit->behind()->object().position()});
  for (auto a = bodies.begin(); a != bodies.end(); ++a)
    for (auto b = a + 1; b != bodies.end(); ++b)
      if (a->train != b->train && squaredLength(a->front - b->front) < farApart * farApart &&
          std::min({b->distanceTo(a->front), b->distanceTo(a->back), a->distanceTo(b->front), a->distanceTo(b->back)}) <
              width)
        return a->train->object().name() + " touches " + b->train->object().name();
  return "";
}
