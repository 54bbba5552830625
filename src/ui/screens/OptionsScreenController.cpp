#include "ui/screens/OptionsScreenController.h"

DESCRIPTION(OptionsScreenController, ScreenType)
