// The kinds of view that a trip offers.
#pragma once

#include "platform/platform.h"

ENUM(CameraCategory, Driver, Passenger, Exterior, Environment, Station, CouplingDecoupling, None)

// Also the type of a camera permit.
ENUM(CameraPermitType, Drone, Signal, Dashboard, Driver, Front, Pantograph, ThreeQuarter, Reverse, ViewingArea,
     DoorPassage, Side, Wheel, Seated, Standing, Washroom, CargoTop, Resto1, Resto2, Resto3, Escalator, Platform,
     Counter, Passenger, StationStop, Dynamic, Orbit, TopAngle, SideAngle, Guard, Master, Cleaner, Porter)
