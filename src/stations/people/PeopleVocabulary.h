// Words about people on platforms.
#pragma once

#include "platform/platform.h"

// Lists the shared terms for people; a fill goes through every PeopleType, so a kind added here is
// also looked for in the pool and moved to its front.
ENUM(PeopleType, CommonPeople, Guard, Cleaner, Coolie, StationMaster, Vendor, Family)
ENUM(PeopleActions, Idle, Walk, Trolley, News, Phone, Drinking, Eating, FoldHands, HeadRotate, HeadScratch,
     Conversation, Texting, Sit)
ENUM(PeopleVersion, people_v1, guard_v1, cleaner_v1, coolie_v1, staionMaster_v1, people_v2, guard_v2, cleaner_v2,
     coolie_v2, staionMaster_v2)
ENUM(Location, InTrain, MovingToTrain, InPlatform)
ENUM(PositionType, Idle, GuardIdle, CoolieIdle)
ENUM(CommonCommunicatorType, StationMaster, Guard, None)
