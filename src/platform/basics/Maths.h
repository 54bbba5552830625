// Vectors, rotations, colours and boxes. x points right, y up, z forward; angles are in degrees.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace platform {

inline constexpr float pi = 3.14159265f;
inline constexpr float toRadians = pi / 180;
inline constexpr float toDegrees = 180 / pi;

struct Vector2 {
  float x = 0, y = 0;

  friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
  friend constexpr Vector2 operator*(Vector2 a, float s) { return {a.x * s, a.y * s}; }
  friend constexpr Vector2 operator*(float s, Vector2 a) { return a * s; }
  friend constexpr Vector2 operator/(Vector2 a, float s) { return {a.x / s, a.y / s}; }
  friend constexpr Vector2 operator-(Vector2 a) { return {-a.x, -a.y}; }
  constexpr Vector2& operator+=(Vector2 b) { return *this = *this + b; }
  constexpr Vector2& operator-=(Vector2 b) { return *this = *this - b; }
  constexpr Vector2& operator*=(float s) { return *this = *this * s; }
  friend constexpr bool operator==(Vector2, Vector2) = default;
};

struct Vector3 {
  float x = 0, y = 0, z = 0;

  friend constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend constexpr Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  friend constexpr Vector3 operator*(Vector3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
  friend constexpr Vector3 operator*(float s, Vector3 a) { return a * s; }
  friend constexpr Vector3 operator/(Vector3 a, float s) { return {a.x / s, a.y / s, a.z / s}; }
  friend constexpr Vector3 operator-(Vector3 a) { return {-a.x, -a.y, -a.z}; }
  constexpr Vector3& operator+=(Vector3 b) { return *this = *this + b; }
  constexpr Vector3& operator-=(Vector3 b) { return *this = *this - b; }
  constexpr Vector3& operator*=(float s) { return *this = *this * s; }
  friend constexpr bool operator==(Vector3, Vector3) = default;
};

constexpr float dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vector3 cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
template <class V>
constexpr float squaredLength(V v) {
  return dot(v, v);
}
template <class V>
float length(V v) {
  return std::sqrt(dot(v, v));
}
template <class V>
float distance(V a, V b) {
  return length(a - b);
}
// Returns the unit vector, or zero for a vector too short to have a direction.
template <class V>
V normalized(V v) {
  float l = length(v);
  return l > 0.00001f ? v / l : V{};
}

// A rotation. a * b applies b in the local axes of a.
struct Quaternion {
  float x = 0, y = 0, z = 0, w = 1;

  friend constexpr Quaternion operator*(Quaternion a, Quaternion b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
  }
  friend constexpr Vector3 operator*(Quaternion q, Vector3 v) {
    Vector3 u{q.x, q.y, q.z};
    Vector3 t = 2 * cross(u, v);
    return v + q.w * t + cross(u, t);
  }
  constexpr Quaternion inverse() const { return {-x, -y, -z, w}; }
  friend constexpr bool operator==(Quaternion, Quaternion) = default;
};

// From Euler angles: x is pitch (positive: nose down), y is yaw (right), z is roll (counter-clockwise on the screen).
// Applied in the order yaw, pitch, roll, each about the object's own axis.
Quaternion rotationOf(Vector3 angles);
// To Euler angles, each in [0, 360).
Vector3 anglesOf(Quaternion rotation);
Quaternion rotationAbout(Vector3 axis, float degrees);
// The rotation whose forward axis is `direction`; the identity for a zero direction.
Quaternion lookRotation(Vector3 direction, Vector3 up = {0, 1, 0});

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  friend constexpr Color operator*(Color c, Color d) { return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a}; }
  friend constexpr bool operator==(Color, Color) = default;
  constexpr Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// An axis-aligned bounding box. It starts empty.
struct Box {
  Vector3 min{INFINITY, INFINITY, INFINITY}, max{-INFINITY, -INFINITY, -INFINITY};

  bool empty() const { return min.x > max.x; }
  Vector3 centre() const { return empty() ? Vector3{} : (min + max) * 0.5f; }
  Vector3 size() const { return empty() ? Vector3{} : max - min; }
  void add(Vector3 p);
  void add(const Box& other);
  bool contains(Vector3 p) const;
  // The point inside the box that is nearest to p; p itself when it is inside.
  Vector3 closestPoint(Vector3 p) const;
};

struct Ray {
  Vector3 origin, direction{0, 0, 1};  // the direction has length 1

  Vector3 at(float distance) const { return origin + direction * distance; }
};

// A rectangle by its lower left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  bool contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
  friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

// Interpolation (lerp, slerp): blend() clamps t to [0, 1] and returns exactly `to` at 1.
inline float clamp01(float t) { return t > 0 ? std::min(t, 1.0f) : 0; }
// 0 to 1 as a byte: the form of colours and weights on the GPU.
inline std::uint8_t unorm(float value) { return std::uint8_t(clamp01(value) * 255 + 0.5f); }
template <class V>
V blend(V from, V to, float t) {
  t = clamp01(t);
  return t == 1 ? to : from + (to - from) * t;
}
Color blend(Color from, Color to, float t);
// Along the shorter arc.
Quaternion blend(Quaternion from, Quaternion to, float t);
float blendAngles(float from, float to, float t);

// Linear, not clamped.
constexpr float remap(float value, float from1, float to1, float from2, float to2) {
  return (value - from1) / (to1 - from1) * (to2 - from2) + from2;
}

// At most the given step towards the target, never past it.
float moveTowards(float from, float to, float step);
Vector3 moveTowards(Vector3 from, Vector3 to, float step);
Quaternion turnTowards(Quaternion from, Quaternion to, float degrees);

// Float to int without undefined behaviour: infinities saturate and NaN gives 0.
int truncated(double value);
int rounded(double value);  // halves to even
int roundedUp(double value);

// An affine transform as three axes and an origin.
struct Matrix {
  Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

  Vector3 direction(Vector3 v) const { return x * v.x + y * v.y + z * v.z; }
  Vector3 point(Vector3 p) const { return direction(p) + origin; }
  friend Matrix operator*(const Matrix& a, const Matrix& b) {
    return {a.direction(b.x), a.direction(b.y), a.direction(b.z), a.point(b.origin)};
  }
  // Axes of length 0 invert to 0, not to infinity.
  Matrix inverse() const;
  static Matrix of(Vector3 position, Quaternion rotation, Vector3 scale);
};
Box operator*(const Matrix& m, const Box& box);

}  // namespace platform
