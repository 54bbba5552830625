#include "presentation/cameras/DynamicCamera.h"

DESCRIPTION(DynamicCamera, Component)
DESCRIPTION(HiddenDynamicCameraRow, Component)
