/*
 * Describes OptionsScreenController as a ScreenType, with no members listed.
 */
#include "ui/OptionsScreenController.h"

DESCRIPTION(OptionsScreenController, ScreenType)
