#include "trains/parts/ExteriorSwitch.h"

DESCRIPTION(ExteriorData, Component, DataExterior)
DESCRIPTION(ExteriorSwitch, Component)
void ExteriorSwitch::onStart() {}
void ExteriorSwitch::ExternalSwitchState(ExteriorState) {}
