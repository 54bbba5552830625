#include "trip/hud/SignalStatusController.h"

DESCRIPTION(SignalStatusController, Component)
