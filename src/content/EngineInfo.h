// The engine catalogue: every locomotive that the player can build, drive and dress.
#pragma once

#include "content/IconInfoController.h"
#include "content/RewardVocabulary.h"
#include "network/RailVocabulary.h"

// Names are enough here, because the header only holds Refs to these two.
class AssetBundleClass;
class TrainBuilderRequirements;

ENUM(LocoClass, WAP4, WAP7, WDG3A, WAP5, WDG4, WAG9, WAG7, WDP4, WAM4, WCAM3, WDM3D, WDP4D, WAG5, VandeBharatExpress,
     DEMU, WDS4D, WAG_G9, WAG_12)
ENUM(JobType, Passenger, Goods, Mixed, Shunting)
ENUM(EngineType, None, electric, diesel)
ENUM(EngineSoundType, Electric, Alco, Emd)
ENUM(Combine, NotCombined, Combined)
ENUM(SpecType, TopSpeed, Acceleration, Braking, PullingCapacity)
ENUM(GameType, MainGame, MiniGame)

struct EngineSpecsData {
  // In engineSpecCondition this is copied from the full spec at the same position.
  std::string name;
  float value = 0;
  SpecType specType = SpecType::TopSpeed;
  DESCRIBED_RECORD
};

struct EngineInfoData {
  JobType jobType = JobType::Passenger;
  EngineType motivePower = EngineType::None;
  std::string manufacturer, wheelArr, builtYears, power;
  DESCRIBED_RECORD
};

// One locomotive, with its full specs and a second list for its present condition. The getters
// read whatever the last feed wrote; they don't ask the garage again.
class EngineClass : public Component {
 public:
  LocoClass locoClass = LocoClass::WAP4;
  JobType jobType = JobType::Passenger;
  EngineType engineType = EngineType::None;
  EngineSoundType engineSoundType = EngineSoundType::Electric;
  Combine combineType = Combine::NotCombined;
  std::string nameValue, description;
  int coach_Permit = -1;
  List<PayloadType> payloadPermitType;
  bool pantoAvailable = true;
  GameType _gameType = GameType::MainGame;
  bool isNew = false, alwaysDoubleHeading = false;
  AvailableState _availableState = AvailableState::available;
  EngineInfoData engineInfoData;
  // The full values, which the feeds read but never change. Entry i belongs to entry i of
  // engineSpecCondition, so after adding or reordering specs call FeedSpecCurrentCondition.
  List<EngineSpecsData> engineSpecs;
  // The same as the engine is now: what is badly serviced drives worse.
  List<EngineSpecsData> engineSpecCondition;
  // Set in onCreated together with _builderRequirements, from the engine's own object.
  Ref<AssetBundleClass> _engineAssetBundleClass;
  Ref<TrainBuilderRequirements> _builderRequirements;

  void FeedSpecCurrentCondition();
  // Refreshes values only; needs one earlier FeedSpecCurrentCondition.
  void FeedCurrentConditions();
  float GetSpecTotalValue(SpecType specType) const;
  // 0 for a spec that is not listed, and for each spec until the first feed.
  float GetSpecCurrentCondition(SpecType specType) const;
  float GetSpecPercentage(SpecType specType) const;  // 1 in season levels, whatever the garage says

  DESCRIBED(EngineClass)

 protected:
  void onCreated() override;
};

class EngineInfo : public Component {
 public:
  List<Ref<EngineClass>> engineClass;
  List<std::string> engineInfoTitle;
  List<EngineSpecsData> overAllEngineSpec;
  // Five icon sets, each with its own controller; only GetThumbnail and GetButtonIcon share one.
  Ref<IconInfoController> engineIconInfoController, engineSpecInfoController, engineReqInfoController,
      engineInfoSkinIconController, engineBluePrintInfoController;

  // Call before FeedRealTimeData, and once the builder data is there, since the feed reads it.
  void Init();
  void FeedRealTimeData();

  // Goes by the id of the engine's package; null if there is none.
  Ref<EngineClass> GetEngineClass(int engineId) const;
  int GetEngineClassIndex(int engineId) const;
  bool IsAvailableEngine() const;  // something is left to build

  Asset<Texture> GetThumbnail(int id);
  Asset<Texture> GetButtonIcon(int id);
  Asset<Texture> GetBluePrintThumbnail(int id);
  Asset<Texture> GetEngineSpecThumbnail(int id);
  Asset<Texture> GetEngineReqThumbnail(int id);
  Asset<Texture> GetSkinIconThumbnail(int id, int type);  // from 1

  DESCRIBED(EngineInfo)
};
