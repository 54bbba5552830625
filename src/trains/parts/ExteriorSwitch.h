// Switches the whole player train between its outside and inside views.
#pragma once

#include "content/EngineInfo.h"

class TrainData;

ENUM(ExteriorState, ON, OFF)

class ExteriorData : public Component {
 public:
  Ref<SceneObject> DataExterior;  // shown only in outside views

  DESCRIBED(ExteriorData)
};

class ExteriorSwitch : public Component {
 public:
  List<Ref<SceneObject>> ExteriorModel, InteriorModel;  // one entry per unit, engines first; entries may be empty
  JobType playerJob = JobType::Passenger;

  void listUnits(const TrainData& train);  // again after coupling and decoupling
  void ExieriorState(bool exterior, bool interior);
  void ExternalSwitchState(ExteriorState state);  // ON: seen from outside

  DESCRIBED(ExteriorSwitch)

 protected:
  void onStart() override { start(findTrain()); }

 private:
  Sequence findTrain();
};
