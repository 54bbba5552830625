// Links a train's head point to the train's two halves.
#pragma once

#include "trains/building/TrainParentData.h"

class TrainData : public Component {
 public:
  Ref<TrainParentData> engine, currentCoach;
  Ref<TrainParentData> connectedCoach;  // waits at the next stop to be coupled
  int coachPackageId = 0;               // as last given to Init

  // After building, coupling and decoupling: finds both sets and names the train's service. The ids are package ids.
  void Init(int coachId, int engineId);
  List<Ref<CompartmentData>> units() const;  // engines, then coaches

  DESCRIBED(TrainData)
};
