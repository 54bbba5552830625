#include "content/AnnouncementInfo.h"

#include "content/AssetBundleClass.h"

DESCRIPTION(AnnouncementClass, Component, announcementLanguage, description, audioLanguage)
DESCRIPTION(AnnouncementRequirementData, Component, creditsValue, isClaimed)
DESCRIPTION(AnnouncementInfo, Component, announcementClass)

void AnnouncementClass::onCreated() { id = object().find<AssetBundleClass>()->id; }
void AnnouncementRequirementData::onCreated() { id = object().find<AssetBundleClass>()->id; }

void AnnouncementInfo::IconControllerCheck() { iconSet(iconInfoController, "InfoIcon/AnnouncementIconInfo"); }

Asset<Texture> AnnouncementInfo::GetThumbnail(int id) {
  return iconSet(iconInfoController, "InfoIcon/AnnouncementIconInfo").GetThumbnailIcon(id);
}
Asset<Texture> AnnouncementInfo::GetButtonThumbnail(int id) {
  return iconSet(iconInfoController, "InfoIcon/AnnouncementIconInfo").GetButtonIcon(id);
}
