/*
 * Turns angles and directions into quaternions and back, blends and steps between values, and
 * carries boxes through matrices. Quaternions hold half angles, so conversions halve on the way in
 * and double on the way out. turnTowards() rests on the quaternion blend(), and lookRotation() on
 * rotationOfAxes().
 */
#include "platform/basics/Maths.h"

#include <limits>

namespace platform {

Quaternion rotationAbout(Vector3 axis, float degrees) {
  axis = normalized(axis);
  float half = degrees * toRadians / 2;
  float s = std::sin(half);
  return {axis.x * s, axis.y * s, axis.z * s, std::cos(half)};
}

Quaternion rotationOf(Vector3 angles) {
  Vector3 half = angles * (toRadians / 2);
  Quaternion yaw{0, std::sin(half.y), 0, std::cos(half.y)};
  Quaternion pitch{std::sin(half.x), 0, 0, std::cos(half.x)};
  Quaternion roll{0, 0, std::sin(half.z), std::cos(half.z)};
  return yaw * pitch * roll;
}

Vector3 anglesOf(Quaternion q) {
  auto positive = [](float radians) {
    float degrees = radians * toDegrees;
    return degrees < 0 ? degrees + 360 : degrees;
  };
  // Rounding can push the sine slightly past 1, where asin gives NaN.
  float sinPitch = std::clamp(2 * (q.w * q.x - q.y * q.z), -1.0f, 1.0f);
  if (std::abs(sinPitch) > 0.99999f)  // gimbal lock: yaw takes the whole rotation
    return {positive(std::copysign(pi / 2, sinPitch)), positive(2 * std::atan2(q.y, q.w)), 0};
  return {positive(std::asin(sinPitch)),
          positive(std::atan2(2 * (q.x * q.z + q.w * q.y), 1 - 2 * (q.x * q.x + q.y * q.y))),
          positive(std::atan2(2 * (q.x * q.y + q.w * q.z), 1 - 2 * (q.x * q.x + q.z * q.z)))};
}

namespace {

// Takes perpendicular unit axes. The branches keep the divisor s away from 0: a half turn about y
// has trace -1, so it takes the y.y branch with s = 4 and gives y = 1, where the trace branch
// would divide by 0.
Quaternion rotationOfAxes(Vector3 x, Vector3 y, Vector3 z) {
  float trace = x.x + y.y + z.z;
  if (trace > 0) {
    float s = std::sqrt(trace + 1) * 2;
    return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
  }
  if (x.x > y.y && x.x > z.z) {
    float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
    return {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
  }
  if (y.y > z.z) {
    float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
    return {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
  }
  float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
  return {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
}

}  // namespace

Quaternion lookRotation(Vector3 direction, Vector3 up) {
  Vector3 z = normalized(direction);
  if (z == Vector3{}) return {};
  Vector3 x = normalized(cross(up, z));
  // `up` was zero or parallel to the direction. Looking straight up takes (0, 0, -1) instead,
  // straight down (0, 0, 1); both keep x at (1, 0, 0).
  if (x == Vector3{}) x = normalized(cross(std::abs(z.y) > 0.9f ? Vector3{0, 0, -z.y} : Vector3{0, 1, 0}, z));
  return rotationOfAxes(x, cross(z, x), z);
}

void Box::add(Vector3 p) {
  min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
  max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
}

void Box::add(const Box& other) {
  // The corners of an empty box are infinite; adding them would stretch this box over all space.
  if (other.empty()) return;
  add(other.min);
  add(other.max);
}

bool Box::contains(Vector3 p) const {
  return p.x >= min.x && p.y >= min.y && p.z >= min.z && p.x <= max.x && p.y <= max.y && p.z <= max.z;
}

Vector3 Box::closestPoint(Vector3 p) const {
  if (empty()) return p;
  return {std::clamp(p.x, min.x, max.x), std::clamp(p.y, min.y, max.y), std::clamp(p.z, min.z, max.z)};
}

Color blend(Color from, Color to, float t) {
  return {blend(from.r, to.r, t), blend(from.g, to.g, t), blend(from.b, to.b, t), blend(from.a, to.a, t)};
}

Quaternion blend(Quaternion a, Quaternion b, float t) {
  t = clamp01(t);
  if (t == 1) return b;
  float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  // q and -q are the same rotation, so with a negative cosine the shorter arc leads to -b.
  float side = cosine < 0 ? -1.0f : 1.0f;
  cosine = std::abs(cosine);
  float partA = 1 - t, partB = t;
  // Below about 3.6 degrees of turn the sine is close to 0, a poor divisor; linear parts serve,
  // and the division by size restores length 1.
  if (cosine < 0.9995f) {
    float angle = std::acos(cosine);
    float sine = std::sin(angle);
    partA = std::sin(partA * angle) / sine;
    partB = std::sin(partB * angle) / sine;
  }
  partB *= side;
  Quaternion q{a.x * partA + b.x * partB, a.y * partA + b.y * partB, a.z * partA + b.z * partB,
               a.w * partA + b.w * partB};
  float size = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
  return {q.x / size, q.y / size, q.z / size, q.w / size};
}

float blendAngles(float from, float to, float t) {
  t = clamp01(t);
  if (t == 1) return to;
  // The remainder lies in [-180, 180]: from 350 to 10 it is 20, so halfway gives 360, which is not
  // wrapped.
  return from + std::remainder(to - from, 360.0f) * t;
}

float moveTowards(float from, float to, float step) {
  return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}

Vector3 moveTowards(Vector3 from, Vector3 to, float step) {
  float way = distance(from, to);
  return way <= step || way == 0 ? to : from + (to - from) * (step / way);
}

Quaternion turnTowards(Quaternion a, Quaternion b, float degrees) {
  float cosine = std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w);
  // The cosine belongs to half the turn, hence the 2; rounding may lift it above 1, outside acos.
  float angle = 2 * std::acos(std::min(cosine, 1.0f)) * toDegrees;
  return angle <= degrees ? b : blend(a, b, degrees / angle);
}

namespace {

int whole(double value) {
  using Limits = std::numeric_limits<int>;
  if (std::isnan(value)) return 0;
  if (value >= Limits::max()) return Limits::max();
  if (value <= Limits::min()) return Limits::min();
  return static_cast<int>(value);
}

}  // namespace

int truncated(double value) { return whole(value); }
int rounded(double value) { return whole(std::nearbyint(value)); }
int roundedUp(double value) { return whole(std::ceil(value)); }

Matrix Matrix::of(Vector3 position, Quaternion q, Vector3 scale) {
  return {q * Vector3{scale.x, 0, 0}, q * Vector3{0, scale.y, 0}, q * Vector3{0, 0, scale.z}, position};
}

Matrix Matrix::inverse() const {
  float volume = dot(x, cross(y, z));
  // One flat axis makes the volume 0 and with it the whole inverse. A uniform scale of 2 has
  // volume 8 and cross products of length 4, so the axes become 0.5.
  float factor = std::abs(volume) > 1e-30f ? 1 / volume : 0;
  Vector3 rowX = cross(y, z) * factor, rowY = cross(z, x) * factor, rowZ = cross(x, y) * factor;
  Matrix result{{rowX.x, rowY.x, rowZ.x}, {rowX.y, rowY.y, rowZ.y}, {rowX.z, rowY.z, rowZ.z}, {}};
  result.origin = -result.direction(origin);
  return result;
}

Box operator*(const Matrix& m, const Box& box) {
  // An empty box reports zero for centre and size, which would make it a point at m's origin.
  if (box.empty()) return box;
  Vector3 half = box.size() * 0.5f;
  Vector3 centre = m.point(box.centre());
  // Absolute parts add up to the reach of the farthest corner: a cube of half size 1, turned 45
  // degrees about y, reaches 0.707 + 0.707 = 1.414 along x.
  auto reach = [&](float x, float y, float z) {
    return std::abs(x) * half.x + std::abs(y) * half.y + std::abs(z) * half.z;
  };
  Vector3 around{reach(m.x.x, m.y.x, m.z.x), reach(m.x.y, m.y.y, m.z.y), reach(m.x.z, m.y.z, m.z.z)};
  return {centre - around, centre + around};
}

}  // namespace platform
