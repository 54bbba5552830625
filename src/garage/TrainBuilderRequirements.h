// What the garage offers for one engine or coach: the parts it is built from, its skins and horns, and what needs
// servicing. Stands on the vehicle's catalogue entry; the player's progress with it stands in BuilderData.
#pragma once

#include "content/RewardVocabulary.h"
#include "core/wallet/ItemBuyValue.h"
#include "network/RailVocabulary.h"
#include "platform/drawing/Texture.h"

class AssetBundleClass;

ENUM(AssetTier, FirstClass, Rare, Epic, None)
ENUM(RequirementType, Shell, Cabin, Bogie, PowerUnit, Exterior, Interior, Restroom, None)
ENUM(SkinType, None, normalSkin, newyearSkin, special_livery_1, special_livery_2)
ENUM(HornType, Single, Double)
ENUM(TrainPartServiceDetails, PowerUnit, Brakes, Electrical_Engine, Interior, Cleanliness, Electrical_Coach)

struct BuildingRequiremets {
  bool bought = false;
  std::string description;
  int blueprintRequirememt = 0;  // once the entry is active: up to and including this part
  float inGameMoneyRequirementsCredits = 5;
  RequirementType requirementType = RequirementType::Shell;
  DESCRIBED_RECORD
};

struct SkinRequirement {
  std::string naming, description;
  SkinType _skinType = SkinType::None;
  float creditValue = 0;
  bool isClaimed = false;
  ItemBuyValue itemBuyValue = ItemBuyValue::Gems;
  DESCRIBED_RECORD
};

struct HornRequirement {
  std::string naming, description;
  Asset<Texture> texture;
  int hornId = 0;
  float creditValue = 0;
  bool isClaimed = false;
  HornType _hornType = HornType::Single;
  ItemBuyValue itemBuyValue = ItemBuyValue::Gems;
  DESCRIBED_RECORD
};

struct ServicingRequirement {
  std::string naming, description;
  TrainPartServiceDetails serviceDetails = TrainPartServiceDetails::PowerUnit;
  DESCRIBED_RECORD
};

class TrainBuilderRequirements : public Component {
 public:
  int id = 0;  // that of the vehicle's content package, which is its id everywhere
  std::string itemName;
  float totalBlueprint = 0, havingBlueprint = 0;
  AvailableState availableState = AvailableState::available;
  AssetTier _tierType = AssetTier::FirstClass;
  RewardType _rewardType = RewardType::none;
  RewardingType _rewardingType = RewardingType::PremiumPack;
  RewardState _rewardState = RewardState::Rewarded;
  Ref<AssetBundleClass> _assetBundleClass;
  List<BuildingRequiremets> buildingRequirements;
  List<SkinRequirement> skinRequirementData;
  List<HornRequirement> hornRequirementData;
  List<ServicingRequirement> servicingData;
  float rewardCreditValue = 1;  // credits of its tier

  DESCRIBED(TrainBuilderRequirements)

 protected:
  void onCreated() override;
};
