#include "trip/CabServices.h"

DESCRIPTION(DoorScript, Component)
