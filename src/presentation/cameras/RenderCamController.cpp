#include "presentation/cameras/RenderCamController.h"

DESCRIPTION(RenderCamController, Component)
