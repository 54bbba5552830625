// How a trip runs, and on which screen it ends.
#pragma once

#include "platform/platform.h"

ENUM(TripType, OneWay, RoundTrip, MultiCity, Custom)
ENUM(TypeOfEndScreen, commonEndScreen, leaderBoardEndScreen, StoryMode)
ENUM(EndScreenCloseType, Auto, Manual)
