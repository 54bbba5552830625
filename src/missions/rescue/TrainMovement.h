// A unit of a train that only a story moves. It is on the network like any other: signals and other trains know it.
#pragma once

#include "events/Staging.h"

namespace platform {
class Follower;
}
class TrainUnit;

class TrainMovement : public Component {
 public:
  float position = 0;  // of its middle, behind the place to which the train's front will come
  Ref<Follower> splineController;
  Ref<SceneObject> unit;  // its model, whose +z is its front

  // Puts the unit that many metres short of its place, on its way towards the player. `ahead` is null for the engine.
  void AssignSpline(const stage::RailPoint& place, float shortOfPlace, const Ref<TrainMovement>& ahead);
  void arrive();                                                      // at once at its place, and stands there
  void AvalancheTrainMovement(float achieveSpeed, float totalTimer);  // metres a second; seconds
  // The player's train touches it, or has run into it by that many metres, and pushes it on.
  void CoachShake(float overlap);
  // From now on it keeps its distance to the player's train.
  void couple();
  void WiperAnimation();  // on, or off again

  DESCRIBED(TrainMovement)

 protected:
  void onFrame() override;

 private:
  Sequence changeSpeed(float from, float to, float seconds);
  Sequence shake(float way);
  Sequence follow();

  void enterNetwork(const Ref<TrainMovement>& ahead);

  SequenceHandle splineSpeedCoroutine;
  Ref<TrainUnit> onNetwork_;
  float place_ = 0;
  List<Ref<SceneObject>> wheel;
  float before_ = NAN;  // its position in the last frame
};
