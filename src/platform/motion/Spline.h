// A cubic spline through control points: a track, a worker's path, a camera's rail.
//
// The control points are the children "CP0000", "CP0001" ... in order, and may carry components. A point that itself
// follows another spline (the end of a connecting track) is positioned first. Call refresh() after moving points;
// moving the whole spline needs no call.
#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

class Spline : public Component {
 public:
  float length() const;
  int pointCount() const;
  Ref<SceneObject> controlPoint(int i) const;
  float distanceOf(int i) const;                // along the spline to control point i
  int indexOf(const SceneObject& point) const;  // -1 if it is not one of its points

  // Position and tangent at a distance from the start, which is clamped to the spline.
  struct Sample {
    Vector3 position, direction;  // the direction points towards the end
  };
  Sample sampleAt(float distance) const;
  Vector3 positionAt(float distance) const { return sampleAt(distance).position; }
  Quaternion rotationAt(float distance) const { return lookRotation(sampleAt(distance).direction); }
  float nearestTo(Vector3 point) const;  // returns the distance along the spline
  // Convert between distances and fractions of the length; both clamp.
  float fractionAt(float distance) const;
  float distanceAt(float fraction) const;

  void refresh();
  // Changes whenever the spline's shape or transform does.
  std::uint32_t version() const;

  DESCRIBED(Spline)

 private:
  // From one control point to the next: ((a t + b) t + c) t + d for t from 0 to 1.
  struct Segment {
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
    std::vector<Segment> segments;
    std::vector<std::uint16_t> firstSegment;  // lookup table: the first segment of each equal stretch
    float length = 0;
    Vector3 end;
    std::uint32_t version = 0, objectVersion = 0;
  };

  const Shape& shape() const;
  void build() const;
  const Segment& segmentAt(float distance) const;

  mutable Shape shape_;
  mutable bool known_ = false, building_ = false;
};

// A place where control points of several splines meet.
class SplineConnection : public Component {
 public:
  List<Ref<SceneObject>> points;

  // The first connected point between two distances along a spline; its members are null if there is none.
  struct Junction {
    Ref<SplineConnection> connection;
    Ref<SceneObject> point;
    float distance = 0;
  };
  static Junction ahead(const Spline& spline, float from, float to);

  DESCRIBED(SplineConnection)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace platform
