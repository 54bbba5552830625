/*
 * Looks up pictures by item id in an icon set, and makes the set when a catalogue first needs it.
 * iconSet copies the resource's template and stores the result in the caller's field, so later
 * calls reuse that copy.
 */
#include "content/IconInfoController.h"

RECORD_DESCRIPTION(IconDataController, id, thumbnails, thumbnail, iconSymbol)
DESCRIPTION(IconInfoController, Component, iconItem)
DESCRIPTION(ResourceAssetPackage, Component, _resourceObject, resourceObject)

const IconDataController* IconInfoController::find(int id) const {
  // With duplicate ids the first entry wins. The pointer leads into iconItem, so use it before the
  // list changes.
  for (const IconDataController& icon : iconItem)
    if (icon.id == id) return &icon;
  return nullptr;
}

Asset<Texture> IconInfoController::GetThumbnailIcon(int id) const {
  const IconDataController* icon = find(id);
  return icon ? icon->thumbnail : nullptr;
}

Asset<Texture> IconInfoController::GetThumbnailIcon(int id, int type) const {
  const IconDataController* icon = find(id);
  // type counts from 0 within thumbnails: with three variants, 0 to 2 are valid.
  return icon ? icon->thumbnails[type] : nullptr;
}

Asset<Texture> IconInfoController::GetButtonIcon(int id) const {
  const IconDataController* icon = find(id);
  return icon ? icon->iconSymbol : nullptr;
}

const IconInfoController& iconSet(Ref<IconInfoController>& kept, std::string_view resource) {
  if (!kept)
    kept = findTemplate(resource)
               ->find<ResourceAssetPackage>()
               ->resourceObject->object()
               .copy()
               ->find<IconInfoController>();
  return *kept;
}
