#include "trip/Game.h"

DESCRIPTION(LoadRouteAssets, Component)
DESCRIPTION(Game, Component)
