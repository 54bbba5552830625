// Words about people on platforms.
#pragma once

#include "platform/platform.h"

ENUM(PeopleType, CommonPeople, Guard, Cleaner, Coolie, StationMaster, Vendor, Family)
ENUM(PeopleActions, Idle, Walk, Trolley, News, Phone, Drinking, Eating, FoldHands, HeadRotate, HeadScratch,
     Conversation, Texting, Sit)
ENUM(Location, InTrain, MovingToTrain, InPlatform)
ENUM(PositionType, Idle, GuardIdle, CoolieIdle)
ENUM(CommonCommunicatorType, StationMaster, Guard, None)
