#include "trip/hud/TimeMarker.h"

DESCRIPTION(TimeMarker, Component, canvasGroup)
