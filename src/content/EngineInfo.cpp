/*
 * Works out how well each engine performs in its present state, and finds engines and their icons.
 * Init has to run first: it gives every engine a second list of specs beside the full one and
 * fills it from the garage's servicing value. FeedRealTimeData later refreshes the values alone.
 * These are copies, so a change in servicing shows only after the next feed.
 */
#include "content/EngineInfo.h"

#include "content/AssetBundleClass.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "garage/TrainBuilderRequirements.h"
#include "stage/Stage.h"

using stage::inSeason;

RECORD_DESCRIPTION(EngineSpecsData, name, value, specType)
RECORD_DESCRIPTION(EngineInfoData, jobType, motivePower, manufacturer, wheelArr, builtYears, power)
DESCRIPTION(EngineClass, Component, locoClass, jobType, engineType, engineSoundType, combineType, nameValue,
            description, coach_Permit, payloadPermitType, pantoAvailable, _gameType, isNew, alwaysDoubleHeading,
            _availableState, engineInfoData, engineSpecs, engineSpecCondition)
DESCRIPTION(EngineInfo, Component, engineClass, engineInfoTitle, overAllEngineSpec)

namespace {

// The first spec of the type wins; a type that is not listed gives 0.
float valueIn(const List<EngineSpecsData>& specs, SpecType specType) {
  for (const EngineSpecsData& spec : specs)
    if (spec.specType == specType) return spec.value;
  return 0;
}

}  // namespace

void EngineClass::onCreated() {
  _engineAssetBundleClass = object().find<AssetBundleClass>();
  _builderRequirements = object().find<TrainBuilderRequirements>();
}

// Lines up engineSpecCondition with engineSpecs by position before the values are computed. It
// adds only the entries that are lacking, so it can be called again.
void EngineClass::FeedSpecCurrentCondition() {
  while (engineSpecCondition.count() < engineSpecs.count()) engineSpecCondition.add({});
  for (int i = 0; i < engineSpecs.count(); ++i) {
    engineSpecCondition[i].name = engineSpecs[i].name;
    engineSpecCondition[i].specType = engineSpecs[i].specType;
  }
  FeedCurrentConditions();
}

// Writes by index into engineSpecCondition, which must already be as long as engineSpecs;
// FeedSpecCurrentCondition sees to that.
void EngineClass::FeedCurrentConditions() {
  constexpr float goodCondition = 80;
  float condition = MainController::builderData->GetServicingTotalValue(_builderRequirements);
  // From 80 up nothing is lost; below, every 1.8 points cost one percent. A condition of 62 gives
  // 1 - 18 / 1.8 / 100 = 0.9, so a spec of 130 drops to 117. At 0 about 0.56 is left.
  float left = condition >= goodCondition ? 1 : 1 - (goodCondition - condition) / 1.8f / 100;
  for (int i = 0; i < engineSpecs.count(); ++i) engineSpecCondition[i].value = engineSpecs[i].value * left;
}

float EngineClass::GetSpecTotalValue(SpecType specType) const { return valueIn(engineSpecs, specType); }
float EngineClass::GetSpecCurrentCondition(SpecType specType) const { return valueIn(engineSpecCondition, specType); }

// A fraction, not a number out of 100: 117 of 130 gives 0.9.
float EngineClass::GetSpecPercentage(SpecType specType) const {
  float total = GetSpecTotalValue(specType);
  // A total of 0, which also stands for a spec that is not listed, would otherwise be divided by.
  if (total == 0 || inSeason()) return 1;
  return GetSpecCurrentCondition(specType) / total;
}

void EngineInfo::Init() {
  for (const Ref<EngineClass>& engine : engineClass) engine->FeedSpecCurrentCondition();
}

void EngineInfo::FeedRealTimeData() {
  for (const Ref<EngineClass>& engine : engineClass) engine->FeedCurrentConditions();
}

Ref<EngineClass> EngineInfo::GetEngineClass(int engineId) const {
  for (const Ref<EngineClass>& engine : engineClass)
    if (engine->_engineAssetBundleClass->id == engineId) return engine;
  return nullptr;
}

// An unknown engine gives 0, the same as the first entry; use GetEngineClass to tell them apart.
int EngineInfo::GetEngineClassIndex(int engineId) const {
  return std::max(engineClass.indexOf(GetEngineClass(engineId)), 0);
}

// True as soon as one engine has no builder record or one that is not marked as built.
bool EngineInfo::IsAvailableEngine() const {
  return std::ranges::any_of(engineClass, [](const Ref<EngineClass>& engine) {
    Shared<BuilderDataValue> value = MainController::builderData->GetBuilderData(engine->_builderRequirements->id);
    return !value || !value->isBuild;
  });
}

Asset<Texture> EngineInfo::GetThumbnail(int id) {
  return iconSet(engineIconInfoController, "InfoIcon/EngineInfoIconContainer").GetThumbnailIcon(id);
}
Asset<Texture> EngineInfo::GetButtonIcon(int id) {
  return iconSet(engineIconInfoController, "InfoIcon/EngineInfoIconContainer").GetButtonIcon(id);
}
Asset<Texture> EngineInfo::GetBluePrintThumbnail(int id) {
  return iconSet(engineBluePrintInfoController, "InfoIcon/EngineInfoBluePrintIcon").GetThumbnailIcon(id);
}
Asset<Texture> EngineInfo::GetEngineSpecThumbnail(int id) {
  return iconSet(engineSpecInfoController, "InfoIcon/EngineSpecIcon").GetThumbnailIcon(id);
}
Asset<Texture> EngineInfo::GetEngineReqThumbnail(int id) {
  return iconSet(engineReqInfoController, "InfoIcon/EngineInfoBuilderRequirementIcon").GetThumbnailIcon(id);
}
// Turns the type, counted from 1, into an index from 0: type 3 asks for icon 2.
Asset<Texture> EngineInfo::GetSkinIconThumbnail(int id, int type) {
  return iconSet(engineInfoSkinIconController, "InfoIcon/EngineInfoSkinIcon").GetThumbnailIcon(id, type - 1);
}
