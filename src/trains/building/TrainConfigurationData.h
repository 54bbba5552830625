// How a train is made up from the kinds of coach in a package. It sits on the package's "Coach", whose children are the
// kinds.
#pragma once

#include "network/followers/TrainController.h"

class TrainConfigurationData : public Component {
 public:
  List<int> percentage;  // share of each kind; exactly 1 asks for a single coach
  TrainType typeTrain = TrainType::passenger;

  // How many coaches of each kind a train of that many gets. The kind with the largest share takes up the rounding.
  List<int> countsFor(int coaches) const;

  DESCRIBED(TrainConfigurationData)
};
