/*
 * Opens one container with either of two pages and binds that page's buttons as it opens. On the
 * rating page either button closes it, the confirming one opening the store page first; on the
 * connectivity page the button closes it only if the device is online at the press.
 */
#include "core/utilities/CommonDialogueBox.h"

#include "core/Settings.h"
#include "platform/services/Device.h"
#include "platform/services/Links.h"

DESCRIPTION(CommonDialogueBox, Component, container, connectivityContainer, confirm, alert, rateItContainer,
            confirmRateIt, cancelRateIt, ContainerEnable, ContainerDisable)

void CommonDialogueBox::ContainerEnable(dialogueBoxType type) {
  // Listeners are replaced, so that a button acts once however often the dialog was opened.
  auto bind = [this](const Ref<Button>& button, void (CommonDialogueBox::*operation)()) {
    button->clicked.removeAll();
    button->clicked.add(this, operation);
  };
  container->setActive(true);
  // A failed retry leaves the alert active, so it is hidden at each opening.
  alert->setActive(false);
  rateItContainer->setActive(type == dialogueBoxType::rateit);
  connectivityContainer->setActive(type == dialogueBoxType::connectivity);
  if (type == dialogueBoxType::rateit) {
    bind(cancelRateIt, &CommonDialogueBox::ContainerDisable);
    bind(confirmRateIt, &CommonDialogueBox::RateIt);
  } else {
    bind(confirm, &CommonDialogueBox::ApplicationCloseConnectivity);
  }
}

void CommonDialogueBox::RateIt() {
  openLink(settings().storePage);
  ContainerDisable();
}

void CommonDialogueBox::ApplicationCloseConnectivity() {
  // While still offline, the dialog stays open and the button can be pressed again.
  if (!device::online()) return alert->setActive(true);
  container->setActive(false);
  connectivityContainer->setActive(false);
}
