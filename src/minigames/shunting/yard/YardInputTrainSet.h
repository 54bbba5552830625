// A kind of train that the yard can ask for, or fill its sidings with.
#pragma once

#include "content/Vocabulary.h"
#include "platform/platform.h"

namespace shunting {

class YardInputTrainSet : public Component {
 public:
  TrainEngine engineType = TrainEngine::None;
  TrainCoach coachType = TrainCoach::None;  // no two sets of a yard may have the same
  int noOfCoaches = 0;
  Ref<SceneObject> engineModel, compartmentModel;
  float coachLength = 3.2f;  // also the spacing of the stop points
  float engineLength = 7;
  bool toBeAssembled = false;  // set by the deal

  DESCRIBED(YardInputTrainSet)
};

}  // namespace shunting
