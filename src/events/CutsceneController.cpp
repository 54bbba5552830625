#include "events/CutsceneController.h"

DESCRIPTION(CutsceneController, Component)
