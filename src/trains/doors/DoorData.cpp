/*
 * Describes the component without naming any field; its one method has an empty body in the
 * header.
 */
#include "trains/doors/DoorData.h"

DESCRIPTION(DoorData, Component)
