/*
 * Passes requests to the phone's store, whose answers come later in callbacks; each callback first
 * checks that its component still exists.
 */
#include "services/AppStore.h"

#include "platform/services/phone/Phone.h"

DESCRIPTION(InGameReviewManager, Component)
DESCRIPTION(InappUpdate, Component)

void InGameReviewManager::RequestReviewCalling() {
  phone().store->requestReview([self = Ref(this)](bool ready) {
    if (self && ready) phone().store->showReview([] {});
  });
}

void InappUpdate::Initialized() {
  const bool isAndroid = phone().store->androidApiLevel() > 0;
  // An offline call returns before the flag is set, so a later call can still start the check.
  if (isUpdateCalled || !isAndroid || !device::online()) return;
  isUpdateCalled = true;
  phone().store->checkForUpdate([self = Ref(this)](bool available) {
    if (self && available) phone().store->startUpdate([] {});
  });
}
