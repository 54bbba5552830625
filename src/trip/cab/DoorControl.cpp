#include "trip/cab/DoorControl.h"

#include "ui/widgets/TweenScale.h"

DESCRIPTION(DoorControl, Component, container, DoorB, doorSoundOpen, anim, doorState, doorStateStatus)
