/*
 * Turns the control points among an object's children into a chain of cubic segments and answers
 * questions about it by distance. Queries get their data from shape(), which runs build() when
 * nothing is known yet or the object's transform has changed; build() fits the segments, measures
 * them and fills the lookup tables. A distance then leads to a segment, to a t within it, and so
 * to a place and a direction. The connections keep a list of the enabled ones, in which ahead()
 * looks for the next junction on a stretch.
 */
#include "platform/motion/Spline.h"

#include "platform/basics/Log.h"
#include "platform/basics/Raised.h"
#include "platform/motion/Follower.h"

namespace platform {

DESCRIPTION(Spline, Component)
DESCRIPTION(SplineConnection, Component, points)

namespace {

// Accepts "CP" followed by digits alone, such as "CP0007". Without the size test a bare "CP" would
// pass, as nothing in it fails the digit test. build() takes the points in the order of the
// children and doesn't read the number.
bool isControlPoint(const SceneObject& object) {
  const std::string& name = object.name();
  return name.size() > 2 && name.starts_with("CP") && name.find_first_not_of("0123456789", 2) == std::string::npos;
}

// The tangent at a control point, weighted by the distances to its neighbours.
Vector3 slopeBetween(Vector3 before, Vector3 point, Vector3 after) {
  float first = distance(before, point), second = distance(point, after);
  // A distance of zero would be divided by below, so the direction between the neighbours has to
  // do.
  if (first == 0 || second == 0) return normalized(after - before);
  // The nearer neighbour counts for more: with distances 1 and 3, the direction from the first
  // gets 3/4 of the weight and the one to the second 1/4.
  return ((point - before) * (second / first) + (after - point) * (first / second)) / (first + second);
}

// Needs at least two points, which build() makes sure of.
std::vector<Vector3> slopes(const std::vector<Vector3>& points) {
  std::vector<Vector3> result(points.size());
  for (std::size_t i = 1; i + 1 < points.size(); ++i) result[i] = slopeBetween(points[i - 1], points[i], points[i + 1]);
  // An end tangent mirrors its neighbour's, so that the end segment is close to a circular arc.
  auto mirrored = [](Vector3 slope, Vector3 way) { return 2 * dot(slope, way) * way - slope; };
  std::size_t last = points.size() - 1;
  Vector3 first = normalized(points[1] - points[0]), final = normalized(points[last] - points[last - 1]);
  // With two points there is no inner tangent to mirror. Both ends take the straight direction,
  // and the segment becomes a line.
  result[0] = last > 1 ? mirrored(result[1], first) : first;
  result[last] = last > 1 ? mirrored(result[last - 1], final) : final;
  return result;
}

}  // namespace

// Walks the curve in 64 straight steps to get its length, then inverts the result: times[i] is the
// t at which i/16 of the length is covered, interpolated within a step.
void Spline::Segment::measure() {
  constexpr int steps = 4 * parts;
  std::array<float, steps + 1> covered{};
  Vector3 before = d;
  for (int i = 1; i <= steps; ++i) {
    Vector3 now = at(static_cast<float>(i) / steps);
    covered[i] = covered[i - 1] + distance(before, now);
    before = now;
  }
  length = covered[steps];
  int step = 0;
  for (int i = 0; i < parts; ++i) {
    float wanted = length * static_cast<float>(i) / parts;
    while (covered[step + 1] < wanted) ++step;
    float way = covered[step + 1] - covered[step];
    times[i] = (static_cast<float>(step) + (way > 0 ? (wanted - covered[step]) / way : 0)) / steps;
  }
  times[parts] = 1;
}

// In a segment of length 8, a distance 3.25 past its start gives part 6.5, so t lies halfway
// between times[6] and times[7].
float Spline::Segment::timeAt(float distance) const {
  if (length <= 0) return 0;
  float part = clamp01((distance - start) / length) * parts;
  // At the very end part is 16; the cap keeps i + 1 inside the table.
  int i = std::min(static_cast<int>(part), parts - 1);
  return times[i] + (times[i + 1] - times[i]) * (part - static_cast<float>(i));
}

// Returns shape_ itself, whose contents change with the next build(). segmentAt() reads shape_
// directly and relies on this having been called before.
const Spline::Shape& Spline::shape() const {
  if (!known_ || object().transformVersion() != shape_.objectVersion) build();
  return shape_;
}

// Collects everything in a local shape and moves it into shape_ last, so that an Error on the way
// leaves the former shape in place.
void Spline::build() const {
  // Refreshing a point's follower can lead to another spline, and from there back to this one. The
  // flag turns that endless recursion into an Error.
  if (building_) throw Error(object().path() + ": two splines wait for each other's control points");
  const Raised building(building_);
  Shape shape;
  std::vector<Vector3> places;
  for (const Ref<SceneObject>& child : object().children()) {
    if (!isControlPoint(*child)) continue;
    if (Ref<Follower> follower = child->find<Follower>()) follower->refresh();
    shape.points.add(child);
    places.push_back(child->position());
  }
  if (places.size() < 2) logWarning(object().path() + ": a spline needs two control points, CP0000 and CP0001");

  if (places.size() > 1) {
    std::vector<Vector3> slope = slopes(places);
    for (std::size_t i = 0; i + 1 < places.size(); ++i) {
      Vector3 way = places[i + 1] - places[i];
      // The slopes are per unit of distance while t runs from 0 to 1 over the segment, hence the
      // scaling. The coefficients give slope `out` at places[i] for t = 0 and slope `in` at
      // places[i + 1] for t = 1.
      Vector3 out = slope[i] * platform::length(way), in = slope[i + 1] * platform::length(way);
      Segment segment{out + in - 2 * way, 3 * way - 2 * out - in, out, places[i], shape.length};
      segment.measure();
      shape.distances.add(shape.length);
      shape.length += segment.length;
      shape.segments.push_back(segment);
    }
    // Two entries per segment. Segments of lengths 3, 5 and 4 give six stretches of 2 each, and
    // the entries 0, 0, 1, 1, 2, 2.
    shape.firstSegment.resize(2 * shape.segments.size());
    std::size_t segment = 0;
    for (std::size_t i = 0; i < shape.firstSegment.size(); ++i) {
      float distance = shape.length * static_cast<float>(i) / static_cast<float>(shape.firstSegment.size());
      while (segment + 1 < shape.segments.size() && shape.segments[segment + 1].start <= distance) ++segment;
      shape.firstSegment[i] = static_cast<std::uint16_t>(segment);
    }
  }
  // Each segment has added the distance of its first point; this adds the last one's, so that
  // distances and points have the same indices.
  if (!places.empty()) shape.distances.add(shape.length);
  shape.end = places.empty() ? object().position() : places.back();
  shape.version = shape_.version + 1;
  shape.objectVersion = object().transformVersion();
  shape_ = std::move(shape);
  known_ = true;
}

// Needs at least one segment. With lengths 3, 5 and 4, distance 3.5 falls into stretch 1, whose
// entry is segment 0; the loop then steps on to segment 1, which starts at 3.
const Spline::Segment& Spline::segmentAt(float distance) const {
  auto stretches = static_cast<float>(shape_.firstSegment.size());
  auto stretch = static_cast<std::size_t>(std::min(clamp01(distance / shape_.length) * stretches, stretches - 1));
  std::size_t segment = shape_.firstSegment[stretch];
  while (segment + 1 < shape_.segments.size() && shape_.segments[segment + 1].start <= distance) ++segment;
  return shape_.segments[segment];
}

float Spline::length() const { return shape().length; }
int Spline::pointCount() const { return shape().points.count(); }
Ref<SceneObject> Spline::controlPoint(int i) const { return shape().points[i]; }

float Spline::distanceOf(int i) const { return shape().distances[i]; }

int Spline::indexOf(const SceneObject& point) const {
  return point.parent() == &object() ? shape().points.indexOf(const_cast<SceneObject*>(&point)) : -1;
}

Spline::Sample Spline::sampleAt(float distance) const {
  const Shape& now = shape();
  if (now.segments.empty()) return {now.end, object().forward()};
  const Segment& segment = segmentAt(distance);
  float time = segment.timeAt(distance);
  // From the end on, the stored point is returned, free of the rounding in the polynomial. The
  // direction is the derivative by t and is not normalised.
  return {distance >= now.length ? now.end : segment.at(time), segment.slopeAt(time)};
}

// Tries five places on each segment, then closes in around the best one. On a tie the place found
// first stays.
float Spline::nearestTo(Vector3 point) const {
  float best = 0, step = 0, least = INFINITY;
  auto look = [&](float distance) {
    Vector3 way = positionAt(distance) - point;
    if (squaredLength(way) >= least) return false;
    least = squaredLength(way);
    best = clamp01(distance / shape_.length) * shape_.length;
    return true;
  };
  for (const Segment& segment : shape().segments)
    for (int i = 0; i <= 4; ++i)
      if (look(segment.start + segment.length * static_cast<float>(i) / 4)) step = segment.length / 4;
  // Moves by `step` to whichever side is nearer, then halves it. A segment of length 8 starts with
  // 2 and takes 12 rounds to get below 0.0005. Without segments the step is 0 and the result too.
  for (int halvings = 0; halvings < 40 && step > 0.0005f; ++halvings, step /= 2)
    if (!look(best - step)) look(best + step);
  return best;
}

float Spline::fractionAt(float distance) const { return length() > 0 ? clamp01(distance / length()) : 0; }
float Spline::distanceAt(float fraction) const { return clamp01(fraction) * length(); }

// Builds unconditionally, because shape() compares only the object's own transform version.
void Spline::refresh() { build(); }
std::uint32_t Spline::version() const { return shape().version; }

// Connections --------------------------------------------------------------------------------------------------------

namespace {
List<SplineConnection*> connections;
}

void SplineConnection::onEnabled() { connections.add(this); }
void SplineConnection::onDisabled() { connections.remove(this); }

SplineConnection::Junction SplineConnection::ahead(const Spline& spline, float from, float to) {
  Junction nearest;
  bool forward = to > from;
  auto lies = [&](float at) {
    // A point exactly at `from` is otherwise left out and one at `to` included, so that
    // consecutive stretches such as 10 to 14 and 14 to 18 report a point at 14 once.
    if (at == from) return forward ? at >= spline.length() : at <= 0;  // at the end and still moving outwards
    return forward ? at > from && at <= to : at < from && at >= to;
  };
  for (SplineConnection* connection : connections) {
    for (const Ref<SceneObject>& point : connection->points) {
      int i = point ? spline.indexOf(*point) : -1;
      if (i < 0 || !lies(spline.distanceOf(i))) continue;
      float at = spline.distanceOf(i);
      if (!nearest.point || std::abs(at - from) < std::abs(nearest.distance - from)) nearest = {connection, point, at};
    }
  }
  return nearest;
}

}  // namespace platform
