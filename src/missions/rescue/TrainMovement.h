// A unit of a train that only a story moves, on the player's own line: the player has reserved the way to the next
// station, so no other train comes there.
#pragma once

#include "events/Staging.h"

namespace platform {
class Follower;
}

class TrainMovement : public Component {
 public:
  float position = 0;  // of its middle, behind the place to which the train's front will come
  Ref<Follower> splineController;
  Ref<SceneObject> unit;  // its model, whose +z is its front

  // Puts the unit that many metres short of its place, on its way towards the player.
  void AssignSpline(const stage::RailPoint& place, float shortOfPlace);
  void AvalancheTrainMovement(float achieveSpeed, float totalTimer);  // metres a second; seconds
  void CoachShake();                                                  // the player's train touches it
  // From now on it keeps its distance to the player's train.
  void couple();

  DESCRIBED(TrainMovement)

 protected:
  void onFrame() override;

 private:
  Sequence changeSpeed(float from, float to, float seconds);
  Sequence shake();
  Sequence follow();

  SequenceHandle splineSpeedCoroutine;
  List<Ref<SceneObject>> wheel;
  float before_ = NAN;  // its position in the last frame
};
