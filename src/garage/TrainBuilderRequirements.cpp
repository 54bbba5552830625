/*
 * Describes the garage's record types and, once a catalogue entry is created, derives part of its
 * data from the components beside it: id, availability, reward type and the credits of its tier.
 * The same step turns the blueprint counts of the parts into running totals.
 */
#include "garage/TrainBuilderRequirements.h"

#include "content/AssetBundleClass.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "core/wallet/RDataTVQ.h"

RECORD_DESCRIPTION(BuildingRequiremets, bought, description, blueprintRequirememt, inGameMoneyRequirementsCredits,
                   requirementType)
RECORD_DESCRIPTION(SkinRequirement, naming, description, _skinType, creditValue, isClaimed, itemBuyValue)
RECORD_DESCRIPTION(HornRequirement, naming, description, texture, hornId, creditValue, isClaimed, _hornType,
                   itemBuyValue)
RECORD_DESCRIPTION(ServicingRequirement, naming, description, serviceDetails)
DESCRIPTION(TrainBuilderRequirements, Component, id, itemName, totalBlueprint, havingBlueprint, availableState,
            _tierType, _rewardType, _rewardingType, _rewardState, buildingRequirements, skinRequirementData,
            hornRequirementData, servicingData)

void TrainBuilderRequirements::onCreated() {
  // The package component must stand on the same object, because the id and the asset type are
  // read from it unchecked.
  _assetBundleClass = object().find<AssetBundleClass>();
  id = _assetBundleClass->id;
  if (Ref<CoachClass> coach = object().find<CoachClass>())
    availableState = coach->_availableState;
  else if (Ref<EngineClass> engine = object().find<EngineClass>())
    availableState = engine->_availableState;
  if (_assetBundleClass->assetType == AssetBundleType::engine) _rewardType = RewardType::engine;
  if (_assetBundleClass->assetType == AssetBundleType::coach) _rewardType = RewardType::coach;
  rewardCreditValue = MainController::rDataTVQ->RCTValue(_tierType);
  // Each part takes on the total before it: counts of 10, 20 and 30 become 10, 30 and 60. A second
  // pass over the same list would add them up again.
  for (int i = 1; i < buildingRequirements.count(); ++i)
    buildingRequirements[i].blueprintRequirememt += buildingRequirements[i - 1].blueprintRequirememt;
}
