// Lays a grid of standing points between two corner markers, clear of obstacles: the free spots of a platform, the
// places of a track gang.
#pragma once

#include "platform/platform.h"

namespace platform {
class BoxCollider;
class Collider;
class MeshRenderer;
}  // namespace platform

class AutoGenerate : public Component {
 public:
  Ref<SceneObject> starting, ending;
  float characterSize = 0.3f;
  Ref<BoxCollider> boundsCollider;
  bool isTest = false;    // shows a copy of sampleSphere at each point
  bool isEditor = false;  // those copies are destroyed at once
  Ref<SceneObject> sampleSphere;

  // Measured by Init. Rows run along the starting marker's right axis, and follow each other along its forward axis.
  float lengthSpan = 0, widthSpan = 0;
  float positionalDifferencez = 0, positionalDifferencex = 0;  // between the points of a row; between rows
  int noOfLengthObjects = 0, noOfWidthObjects = 0;
  int signLength = 1, signWidth = 1;
  List<Vector3> idlePositions;
  List<Ref<SceneObject>> spheres;

  void Init();
  // Appends one grid to idlePositions, which is never emptied, and returns that list. Null obstacles are skipped.
  const List<Vector3>& GetIdlePositions(const List<Ref<MeshRenderer>>& obstacles);
  List<Vector3> RemoveOutsideColliderPositions(const List<Vector3>& positions);
  static bool IsInside(const Collider& collider, Vector3 point);  // its surface included

  DESCRIBED(AutoGenerate)

 private:
  void mark(Vector3 point);
};
