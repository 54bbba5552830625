/*
 * Lists the described fields of the season pass, its levels and rewards.
 */
#include "store/SeasonPassData.h"

RECORD_DESCRIPTION(RewardData, rewardType, ID, rewardCount, claimed)
RECORD_DESCRIPTION(SeasonLevel, freePass, premiumPass, levelReached)
DESCRIPTION(SeasonPassData, Component, rewardIcons, seasonLevels)
