// Bezier curves for ropes, and two-finger turn and pinch gestures.
#pragma once

#include "platform/interface/Input.h"
#include "platform/platform.h"

struct RopeSection {
  static const RopeSection zero;
  Vector3 pos, vel;
};

// Cubic, by its four control points.
class BezierCurve {
 public:
  static Vector3 DeCasteljausAlgorithm(Vector3 A, Vector3 B, Vector3 C, Vector3 D, float t);
  // Eleven points from A to D.
  static void GetBezierCurve(Vector3 A, Vector3 B, Vector3 C, Vector3 D, List<Vector3>& allRopeSections);
};

// Two-finger gestures. The game does not use them.
class TouchLogic {
 public:
  static constexpr float pinchTurnRatio = pi / 2, minTurnAngle = 0, pinchRatio = 1, minPinchDistance = 0, panRatio = 1,
                         minPanDistance = 0;

  static inline float turnAngleDelta = 0, turnAngle = 0;          // in degrees
  static inline float pinchDistanceDelta = 0, pinchDistance = 0;  // in pixels
  static inline Touch LastTouch;

  static void Calculate();  // from the touches of this frame
  // The direction from one point to another, counter-clockwise from the right, 0 to 360.
  static float Angle(Vector2 pos1, Vector2 pos2);
};
