// The coach catalogue: passenger coaches and goods wagons.
#pragma once

#include "content/IconInfoController.h"
#include "content/RewardVocabulary.h"
#include "network/RailVocabulary.h"

// Declared only by name, since this header merely holds Refs to them.
class AssetBundleClass;
class TrainBuilderRequirements;

ENUM(CoachType, Passenger, Goods)
ENUM(ExpressTrainName, Passenger, Goods, Shatabdi_Superfast, Rajdhani_Superfast, Ghatiman_Superfast, Tejas_Superfast,
     Vande_Bharat, Mahamana, Humsafar_superfast, Duronto, Double_Decker_SuperFast, Ac_SuperFast, Garib_Rath_SuperFast,
     Deccan_Odyssey_SuperFast, Place_On_Wheels_SuperFast, None)

struct CoachInfoData {
  std::string builtAt;
  CoachType jobType = CoachType::Passenger;
  std::string manufacturer, maximumSpeed, yearManufacture;
  DESCRIBED_RECORD
};

// The captions of the same sheet.
struct CoachInfoTitle {
  std::string builtAt;
  CoachType jobType = CoachType::Passenger;
  // Spelled with a capital F, unlike the field in CoachInfoData. The record's description uses
  // this spelling too, so both must change together.
  std::string manuFacturer, maximumSpeed, yearManufacture;
  DESCRIBED_RECORD
};

// One entry of the catalogue. Its content package and build requirements are components found
// through the same object.
class CoachClass : public Component {
 public:
  CoachType coachType = CoachType::Passenger;
  std::string nameValue, description;
  ExpressTrainName _expressName = ExpressTrainName::Passenger;
  int trainNumber = 12345;
  AvailableState _availableState = AvailableState::available;
  CoachInfoData coachInfoData;
  List<PayloadType> payload;
  bool isPayloadAvalaible = false;
  // This and _builderRequirements are filled in by onCreated and are not in the component's
  // description.
  Ref<AssetBundleClass> _coachAssetBundleClass;
  Ref<TrainBuilderRequirements> _builderRequirements;
  bool isNew = false;

  DESCRIBED(CoachClass)

 protected:
  void onCreated() override;
};

class CoachInfo : public Component {
 public:
  List<Ref<CoachClass>> coachClass;
  CoachInfoTitle coachInfoTitle;
  // One controller for each icon set: GetThumbnail and GetButtonIcon share the first, skins and
  // blueprints have their own. RemovedIcon clears all three.
  Ref<IconInfoController> coachInfoIconController, coachInfoSkinIconController, coachBluePrintInfoController;

  // The position in coachClass; 0 also when the id is unknown.
  int GetCoachClassIndex(int coachId) const;
  int GetAvailableCoachClass() const;  // the id of one that the player owns, by chance
  bool IsAvailableCoach() const;       // something is left to build

  Asset<Texture> GetThumbnail(int id);
  Asset<Texture> GetButtonIcon(int id);
  Asset<Texture> GetBluePrintThumbnail(int id);
  Asset<Texture> GetSkinIconThumbnail(int id, int type);  // from 1
  void RemovedIcon();

  DESCRIBED(CoachInfo)
};
