// A small dialog with two pages: "no network" and "rate the game".
#pragma once

#include "platform/interface/Control.h"

ENUM(dialogueBoxType, connectivity, rateit)

class CommonDialogueBox : public Component {
 public:
  Ref<SceneObject> container;
  Ref<SceneObject> connectivityContainer;
  Ref<Button> confirm;
  Ref<SceneObject> alert;  // shown if a retry still finds no network
  Ref<SceneObject> rateItContainer;
  Ref<Button> confirmRateIt, cancelRateIt;

  // Opens it. The game does not: it asks in AlertWindow.
  void ContainerEnable(dialogueBoxType type);
  void ContainerDisable() { container->setActive(false); }
  void RateIt();
  void ApplicationCloseConnectivity();

  DESCRIBED(CommonDialogueBox)
};
