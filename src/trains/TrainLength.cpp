/*
 * Describes TrainLength as a Component, with length as its listed field.
 */
#include "trains/TrainLength.h"

DESCRIPTION(TrainLength, Component, length)
