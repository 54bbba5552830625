/*
 * Ties each announcement pack, and the price beside it, to the content package on the same object
 * by copying that package's id when the component is created. Icons are looked up through one
 * shared controller field.
 */
#include "content/AnnouncementInfo.h"

#include "content/AssetBundleClass.h"
#include "core/start/MainController.h"

DESCRIPTION(AnnouncementClass, Component, announcementLanguage, description, audioLanguage)
DESCRIPTION(AnnouncementRequirementData, Component, creditsValue, isClaimed)
DESCRIPTION(AnnouncementInfo, Component, announcementClass)

Ref<AssetBundleClass> AnnouncementClass::package() const { return object().find<AssetBundleClass>(); }
// The object must carry an AssetBundleClass by now, as the result is used without a null check.
void AnnouncementClass::onCreated() { id = package()->id; }
void AnnouncementRequirementData::onCreated() { id = object().find<AssetBundleClass>()->id; }

const List<Ref<AnnouncementClass>>& announcementPacks() { return MainController::announcementInfo->announcementClass; }

// Calls iconSet for its effect alone and drops the result.
void AnnouncementInfo::IconControllerCheck() { iconSet(iconInfoController, "InfoIcon/AnnouncementIconInfo"); }

Asset<Texture> AnnouncementInfo::GetThumbnail(int id) {
  return iconSet(iconInfoController, "InfoIcon/AnnouncementIconInfo").GetThumbnailIcon(id);
}
Asset<Texture> AnnouncementInfo::GetButtonThumbnail(int id) {
  return iconSet(iconInfoController, "InfoIcon/AnnouncementIconInfo").GetButtonIcon(id);
}
