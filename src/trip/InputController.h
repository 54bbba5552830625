// The hub of a running trip.
#pragma once

#include "events/CommunicationManager.h"
#include "platform/drawing/Material.h"

class EndController;
class TextController;

// stand-in: the cab's controls and displays come with the trip
class InputController : public Component {
 public:
  std::array<Asset<Material>, 4> signal_mat;  // the first three by SignalState
  Ref<CommunicationManager> communicationManager;
  Ref<TextController> textController;
  Ref<EndController> endController;

  COMPONENT(InputController, Component, signal_mat)
};
