// The cameras and figures of a story's scenes.
#pragma once

#include "platform/platform.h"

// stand-in: the rig comes with the stories
class CutsceneController : public Component {
  DESCRIBED(CutsceneController)
};
