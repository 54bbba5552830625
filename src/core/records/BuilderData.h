// The garage's saved state, per engine and coach: blueprints collected, parts built, skins and horns owned and
// selected, and condition. Keyed by the vehicle's catalogue id.
#pragma once

#include "core/saves/SavedRecord.h"
#include "garage/TrainBuilderRequirements.h"
#include "trains/faults/FaultAffectedItem.h"

struct AddRewards;

struct TrainDataDetails {
  float storedKiloMeter = 0;  // since the last service, in units of 10 m
  DESCRIBED_RECORD
};

struct BuilderRequirementData {
  RequirementType _type = RequirementType::Shell;
  bool bought = false;
  DESCRIBED_RECORD
};

struct SkinRequirementData {
  SkinType _skinType = SkinType::None;
  bool isClaimed = false;
  DESCRIBED_RECORD
};

struct HornRequirementData {
  int _hornId = 0;
  bool isClaimed = false;
  DESCRIBED_RECORD
};

struct ServicingRequirementData {
  float servicingValue = 100;  // percent of a full service
  TrainPartServiceDetails _servicingId = TrainPartServiceDetails::PowerUnit;
  List<FaultAffectedItem> faultAffectedItem;
  DESCRIBED_RECORD
};

struct CustomizationSelection {
  int builderSkinSelection = 0, hornSelection = 0, propsSelection = -1;  // -1: no props in the cab
  DESCRIBED_RECORD
};

struct BuilderDataValue {
  int havingBluePrint = 0;
  int builderId = 0;
  bool isBuild = false;
  int selfBought = 0;  // blueprints after the last collection in the garage
  TrainDataDetails trainDataDetails;
  List<BuilderRequirementData> _builderRequirementData;
  List<SkinRequirementData> _skinRequirementData;
  List<HornRequirementData> _hornRequirementData;
  List<ServicingRequirementData> _servicingRequirementData;
  CustomizationSelection customizationSelection;
  DESCRIBED_RECORD
};

class BuilderData : public SerializationKestrova {
 public:
  int builderTabIndex = 0;
  List<Shared<BuilderDataValue>> _builderDataValue;
  bool isConditionRestored = false;  // wear and kilometres are no longer taken from the cloud

  void SerializedBuilderData();
  void DeSerializedBuilderData();
  bool isIntact() const { return !_builderDataValue.contains(nullptr); }
  // Synchronises record and catalogues: adds values for new vehicles, and copies the player's progress to the
  // catalogues.
  void Init();
  void SaveDataInit(const List<Ref<TrainBuilderRequirements>>& trainBuilderRequirementData);
  void AddNewBuilderData(Ref<TrainBuilderRequirements> trainBuilderRequirementData);

  // The vehicle's value, or null.
  Shared<BuilderDataValue> GetBuilderData(int id) const;

  // Blueprints and building
  void setBlueprints(int id, int count);             // in the save and in the catalogue, which shows them
  void BuilderDataFeedSepartelyRequirement(int id);  // marks every part as bought, and the vehicle as built
  void SetBuilderData(Ref<TrainBuilderRequirements> trainBuilderRequirementData);
  void SetBluePrintValueManual(int id, int count, int totalCount);
  // Adds the reward to the vehicle that it is about. Returns null if there is none.
  Ref<TrainBuilderRequirements> GetTrainBuilderRequirements(const AddRewards& rewardData);
  Ref<TrainBuilderRequirements> GetTrainBuilderRequirements(int id, int rewardCount, RewardType rewardType);
  bool IsAlreadyBuild(Ref<TrainBuilderRequirements> trainBuilderRequirements) const;
  bool IsBought(Ref<TrainBuilderRequirements> trainBuilderRequirements) const;
  bool IsCheckBoughtRequirement(int id) const;  // whether the player owns the vehicle

  // Skins, horns and props
  void BuySKin(Ref<TrainBuilderRequirements> trainBuilderRequirementsData, SkinType skinType);
  void SkinSelectionFeed(int selectionId, int id);
  void HornSelectionFeed(int selectionId, int id);
  void PropsSelectionFeed(int selectionId, int id);

  // Wear and servicing
  void SetKiloMeter(int id);      // for every 50 m driven; after every 100 m all parts wear
  void SetServicingData(int id);  // applies one step of wear
  void ServiceAllTrain();
  void SetAfterServicingData(int id, float percentanges, TrainPartServiceDetails servicing);
  void SetAfterServicingData(int id, float percentanges, const ServicingRequirement& servicing);
  // Valid until the record changes; null if there is no such item.
  const ServicingRequirementData* ReturnServicingData(TrainPartServiceDetails trainPartServiceDetails, int id) const;
  float GetServicingTotalValue(Ref<TrainBuilderRequirements> trainBuilderRequirements) const;

  // The game does not use these.

  // Takes the number that the catalogue shows.
  void SetBuilderBluePrintDataFeed(Ref<TrainBuilderRequirements> trainBuilderRequirementData);
  bool isBoughtAnyRequirement(int id) const;
  bool IsBoughtBuilderRequirement(int id, RequirementType requirementType) const;
  int IsBuilderRequirementIndex(int id) const;  // the next part to buy; 0 when there is none
  void BuyHorn(Ref<TrainBuilderRequirements> trainBuilderRequirementsData, int hornId);
  bool ReturnServicingStatus(int id) const;  // whether any part is at 10 percent or less

  DESCRIBED_RECORD
};
