// A developer's tool: lays the units of a test train along a spline.
#pragma once

#include "platform/motion/Follower.h"

class TrainSpawnning : public Component {
 public:
  Ref<Spline> Track;
  int Position = 0;  // where the first unit begins
  Ref<SceneObject> engine_model;
  List<Ref<SceneObject>> Train_Model;
  List<float> Train_Model_Position;  // positions of the units' centres

  DESCRIBED(TrainSpawnning)

 protected:
  void onStart() override;

 private:
  Sequence placeUnits();
};
