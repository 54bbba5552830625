// The measures and the kind of an engine or coach.
#pragma once

#include "network/followers/CompartmentController.h"

class TrainLength : public Component {
 public:
  float length = 0;  // over the couplers: the distance between the unit's two points on the track
  CoachModel CoachType = CoachModel::Engine;
  float weight = 0;  // a whole train counts as light at 100 and as heavy at 900

  // Kept with the model; trips do not read them.
  int category = 0;
  float wheel_pos1 = 0, wheel_pos2 = 0, offset = 0;

  DESCRIBED(TrainLength)
};
