// The words of the career: chapters, weekdays and what a day can be.
#pragma once

#include "platform/platform.h"

ENUM(CareerGenerationType, none, Normal, LongTrain, RoundTrip, NonStop, NewDelhi, Chennai, Express, EMD, LHB, ALCO,
     Luxury, Old_Delhi, Taj_Mahal, High_Priority, Vande_Bharat, Amul, Howarh, Mumbai, Freight, BLW, CLW, BHEL, ABB,
     chainPull, Rajdhani, Shatabdi, Duronto, Gatiman, Maintenance, TopSpeed_Competitive, Gem_Challenge,
     NewTopSpeed_Competitive, Brake_Competitive, Shunting_Competitive)

ENUM(DaysEnum, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)
ENUM(LevelType, NormalDay, RewardDay, HaltDay)
ENUM(AccessState, locked, unlocked, playable, completed)
