/*
 * Describes a unit's measures and kind, which are plain data without behaviour.
 */
#include "trains/parts/TrainLength.h"

DESCRIPTION(TrainLength, Component, length, CoachType, weight, category, wheel_pos1, wheel_pos2, offset)
