/*
 * Names the fields of two camera panel components that hold data and no behaviour.
 */
#include "presentation/cameras/unused/AngleButton.h"

DESCRIPTION(AngleButton, Component, container, button, icon, band, permitId, _type, _currentCategory, isused)
DESCRIPTION(CameraButtonClicked, Component, dropDownList, toogles)
