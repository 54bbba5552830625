#include "trains/coupling/CoupleDeCoupleController.h"

DESCRIPTION(CoupleDeCoupleController, Component)
void CoupleDeCoupleController::onStart() {}
