// How a part of a unit's model finds the train that it belongs to.
#pragma once

#include "platform/platform.h"

class AITrainManager;
class PlayerTrainManager;
class TrainController;

// The train whose points carry the unit around `part`; none while it is being built, and for coaches without an engine.
Ref<TrainController> trainOf(const SceneObject& part);

// The driver of that train: one of the two, or neither while it has none.
struct DriverLink {
  Ref<PlayerTrainManager> player;
  Ref<AITrainManager> Ai;

  static DriverLink of(const SceneObject& part);
  explicit operator bool() const { return player || Ai; }
  float speed() const;  // km/h, absolute
};
