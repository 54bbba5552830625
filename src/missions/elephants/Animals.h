// An elephant of the herd. It walks about on the line, and off it while the bar of AnimalCrossingEvent is full enough.
#pragma once

#include "platform/platform.h"

class AnimalCrossingEvent;
namespace platform {
class Animator;
class NavAgent;
}  // namespace platform

class Animals : public Component {
 public:
  Ref<NavAgent> agent;
  Ref<Animator> animator;

  Vector3 occupiedPosition;           // where it came onto the line
  bool isAnimalRunning = false;       // it has arrived somewhere, and may walk again
  bool movingToOutsideTrack = false;  // it has been driven off
  SequenceHandle animalMove;
  Ref<AnimalCrossingEvent> animalCrossingAnimations;  // whose bar it minds

  Sequence StartAnimation();  // after a while of its own, or the herd would move in step
  Sequence MoveToPosition(Vector3 destination);
  bool CheckDestinationReached() const;
  // Walks to endPoint while the bar shows more than minPer percent, and back to startPoint while it shows less.
  void StartMoving(Ref<AnimalCrossingEvent> mission, float minPer, Vector3 startPoint, Vector3 endPoint);
  void StopMoving() { animalMove.stop(); }  // it ends the walk that it has begun
  // Once driven off, sets out again if it has given up because others were in its way.
  void walkOn();
  float toOutside() const { return distance(object().position(), outside_); }

  DESCRIBED(Animals)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence AnimalMovingControl(float minPer, Vector3 startPoint, Vector3 endPoint);

  SequenceHandle walk_;
  Vector3 outside_;
};
