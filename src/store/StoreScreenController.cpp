/*
 * Closing the pack panel hides its container at once, without waiting.
 */
#include "store/StoreScreenController.h"

DESCRIPTION(PremiumPackController, Component, container)
DESCRIPTION(StoreScreenController, ScreenType, premiumPackController)

Sequence PremiumPackController::CloseScreen() {
  container->setActive(false);
  co_return;
}
