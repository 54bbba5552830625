/*
 * Looks up icons for driving conditions, using one controller field and one resource path for both
 * the check and the lookup.
 */
#include "content/ConditionInfo.h"

DESCRIPTION(ConditionClass, Component, conditionsType, conditions, description, title, conditionId, isavailable,
            _startingRange, _endRange)
DESCRIPTION(ConditionInfo, Component, conditionClass)

void ConditionInfo::IconControllerCheck() { iconSet(iconInfoController, "InfoIcon/ConditionInfoIcon"); }

Asset<Texture> ConditionInfo::GetThumbnail(int id) {
  return iconSet(iconInfoController, "InfoIcon/ConditionInfoIcon").GetThumbnailIcon(id);
}
