#include "trip/CabServices.h"

DESCRIPTION(EngineStartController, Component, startButton)
DESCRIPTION(DoorScript, Component)
DESCRIPTION(DrivingController, Component)
