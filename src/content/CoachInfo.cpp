/*
 * Links each coach to its package and build requirements, and answers questions about ownership
 * and icons. Two ids are in play: the package's id names a coach to callers, while the
 * requirements' id is the key into the builder data. Both links are set in onCreated, and the
 * lookups use them without null checks, so a coach's object needs both components.
 */
#include "content/CoachInfo.h"

#include "content/AssetBundleClass.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "garage/TrainBuilderRequirements.h"

RECORD_DESCRIPTION(CoachInfoData, builtAt, jobType, manufacturer, maximumSpeed, yearManufacture)
RECORD_DESCRIPTION(CoachInfoTitle, builtAt, jobType, manuFacturer, maximumSpeed, yearManufacture)
DESCRIPTION(CoachClass, Component, coachType, nameValue, description, _expressName, trainNumber, _availableState,
            coachInfoData, payload, isPayloadAvalaible, isNew)
DESCRIPTION(CoachInfo, Component, coachClass, coachInfoTitle)

void CoachClass::onCreated() {
  _coachAssetBundleClass = object().find<AssetBundleClass>();
  _builderRequirements = object().find<TrainBuilderRequirements>();
}

// An unknown id gives 0, which callers can't tell from the first coach.
int CoachInfo::GetCoachClassIndex(int coachId) const {
  for (int i = 0; i < coachClass.count(); ++i)
    if (coachClass[i]->_coachAssetBundleClass->id == coachId) return i;
  return 0;
}

int CoachInfo::GetAvailableCoachClass() const {
  List<int> owned;
  // Asks by the requirements' id but collects the package's id, which is the one returned.
  for (const Ref<CoachClass>& coach : coachClass)
    if (MainController::builderData->IsCheckBoughtRequirement(coach->_builderRequirements->id))
      owned.add(coach->_coachAssetBundleClass->id);
  return rng().pick(owned);
}

// A coach without a builder record counts as not built. An empty catalogue gives false.
bool CoachInfo::IsAvailableCoach() const {
  return std::ranges::any_of(coachClass, [](const Ref<CoachClass>& coach) {
    Shared<BuilderDataValue> value = MainController::builderData->GetBuilderData(coach->_builderRequirements->id);
    return !value || !value->isBuild;
  });
}

Asset<Texture> CoachInfo::GetThumbnail(int id) {
  return iconSet(coachInfoIconController, "InfoIcon/CoachInfoIconContainer").GetThumbnailIcon(id);
}
Asset<Texture> CoachInfo::GetButtonIcon(int id) {
  return iconSet(coachInfoIconController, "InfoIcon/CoachInfoIconContainer").GetButtonIcon(id);
}
Asset<Texture> CoachInfo::GetBluePrintThumbnail(int id) {
  return iconSet(coachBluePrintInfoController, "InfoIcon/CoachInfoBluePrintIcon").GetThumbnailIcon(id);
}
// Types count from 1 but icons from 0, so type 1 asks for icon 0.
Asset<Texture> CoachInfo::GetSkinIconThumbnail(int id, int type) {
  return iconSet(coachInfoSkinIconController, "InfoIcon/CoachInfoSkinIcon").GetThumbnailIcon(id, type - 1);
}

void CoachInfo::RemovedIcon() {
  coachInfoIconController = coachInfoSkinIconController = coachBluePrintInfoController = nullptr;
}
