/*
 * Describes ScreenType as a Component with its three data members.
 */
#include "ui/ScreenType.h"

DESCRIPTION(ScreenType, Component, _canvasGroup, screenName, allElements)
