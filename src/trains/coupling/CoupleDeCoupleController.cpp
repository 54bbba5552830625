/*
 * At its start it enters itself in the trip's input controller, if there is one, which is where
 * others find it.
 */
#include "trains/coupling/CoupleDeCoupleController.h"

#include "trip/Game.h"
#include "trip/InputController.h"

DESCRIPTION(CoupleDeCoupleController, Component)

void CoupleDeCoupleController::onStart() {
  if (Game::inputController) Game::inputController->coupleDeCoupleController = this;
}
