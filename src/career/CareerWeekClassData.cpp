/*
 * Describes a chapter's fields and, on creation, finds the generator on the same object, which is
 * why chapterTypeClass is not among them.
 */
#include "career/CareerWeekClassData.h"

#include "career/generation/CommonGenerationBasedOnWeek.h"

DESCRIPTION(CareerWeekClassData, Component, description, itemIcon, titlename, actionWord, cardTag, mainColor,
            typeOfSpend, chapterName, _categoryType, typeOfEndScreen, internetStatus, playableCash, rewardGems,
            _tabSelection)

void CareerWeekClassData::onCreated() { chapterTypeClass = object().find<CommonGenerationBasedOnWeek>(); }
