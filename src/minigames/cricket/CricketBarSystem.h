// The bar with which a ball is aimed: a pointer runs to and fro over zones, and the one in which it is stopped decides.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Rectangle.h"
#include "platform/platform.h"

ENUM(HitStatus, Waiting, Six, Out, NoRun)  // what comes of a ball

// A zone on the bar's x axis, without its bounds.
struct BoundaryLimit {
  Vector2 limit;  // lower and upper

  bool contains(float x) const { return limit.x < x && x < limit.y; }
  DESCRIBED_RECORD
};

class CricketBarSystem : public Component {
 public:
  Ref<Image> marker;  // has the colour of the zone under the pointer
  Ref<Rectangle> pointer;
  float speed = 25;  // 30 units a second each; negative: towards the lower limit
  bool canMove = false;
  HitStatus currentHit = HitStatus::Waiting;  // of the zone under the pointer
  Color bowledColor, sixColor, noRunColor;
  Vector2 pointerLimit{-400, 400};
  List<BoundaryLimit> bowledLimit, sixLimit;  // where both lie, the ball is out

  void Init();  // sets the pointer going
  // Stops the pointer and returns the zone that it stands in. The next ball's is slower or faster, by its direction.
  HitStatus GetMarkerStatus();
  bool CheckInsideBoundary(const List<BoundaryLimit>& zones) const;

  DESCRIBED(CricketBarSystem)

 protected:
  void onFrame() override;

 private:
  Sequence CheckMarkerStatus();
  void classify();
};
