/*
 * Describes the component with its single field; there is no behaviour here.
 */
#include "trains/parts/SideDetect.h"

DESCRIPTION(SideDetect, Component, sidedetection)
