#include "core/utilities/Geometry.h"

const RopeSection RopeSection::zero{};

Vector3 BezierCurve::DeCasteljausAlgorithm(Vector3 A, Vector3 B, Vector3 C, Vector3 D, float t) {
  auto between = [t](Vector3 from, Vector3 to) { return (1 - t) * from + t * to; };
  Vector3 Q = between(A, B), R = between(B, C), S = between(C, D);
  return between(between(Q, R), between(R, S));
}

void BezierCurve::GetBezierCurve(Vector3 A, Vector3 B, Vector3 C, Vector3 D, List<Vector3>& points) {
  constexpr int steps = 10;
  points.clear();
  for (int i = 0; i < steps; ++i) points.add(DeCasteljausAlgorithm(A, B, C, D, static_cast<float>(i) / steps));
  points.add(D);
}

float TouchLogic::Angle(Vector2 pos1, Vector2 pos2) {
  Vector2 way = pos2 - pos1;
  if (squaredLength(way) < 1e-30f) return 0;
  float angle = std::acos(std::clamp(way.x / length(way), -1.0f, 1.0f)) * toDegrees;
  return way.y < 0 ? 360 - angle : angle;
}

namespace {

// Sets the turn angle from two touch positions and their movements.
void turn(Vector2 p0, Vector2 d0, Vector2 p1, Vector2 d1) {
  float angle = TouchLogic::Angle(p0, p1);
  float delta = std::fmod(angle - TouchLogic::Angle(p0 + d0, p1 + d1) + 360, 360.0f);
  if (delta > 180) delta -= 360;
  TouchLogic::turnAngle = delta == 0 ? 0 : angle;
  TouchLogic::turnAngleDelta = delta * TouchLogic::pinchTurnRatio;
}

}  // namespace

void TouchLogic::Calculate() {
  turnAngleDelta = turnAngle = pinchDistanceDelta = pinchDistance = 0;
  const List<Touch>& now = touches();
  if (now.count() == 1) {
    turn(now[0].position, now[0].movement, LastTouch.position, LastTouch.movement);
    LastTouch = now[0];
  } else if (now.count() == 2 && (now[0].phase == TouchPhase::moved || now[1].phase == TouchPhase::moved)) {
    Vector2 p0 = now[0].position, p1 = now[1].position, d0 = now[0].movement, d1 = now[1].movement;
    float delta = distance(p0, p1) - distance(p0 - d0, p1 - d1);
    if (delta != 0) {
      pinchDistance = distance(p0, p1);
      pinchDistanceDelta = delta * pinchRatio;
    }
    turn(p0, d0, p1, d1);
  }
}
