/*
 * Describes a component that holds one shared flag and no behaviour.
 */
#include "trains/doors/DoorScript.h"

DESCRIPTION(DoorScript, Component)
