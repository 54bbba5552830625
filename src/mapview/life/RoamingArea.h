// The areas in which the map's animals, birds and cars move. Each links its points and
// steps whoever lives there.
#pragma once

#include "mapview/life/AIPoint.h"
#include "platform/motion/Spline.h"
#include "platform/space/Collider.h"

class MiniMapRoamingAI;

class IAIRoamingArea : public Component {
 public:
  int HashCode() const { return hashCode; }
  void MyUpdate();  // once a frame
  AIPoint* ReverseLinkedPoints();
  // Links the points anew and gives each inhabitant one. Those beyond the number of points stay where they are.
  void StartAIMovement();
  void DrawGizmos() {}  // the game does not use it
  void SetMinimapAI(const List<Ref<MiniMapRoamingAI>>& miniMapRoamingAIs) { _miniMapRoamingAIs = miniMapRoamingAIs; }

  int hashCode = 0;  // identifies the area
  List<Shared<AIPoint>> points;

  DESCRIBED(IAIRoamingArea)

 protected:
  virtual bool isRing() const = 0;

 private:
  void link();
  int inhabitants() const;  // that have a point

  List<Ref<MiniMapRoamingAI>> _miniMapRoamingAIs;
  bool _running = false;
};

// Points all over a box, in random order, closed into a ring.
class BoxColliderAIRoamingArea : public IAIRoamingArea {
 public:
  // On the terrain or the mesh, if one is given; else throughout the box.
  void layPoints(BoxCollider& box, float spacing, const Ref<Terrain>& terrain, const Ref<Collider>& meshCollider);
  DESCRIBED(BoxColliderAIRoamingArea)

 protected:
  bool isRing() const override { return true; }
};

// Points along a path with two ends.
class SplineAIRoamingArea : public IAIRoamingArea {
 public:
  void layPoints(const Spline& spline, int steps);
  DESCRIBED(SplineAIRoamingArea)

 protected:
  bool isRing() const override { return false; }
};
