#include "trains/parts/PhysicalPosition.h"

DESCRIPTION(PhysicalPosition, Component)
void PhysicalPosition::onStart() {}
void PhysicalPosition::onLateFrame() {}
