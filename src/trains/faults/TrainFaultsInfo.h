// The catalogue of train faults. At every stop the player's engine may develop some: the lower a part's servicing value
// in the garage record, the likelier. A fault stays on that record until the part is serviced.
#pragma once

#include "garage/TrainBuilderRequirements.h"
#include "trains/faults/FaultAffectedItem.h"

struct ServicingRequirementData;

ENUM(Train, Engine, Coach)
ENUM(ScoreImpactStatus, NotImpact, Impact)

struct TrainFaultsData {
  std::string faultName;
  int faultPercentage = 0;     // can occur only while the part's servicing value is below this
  int affectedPercentage = 0;  // how much of the affected item still works
  FaultAffectedItem affectedItem = FaultAffectedItem::None;
  ScoreImpactStatus scoreImpactStatus = ScoreImpactStatus::NotImpact;
  Asset<SoundClip> soundClip;
  int messageIndex = -1;
  DESCRIBED_RECORD
};

// The faults of one serviceable part.
class TrainFaultsClass : public Component {
 public:
  Train trainParts = Train::Engine;
  TrainPartServiceDetails trainFaultsItem = TrainPartServiceDetails::PowerUnit;
  List<TrainFaultsData> trainFaults;

  DESCRIBED(TrainFaultsClass)
};

class TrainFaultsInfo : public Component {
 public:
  List<Ref<TrainFaultsClass>> trainFaultsClass;
  List<TrainFaultsData> runTimeTrainFaults;  // drawn for this leg, and counting for the score
  SequenceHandle trainFaultRoutine;

  // Drawing faults ----------------------------------------------------------------------------------------------------
  Sequence TrainFaultFetching();  // for the engine of the current stop
  Event<> faultsDrawn;
  void GetAffectedItems(int id);  // for the vehicle with that garage id

  // The catalogue. Each returns the first match, or null --------------------------------------------------------------
  Ref<TrainFaultsClass> GetAffectedFaultItem(FaultAffectedItem item) const;
  Ref<TrainFaultsClass> GetAffectedFaultItem(TrainPartServiceDetails part) const;
  const TrainFaultsData* GetAvailableAffectedTrainServicing(FaultAffectedItem item) const;

  // The train of the current stop -------------------------------------------------------------------------------------
  int GetBuilderId(FaultAffectedItem item) const;  // of the engine or coach that has the item; -1 if it is not listed
  bool IsAvailableIssue(FaultAffectedItem item) const;                      // the item is faulty now
  bool IsFaultAvailable(const List<TrainPartServiceDetails>& parts) const;  // on any of these parts of the engine
  bool CheckRunTimeTrainFaultsAffectedItem(FaultAffectedItem item) const;

  // Any vehicle of the garage -----------------------------------------------------------------------------------------
  static bool IsAvailableAffectedItem(int id, TrainPartServiceDetails part);  // the part has a fault
  static bool CheckServicingTrainFaultsAffectedItem(FaultAffectedItem item, const ServicingRequirementData& servicing);

  // The game does not use these ---------------------------------------------------------------------------------------
  bool CheckAvailableIssue_Not(FaultAffectedItem item) const { return IsAvailableIssue(item); }
  float GetAvailableAffectedRange(FaultAffectedItem item) const;  // the share that works, 0 to 1
  static List<FaultAffectedItem> GetAffectedItemList(int builderDataId, int servicingIndex);

  DESCRIBED(TrainFaultsInfo)

 private:
  void drawFaults(ServicingRequirementData& part, int badLuck);
};
