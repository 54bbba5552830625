/*
 * Draws faults for the engine of the current stop and answers questions about them. A draw reads
 * the catalogue in trainFaultsClass and writes to two places: the part's garage record, which
 * keeps the fault, and runTimeTrainFaults, which is emptied before each draw and holds only faults
 * that count for the score. Queries about a faulty item go to the garage record, so they also see
 * faults from earlier draws. The item leads to its catalogue part, and that part tells whether the
 * engine's or the coach's record is searched.
 */
#include "trains/faults/TrainFaultsInfo.h"

#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"

using namespace stage;

RECORD_DESCRIPTION(TrainFaultsData, faultName, faultPercentage, affectedPercentage, affectedItem, scoreImpactStatus,
                   soundClip, messageIndex)
DESCRIPTION(TrainFaultsClass, Component, trainParts, trainFaultsItem, trainFaults)
DESCRIPTION(TrainFaultsInfo, Component, trainFaultsClass)

namespace {

const StationListClass& currentStop() { return trip().currentStop(); }
Shared<BuilderDataValue> garageRecord(int id) { return MainController::builderData->GetBuilderData(id); }

// The result points into the given list, so it is valid only until that list changes.
const TrainFaultsData* faultOf(const List<TrainFaultsData>& faults, FaultAffectedItem item) {
  auto found = std::ranges::find(faults, item, &TrainFaultsData::affectedItem);
  return found == faults.end() ? nullptr : &*found;
}

// With a faultPercentage of 40 and a servicing value of 10, the second test passes for draws above
// 10, about three in four; a badLuck of 50 then lets about half of those through. The first test
// spares the draws for a part that is too well kept to fail.
bool strikes(const TrainFaultsData& fault, float servicingValue, int badLuck) {
  return servicingValue < static_cast<float>(fault.faultPercentage) &&
         servicingValue < static_cast<float>(rng().integer(0, fault.faultPercentage)) &&
         rng().integer(0, 100) < badLuck;
}

}  // namespace

Sequence TrainFaultsInfo::TrainFaultFetching() {
  runTimeTrainFaults.clear();
  // The records are complete before the wait begins, so whoever hears faultsDrawn can query them
  // at once.
  GetAffectedItems(currentStop().engineId);
  co_await seconds(0.1f);
  faultsDrawn.raise();
  trainFaultRoutine = nullptr;
}

void TrainFaultsInfo::GetAffectedItems(int id) {
  // As this one number limits every part, faults tend to come together or not at all: at 0 the
  // last test in strikes can't pass, and the vehicle is spared.
  const int badLuck = rng().integer(0, 100);  // percent; the same for all parts
  if (Shared<BuilderDataValue> vehicle = garageRecord(id))
    for (ServicingRequirementData& part : vehicle->_servicingRequirementData) drawFaults(part, badLuck);
}

// A part gets at most one new fault that counts for the score.
void TrainFaultsInfo::drawFaults(ServicingRequirementData& part, int badLuck) {
  Ref<TrainFaultsClass> possible = GetAffectedFaultItem(part._servicingId);
  if (!possible) return;
  for (const TrainFaultsData& fault : possible->trainFaults) {
    if (!strikes(fault, part.servicingValue, badLuck)) continue;
    // A fault left from an earlier draw can strike again, but it is noted on the record only once.
    if (!CheckServicingTrainFaultsAffectedItem(fault.affectedItem, part))
      part.faultAffectedItem.add(fault.affectedItem);
    // Returning here leaves the part's remaining faults untried. Faults without score impact, and
    // those already in the list, let the loop go on.
    if (fault.scoreImpactStatus == ScoreImpactStatus::Impact &&
        !CheckRunTimeTrainFaultsAffectedItem(fault.affectedItem))
      return runTimeTrainFaults.add(fault);
  }
}

Ref<TrainFaultsClass> TrainFaultsInfo::GetAffectedFaultItem(FaultAffectedItem item) const {
  for (const Ref<TrainFaultsClass>& part : trainFaultsClass)
    if (faultOf(part->trainFaults, item)) return part;
  return nullptr;
}

Ref<TrainFaultsClass> TrainFaultsInfo::GetAffectedFaultItem(TrainPartServiceDetails part) const {
  for (const Ref<TrainFaultsClass>& each : trainFaultsClass)
    if (each->trainFaultsItem == part) return each;
  return nullptr;
}

const TrainFaultsData* TrainFaultsInfo::GetAvailableAffectedTrainServicing(FaultAffectedItem item) const {
  Ref<TrainFaultsClass> part = GetAffectedFaultItem(item);
  return part ? faultOf(part->trainFaults, item) : nullptr;
}

// The catalogue decides between engine and coach through trainParts; the garage records are not
// searched for the item. IsAvailableIssue passes even the -1 on to the garage and takes a null
// record as no fault.
int TrainFaultsInfo::GetBuilderId(FaultAffectedItem item) const {
  Ref<TrainFaultsClass> part = GetAffectedFaultItem(item);
  if (!part) return -1;
  return part->trainParts == Train::Engine ? currentStop().engineId : currentStop().coachId;
}

bool TrainFaultsInfo::IsAvailableIssue(FaultAffectedItem item) const {
  Shared<BuilderDataValue> vehicle = garageRecord(GetBuilderId(item));
  return vehicle && std::ranges::any_of(vehicle->_servicingRequirementData, [&](const auto& part) {
           return CheckServicingTrainFaultsAffectedItem(item, part);
         });
}

float TrainFaultsInfo::GetAvailableAffectedRange(FaultAffectedItem item) const {
  if (!IsAvailableIssue(item)) return 1;
  // An affectedPercentage of 40 gives 0.4, while an item without a fault has already returned 1.
  return static_cast<float>(GetAvailableAffectedTrainServicing(item)->affectedPercentage) / 100;
}

// Only the engine's record is looked at, so a fault noted on the coach's record does not count
// here.
bool TrainFaultsInfo::IsFaultAvailable(const List<TrainPartServiceDetails>& parts) const {
  return std::ranges::any_of(parts, [](auto part) { return IsAvailableAffectedItem(currentStop().engineId, part); });
}

bool TrainFaultsInfo::CheckRunTimeTrainFaultsAffectedItem(FaultAffectedItem item) const {
  return faultOf(runTimeTrainFaults, item) != nullptr;
}

bool TrainFaultsInfo::IsAvailableAffectedItem(int id, TrainPartServiceDetails part) {
  Shared<BuilderDataValue> vehicle = garageRecord(id);
  if (!vehicle) return false;
  const List<ServicingRequirementData>& parts = vehicle->_servicingRequirementData;
  auto found = std::ranges::find(parts, part, &ServicingRequirementData::_servicingId);
  return found != parts.end() && !found->faultAffectedItem.empty();
}

// Nothing is checked: the id must have a garage record, and the index must lie within its list of
// parts.
List<FaultAffectedItem> TrainFaultsInfo::GetAffectedItemList(int builderDataId, int servicingIndex) {
  return garageRecord(builderDataId)->_servicingRequirementData[servicingIndex].faultAffectedItem;
}

bool TrainFaultsInfo::CheckServicingTrainFaultsAffectedItem(FaultAffectedItem item,
                                                            const ServicingRequirementData& servicing) {
  return servicing.faultAffectedItem.contains(item);
}
