// What the player has to do in a story, and the card that shows it.
#pragma once

#include "platform/platform.h"

ENUM(ObjectiveStatusEnum, None, Completed, Failed)

struct ObjectiveData {
  std::string objectiveMessage;
  ObjectiveStatusEnum objectiveStatus = ObjectiveStatusEnum::None;
  float delay = 0;  // above 0: the seconds there are for it
  DESCRIBED_RECORD
};

// stand-in: the card comes with the story missions
class ObjectivesCanvasController : public Component {
 public:
  // When the card of an objective appears, and again when it has gone with its result.
  Event<Shared<ObjectiveData>> ObjectivesEvent;

  DESCRIBED(ObjectivesCanvasController)
};
