// A smooth curve through control points: a track, the way of a worker, the rails of a camera.
//
// The control points are the child objects "CP0000", "CP0001" ... in their order; they may carry components of their
// own. A point that itself follows another spline (the end of a connecting track) is put there first. Whoever moves
// points calls refresh(); moving the whole spline needs nothing.
#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

class Spline : public Component {
 public:
  float length() const;
  int pointCount() const;
  Ref<SceneObject> controlPoint(int i) const;
  float distanceOf(int i) const;                // of a control point from the start
  int indexOf(const SceneObject& point) const;  // -1: none of its points

  // What lies at a distance from the start; before the start and beyond the end it is the end itself.
  struct Place {
    Vector3 position, direction;  // towards the end
  };
  Place placeAt(float distance) const;
  Vector3 positionAt(float distance) const { return placeAt(distance).position; }
  Quaternion rotationAt(float distance) const { return lookRotation(placeAt(distance).direction); }
  float nearestTo(Vector3 point) const;  // its distance from the start
  // Between distances and shares of the length, both kept within the spline.
  float shareOf(float distance) const;
  float distanceAt(float share) const;

  void refresh();
  // Changes with the spline's shape and place.
  std::uint32_t version() const;

  DESCRIBED(Spline)

 private:
  // From one control point to the next: ((a t + b) t + c) t + d for t from 0 to 1.
  struct Piece {
    static constexpr int parts = 16;
    Vector3 a, b, c, d;
    float start, length;
    std::array<float, parts + 1> times;  // t at equal distances

    Vector3 at(float t) const { return ((a * t + b) * t + c) * t + d; }
    Vector3 slopeAt(float t) const { return (3 * t * a + 2 * b) * t + c; }
    void measure();
    float timeAt(float distance) const;
  };
  struct Shape {
    List<Ref<SceneObject>> points;
    List<float> distances;  // of the points
    std::vector<Piece> pieces;
    std::vector<std::uint16_t> firstPiece;  // for equal stretches of the length
    float length = 0;
    Vector3 end;
    std::uint32_t version = 0, objectVersion = 0;
  };

  const Shape& shape() const;
  void build() const;
  const Piece& pieceAt(float distance) const;

  mutable Shape shape_;
  mutable bool known_ = false, building_ = false;
};

// A place where control points of several splines meet.
class SplineConnection : public Component {
 public:
  List<Ref<SceneObject>> points;

  // The first of these points on the way from one distance of a spline to another; none when there is none.
  struct Meeting {
    Ref<SplineConnection> connection;
    Ref<SceneObject> point;
    float distance = 0;
  };
  static Meeting ahead(const Spline& spline, float from, float to);

  DESCRIBED(SplineConnection)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace platform
