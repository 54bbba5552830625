// The words for what a player can get, and for the permits that unlock content.
#pragma once

#include "platform/platform.h"

ENUM(RewardType, none, inGameMoney, gem, energy, engine, coach, skin, routes, horn, resource, ticket, bluePrint, rp)
// How a card pack is obtained.
ENUM(RewardingType, PremiumPack, WatchAdvertisementPack, TimeplyPack, Currency, None)
ENUM(RewardState, Rewarded, Iap)

ENUM(PermitState, dependent, unlocked, purchased, none)
ENUM(PermitTag, Free, Unlockable, Premium, Exclusive)
ENUM(PayloadType, Passenger, Cargo, WoodenLog, ShippingContainer, GasPipe, SquarePipe, WoodenSheet, Cars, Coal, IronOre,
     Ballast, MetalBeams, WaterPipe, Oil, Acid, Water, Hazardous, Fragile, Gas, CoalHopper, None)
ENUM(ConditionType, None, Time, Weather)
ENUM(DrivingPermitType, Clear, Overcast, Rain, Thunderstorm, Snow, Fog, Haze, EarlyMorning, Morning, Noon, AfterNoon,
     Evening, Night, MaxDistance)
