// A coach of a train on the network.
#pragma once

#include "network/followers/TrainController.h"

ENUM(CoachModel, Engine, SeatedEngine, Passenger, Restaurant, Freight, EngineReverse, Generator)

class CompartmentController : public TrainUnit {
 public:
  Ref<TrainController> trainController;
  CoachModel coachmodeltype = CoachModel::Passenger;

  void init(Ref<TrainController> train);  // also for the coaches behind it
  void MyUpdate(float speed);
  void swapDirection();  // also for the coaches behind it

  DESCRIBED(CompartmentController)

 protected:
  void onPassed(const Ref<TrackItem>& item) override;
};
