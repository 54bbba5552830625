/*
 * Keeps the player's progress with engines and coaches in a saved record: blueprints, building
 * steps, skins, horns, selections and wear. After loading, Init walks both catalogues, adds an
 * entry for each component that has none, and copies blueprints and building steps back into the
 * catalogue. Later calls find an entry by its id alone, so engines and coaches must not share ids.
 * Some methods change the record without saving it, among them setBlueprints and the wear methods,
 * and leave that to a later save.
 */
#include "core/records/BuilderData.h"

#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "platform/services/Preferences.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "store/reveal/AddRewards.h"
#include "ui/Menu.h"
#include "ui/overlay/CommonPop.h"

RECORD_DESCRIPTION(TrainDataDetails, storedKiloMeter)
RECORD_DESCRIPTION(BuilderRequirementData, _type, bought)
RECORD_DESCRIPTION(SkinRequirementData, _skinType, isClaimed)
RECORD_DESCRIPTION(HornRequirementData, _hornId, isClaimed)
RECORD_DESCRIPTION(ServicingRequirementData, servicingValue, _servicingId, faultAffectedItem)
RECORD_DESCRIPTION(CustomizationSelection, builderSkinSelection, hornSelection, propsSelection)
RECORD_DESCRIPTION(BuilderDataValue, havingBluePrint, builderId, isBuild, selfBought, trainDataDetails,
                   _builderRequirementData, _skinRequirementData, _hornRequirementData, _servicingRequirementData,
                   customizationSelection)
RECORD_DESCRIPTION(BuilderData, builderTabIndex, _builderDataValue, isConditionRestored)

namespace {

// Without a catalogue the list is empty, so loops over it do nothing.
List<Ref<TrainBuilderRequirements>> requirementsBelow(const Component* catalogue) {
  if (!catalogue) return {};
  return catalogue->object().findAllBelow<TrainBuilderRequirements>(Among::all);
}

// Other reward types have no building requirements and get an empty list.
List<Ref<TrainBuilderRequirements>> requirementsFor(RewardType type) {
  if (type == RewardType::engine) return requirementsBelow(MainController::engineInfo.get());
  if (type == RewardType::coach) return requirementsBelow(MainController::coachInfo.get());
  return {};
}

SkinRequirementData storedForm(const SkinRequirement& skin) { return {skin._skinType, skin.isClaimed}; }
HornRequirementData storedForm(const HornRequirement& horn) { return {horn.hornId, horn.isClaimed}; }

// Copies the player's progress into the catalogue's entry.
void show(const BuilderDataValue& value, TrainBuilderRequirements& component) {
  // Steps are matched by type, not by position, so a step that the record lacks keeps the
  // catalogue's own flag. Claimed skins and horns are not copied.
  component.havingBlueprint = static_cast<float>(value.havingBluePrint);
  for (BuildingRequiremets& step : component.buildingRequirements)
    for (const BuilderRequirementData& stored : value._builderRequirementData)
      if (stored._type == step.requirementType) step.bought = stored.bought;
}

// The record doesn't say whether an id is an engine's or a coach's, so both catalogues are
// searched.
void showInCatalogues(const BuilderDataValue& value) {
  for (RewardType type : {RewardType::engine, RewardType::coach})
    for (const Ref<TrainBuilderRequirements>& component : requirementsFor(type))
      if (component->id == value.builderId) show(value, *component);
}

}  // namespace

// Saving and loading --------------------------------------------------------------------------------------------------

void BuilderData::SerializedBuilderData() {
  // Saves the shared record, whichever object the method is called on.
  saveRecord(MainController::builderData, SaveGameEnum::BuilderDataTVQAlpha_New);
}

// Loads before anything is written, so that a fresh record never overwrites a save.
void BuilderData::DeSerializedBuilderData() {
  loadRecord(MainController::builderData, SaveGameEnum::BuilderDataTVQAlpha_New);
  MainController::builderData->Init();
}

void BuilderData::Init() {
  SaveDataInit(requirementsBelow(MainController::engineInfo.get()));
  SaveDataInit(requirementsBelow(MainController::coachInfo.get()));
}

void BuilderData::SaveDataInit(const List<Ref<TrainBuilderRequirements>>& trainBuilderRequirementData) {
  for (const Ref<TrainBuilderRequirements>& component : trainBuilderRequirementData) {
    if (!GetBuilderData(component->id)) AddNewBuilderData(component);
    Shared<BuilderDataValue> value = GetBuilderData(component->id);
    // The catalogue may have grown since the save.
    for (int i = value->_skinRequirementData.count(); i < component->skinRequirementData.count(); ++i)
      value->_skinRequirementData.add(storedForm(component->skinRequirementData[i]));
    // Skins and horns are compared by count alone: with 2 stored and 4 in the catalogue, the
    // entries at 2 and 3 are appended. New ones must therefore be added at the end of the
    // catalogue's list. One put in the middle would be missed, and the last one stored twice.
    for (int i = value->_hornRequirementData.count(); i < component->hornRequirementData.count(); ++i)
      value->_hornRequirementData.add(storedForm(component->hornRequirementData[i]));
    const int total = truncated(component->totalBlueprint);
    // A finished train stays finished when the catalogue raises its total: 8 stored against a new
    // total of 10 becomes 10. An unfinished one that already has enough, such as 8 when the total
    // falls from 10 to 8, gets its steps marked as bought below.
    if (value->isBuild)
      value->havingBluePrint = std::max(value->havingBluePrint, total);  // it may have asked for fewer
    if (total <= value->havingBluePrint && !value->isBuild) BuilderDataFeedSepartelyRequirement(component->id);
    // Comes last, so that the catalogue receives the corrected values.
    show(*value, *component);
  }
  SerializedBuilderData();
}

// Does not look for an existing entry, so callers check with GetBuilderData first. A second entry
// with the same id would never be found, as the lookup stops at the first.
void BuilderData::AddNewBuilderData(Ref<TrainBuilderRequirements> component) {
  auto value = Shared<BuilderDataValue>::make();
  value->builderId = component->id;
  value->havingBluePrint = truncated(component->havingBlueprint);
  for (const BuildingRequiremets& step : component->buildingRequirements)
    value->_builderRequirementData.add({step.requirementType, step.bought});
  for (const SkinRequirement& skin : component->skinRequirementData) value->_skinRequirementData.add(storedForm(skin));
  for (const HornRequirement& horn : component->hornRequirementData) value->_hornRequirementData.add(storedForm(horn));
  // Each part starts fully serviced, at 100, and without faults.
  for (const ServicingRequirement& item : component->servicingData)
    value->_servicingRequirementData.add({100, item.serviceDetails, {}});
  // The entry must be in the list before the call below, which looks it up by id.
  _builderDataValue.add(value);
  if (component->totalBlueprint <= static_cast<float>(value->havingBluePrint))
    BuilderDataFeedSepartelyRequirement(component->id);
}

// Gives the first entry with this id, or null. The pointer shares the entry with the record, so a
// change made through it changes the record.
Shared<BuilderDataValue> BuilderData::GetBuilderData(int id) const {
  for (const Shared<BuilderDataValue>& value : _builderDataValue)
    if (value && value->builderId == id) return value;
  return nullptr;
}

// Blueprints and building ---------------------------------------------------------------------------------------------

void BuilderData::BuilderDataFeedSepartelyRequirement(int id) {
  if (Shared<BuilderDataValue> value = GetBuilderData(id)) {
    for (BuilderRequirementData& step : value->_builderRequirementData) step.bought = true;
    // An entry without steps is not marked as built here. SetBluePrintValueManual therefore sets
    // the flag itself.
    if (!value->_builderRequirementData.empty()) value->isBuild = true;
    showInCatalogues(*value);
  }
  SerializedBuilderData();
}

// Replaces the count, does not add to it, and does not save. An unknown id is ignored.
void BuilderData::setBlueprints(int id, int count) {
  const Shared<BuilderDataValue> value = GetBuilderData(id);
  if (!value) return;
  value->havingBluePrint = count;
  showInCatalogues(*value);
}

void BuilderData::SetBuilderBluePrintDataFeed(Ref<TrainBuilderRequirements> component) {
  if (!component) return;
  if (!GetBuilderData(component->id)) AddNewBuilderData(component);
  setBlueprints(component->id, truncated(component->havingBlueprint));
}

// Purchased and claimed flags are never cleared, even if the catalogue doesn't show them yet.
void BuilderData::SetBuilderData(Ref<TrainBuilderRequirements> component) {
  if (!component) return;
  // Only an existing entry needs merging, since a new one copies the catalogue's flags as they
  // are.
  if (Shared<BuilderDataValue> value = GetBuilderData(component->id)) {
    for (BuilderRequirementData& stored : value->_builderRequirementData)
      for (const BuildingRequiremets& step : component->buildingRequirements)
        if (step.requirementType == stored._type) stored.bought |= step.bought;
    for (SkinRequirementData& stored : value->_skinRequirementData)
      for (const SkinRequirement& skin : component->skinRequirementData)
        if (skin._skinType == stored._skinType) stored.isClaimed |= skin.isClaimed;
  } else {
    AddNewBuilderData(component);
  }
  SerializedBuilderData();

  // The dot on the garage button is shown for the first vehicle only.
  constexpr const char* key = "trainDots";
  // The key is missing on the first call only. Later calls still reach the overlay, but with
  // false.
  bool isFirst = !preferences::has(key);
  if (isFirst) preferences::set(key, 1);
  if (CommonPop::_commonPopController) overlay().ShowGarageNotification(isFirst);
}

// Gives blueprints. With the last of them the train is unlocked.
void BuilderData::SetBluePrintValueManual(int id, int count, int totalCount) {
  BuilderData& saved = *MainController::builderData;
  Shared<BuilderDataValue> value = saved.GetBuilderData(id);
  if (!value) return;
  saved.setBlueprints(id, value->havingBluePrint + count);
  // Holds the new sum, not just the blueprints given now: 7 held and 3 given make 10.
  value->selfBought = value->havingBluePrint;
  // With a total of 10, those 10 are enough. Having more than the total counts too.
  if (value->havingBluePrint >= totalCount) {
    value->isBuild = true;
    saved.BuilderDataFeedSepartelyRequirement(id);
    GameplayAnalyticsService::UnlockVehicle(id);
  }
  saved.SerializedBuilderData();
}

Ref<TrainBuilderRequirements> BuilderData::GetTrainBuilderRequirements(const AddRewards& reward) {
  for (const Ref<TrainBuilderRequirements>& component : requirementsFor(reward.rewardType)) {
    if (component->id != reward.id) continue;
    if (reward.skinType == SkinType::None) {
      // The sum starts from the catalogue's count, not the record's, and goes to both. Nothing is
      // saved yet.
      setBlueprints(component->id, truncated(component->havingBlueprint) + reward.itemCount);
    } else {
      for (SkinRequirement& skin : component->skinRequirementData) {
        if (skin._skinType != reward.skinType) continue;
        // Only the catalogue is marked here. The record takes the flag over when SetBuilderData
        // merges the component.
        skin.isClaimed = true;
        break;
      }
    }
    return component;
  }
  return nullptr;
}

Ref<TrainBuilderRequirements> BuilderData::GetTrainBuilderRequirements(int id, int rewardCount, RewardType rewardType) {
  return GetTrainBuilderRequirements({.rewardType = rewardType, .id = id, .itemCount = rewardCount});
}

// Reads the catalogue's flags, not the record's. A component without steps counts as built.
bool BuilderData::IsAlreadyBuild(Ref<TrainBuilderRequirements> component) const {
  return std::ranges::all_of(component->buildingRequirements, &BuildingRequiremets::bought);
}

// True for the stage in between: the blueprints are complete, but at least one step is still open.
// Once all steps are bought it is false again.
bool BuilderData::IsBought(Ref<TrainBuilderRequirements> component) const {
  return component->totalBlueprint == component->havingBlueprint && !IsAlreadyBuild(component);
}

// Reads the record. Steps of type None count as done, and an unknown id gives false.
bool BuilderData::IsCheckBoughtRequirement(int id) const {
  Shared<BuilderDataValue> value = GetBuilderData(id);
  if (!value) return false;
  return std::ranges::all_of(value->_builderRequirementData, [](const BuilderRequirementData& step) {
    return step.bought || step._type == RequirementType::None;
  });
}

// Here a step of type None never counts, even if it is marked as bought.
bool BuilderData::isBoughtAnyRequirement(int id) const {
  Shared<BuilderDataValue> value = GetBuilderData(id);
  return value && std::ranges::any_of(value->_builderRequirementData, [](const BuilderRequirementData& step) {
           return step.bought && step._type != RequirementType::None;
         });
}

bool BuilderData::IsBoughtBuilderRequirement(int id, RequirementType requirementType) const {
  if (Shared<BuilderDataValue> value = GetBuilderData(id))
    for (const BuilderRequirementData& step : value->_builderRequirementData)
      if (step._type == requirementType) return step.bought;
  return false;
}

// Gives the first open step: with one bought, one of type None and one open, the result is 2. It
// is also 0 when no step is open or the id is unknown, so 0 alone doesn't prove that the first
// step is open.
int BuilderData::IsBuilderRequirementIndex(int id) const {
  Shared<BuilderDataValue> value = GetBuilderData(id);
  for (int i = 0; value && i < value->_builderRequirementData.count(); ++i) {
    const BuilderRequirementData& step = value->_builderRequirementData[i];
    if (!step.bought && step._type != RequirementType::None) return i;
  }
  return 0;
}

// Skins, horns and props ----------------------------------------------------------------------------------------------

void BuilderData::BuySKin(Ref<TrainBuilderRequirements> component, SkinType skinType) {
  // The component must already have an entry. The record's list keeps that entry alive during the
  // loop. The catalogue's own flag is left as it is, and the record is saved only if the skin is
  // found.
  for (SkinRequirementData& skin : GetBuilderData(component->id)->_skinRequirementData) {
    if (skin._skinType != skinType) continue;
    skin.isClaimed = true;
    return SerializedBuilderData();
  }
}

// Works as BuySKin does, with the horn's id as the key.
void BuilderData::BuyHorn(Ref<TrainBuilderRequirements> component, int hornId) {
  for (HornRequirementData& horn : GetBuilderData(component->id)->_hornRequirementData) {
    if (horn._hornId != hornId) continue;
    horn.isClaimed = true;
    return SerializedBuilderData();
  }
}

// The selection comes first and the train's id second. Both are plain integers, so the compiler
// won't notice a swap. The train must have an entry, as with the two methods below.
void BuilderData::SkinSelectionFeed(int selectionId, int id) {
  GetBuilderData(id)->customizationSelection.builderSkinSelection = selectionId;
  SerializedBuilderData();
}

void BuilderData::HornSelectionFeed(int selectionId, int id) {
  GetBuilderData(id)->customizationSelection.hornSelection = selectionId;
  SerializedBuilderData();
}

void BuilderData::PropsSelectionFeed(int selectionId, int id) {
  GetBuilderData(id)->customizationSelection.propsSelection = selectionId;
  SerializedBuilderData();
}

// Wear and servicing --------------------------------------------------------------------------------------------------

void BuilderData::SetKiloMeter(int id) {
  Shared<BuilderDataValue> value = GetBuilderData(id);
  if (!value) return;
  float& kilometres = value->trainDataDetails.storedKiloMeter;
  kilometres += 5;
  // True at every full 10 kilometres, which is every second call: 5 gives 50 and no wear, 10 gives
  // 100 and wear. The exact comparison works because the distance starts at 0 and grows in fives,
  // which a float holds exactly.
  if (std::fmod(kilometres * 10, 100.0f) == 0) SetServicingData(id);
}

void BuilderData::SetServicingData(int id) {
  // Each part draws its own loss, between 0.12 and 0.34, and stops at 0: with 0.2 left, a loss of
  // 0.3 gives 0.
  for (ServicingRequirementData& item : GetBuilderData(id)->_servicingRequirementData)
    item.servicingValue = std::max(item.servicingValue - rng().real(0.12f, 0.34f), 0.0f);
}

// Restores the parts of all entries, but leaves their kilometres as they are.
void BuilderData::ServiceAllTrain() {
  for (const Shared<BuilderDataValue>& value : _builderDataValue)
    for (ServicingRequirementData& item : value->_servicingRequirementData) {
      item.servicingValue = 100;
      item.faultAffectedItem.clear();
    }
  SerializedBuilderData();
}

// Changes the first part that matches, and saves only if there is one.
void BuilderData::SetAfterServicingData(int id, float percentanges, TrainPartServiceDetails servicing) {
  for (ServicingRequirementData& item : GetBuilderData(id)->_servicingRequirementData) {
    if (item._servicingId != servicing) continue;
    item.servicingValue = percentanges;
    item.faultAffectedItem.clear();
    return SerializedBuilderData();
  }
}

void BuilderData::SetAfterServicingData(int id, float percentanges, const ServicingRequirement& servicing) {
  // Reset before the call below, so that its save includes the new distance.
  GetBuilderData(id)->trainDataDetails.storedKiloMeter = 0;
  SetAfterServicingData(id, percentanges, servicing.serviceDetails);
}

// The pointer leads into the entry's own list, so use it at once and don't keep it: adding parts
// or loading the record may make it invalid. Null means that the train or the part has no entry.
const ServicingRequirementData* BuilderData::ReturnServicingData(TrainPartServiceDetails part, int id) const {
  if (Shared<BuilderDataValue> value = GetBuilderData(id))
    for (const ServicingRequirementData& item : value->_servicingRequirementData)
      if (item._servicingId == part) return &item;
  return nullptr;
}

// True as soon as one part is at 10 or below. An unknown id gives false.
bool BuilderData::ReturnServicingStatus(int id) const {
  Shared<BuilderDataValue> value = GetBuilderData(id);
  return value && std::ranges::any_of(value->_servicingRequirementData,
                                      [](const ServicingRequirementData& item) { return item.servicingValue <= 10; });
}

// An item missing from the record counts as fully serviced.
float BuilderData::GetServicingTotalValue(Ref<TrainBuilderRequirements> component) const {
  // Also keeps the division at the end from dividing by zero.
  if (component->servicingData.empty()) return 100;
  float total = 0;
  for (const ServicingRequirement& item : component->servicingData) {
    const ServicingRequirementData* stored = ReturnServicingData(item.serviceDetails, component->id);
    total += stored ? stored->servicingValue : 100;
  }
  // Parts at 100 and 40 and one missing from the record give 240 / 3 = 80.
  return total / static_cast<float>(component->servicingData.count());
}
