#include "trip/hud/PassengerCounter.h"

DESCRIPTION(PassengerCounter, Component)
