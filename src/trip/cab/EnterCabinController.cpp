#include "trip/cab/EnterCabinController.h"

DESCRIPTION(EnterCabinController, Component)

Sequence EnterCabinController::Initialize() { co_return; }
void EnterCabinController::EngineCabButton() {}
void EnterCabinController::onStart() {}
