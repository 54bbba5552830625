// The way of the down line over the land. Places on it are known by their distance from the route's start; what lies
// beside it, by how far to the right.
#pragma once

#include "platform/platform.h"

class Alignment {
 public:
  // A piece at the end: a curve bends to the right if it is positive, in 1/radius.
  void add(float length, float curve, float climb);
  // Once all pieces are there.
  Vector3 at(float distance, float right) const;

 private:
  struct Metre {
    float curve, slope;
  };
  struct Point {
    double x, y, z, heading;
  };
  void walk() const;

  std::vector<Metre> metres_;
  mutable std::vector<Point> points_;  // one a metre
  double rest_ = 0;                    // of the last piece, shorter than a metre
};
