// The two halves of a train: its engines, and its coaches.
#pragma once

#include "platform/platform.h"

// stand-in: the sets' upkeep comes with the trains
class TrainParentData : public Component {
 public:
  List<Ref<SceneObject>> train_points;  // one for each unit, on the track
  List<Ref<SceneObject>> trainModel;    // the units as one sees them

  DESCRIBED(TrainParentData)
};

// stand-in: the rest of a train's record comes with the trains
class TrainData : public Component {
 public:
  Ref<TrainParentData> engine, currentCoach;

  DESCRIBED(TrainData)
};
