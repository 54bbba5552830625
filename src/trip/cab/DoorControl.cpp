#include "trip/cab/DoorControl.h"

#include "ui/widgets/TweenScale.h"

DESCRIPTION(DoorControl, Component, container, DoorB, doorSoundOpen, hingedSounds, slidingSounds, anim, doorState,
            doorStateStatus)

void DoorControl::paint(int button, int colorIndex) const {
  DoorB[button]->object().find<Image>()->color = doorStateStatus[colorIndex];
}
