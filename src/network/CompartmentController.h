// A coach of a train on the network.
#pragma once

#include "network/TrainController.h"

// stand-in: the followers come with their own code
class CompartmentController : public Component {
 public:
  Ref<TrainController> trainController;
  Direction direction = Direction::backward;

  COMPONENT(CompartmentController, Component, direction)
};
