/*
 * Describes the component that keeps a trip's result, -1 until GameEndStatus() sets it.
 */
#include "trip/EndController.h"

DESCRIPTION(EndController, Component)
