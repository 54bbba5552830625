// What a fault of the train can affect.
#pragma once

#include "platform/platform.h"

// Serves as the key that links a catalogued fault to the entries noted on a garage record; None is
// what a fault record starts with.
ENUM(FaultAffectedItem, Power, AcceleratorLever, TopSpeed, Accelaration, Horn, Wiper, CabinLight, HeadLight, Brake,
     BrakeLever, BrakePressure, BrakeFaliure, TripScoreImpact, DoorJammed, AirConditioning, Coachlights, Bathroomlights,
     PowerSupply, TornSeats, NoWater, JammedWindow, BrokenBerth, DirtySeats, DirtyFloor, DirtyWashroom,
     CockroachesSpotted, RodentsSpotted, None)
