#include "trip/cab/DoorControl.h"

DESCRIPTION(DoorControl, Component)
