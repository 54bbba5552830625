#include "career/CareerWeekClassData.h"

DESCRIPTION(CareerWeekClassData, Component, description, itemIcon, titlename, actionWord, cardTag, mainColor,
            chapterName, typeOfEndScreen, playableCash, rewardGems)
