// The catalogue of train faults, and the faults of the running trip.
#pragma once

#include "garage/TrainBuilderRequirements.h"
#include "trains/faults/FaultAffectedItem.h"

// stand-in: the faults; until then every train is sound
class TrainFaultsInfo : public Component {
 public:
  SequenceHandle trainFaultRoutine;

  Sequence TrainFaultFetching() { co_return; }
  bool IsAvailableIssue(FaultAffectedItem /*item*/) const { return false; }
  bool IsAvailableAffectedItem(int /*id*/, TrainPartServiceDetails /*part*/) const { return false; }
  bool IsFaultAvailable(const List<TrainPartServiceDetails>& /*parts*/) const { return false; }

  DESCRIBED(TrainFaultsInfo)
};
