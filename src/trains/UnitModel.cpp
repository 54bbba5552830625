/*
 * Describes both model components; the sound links of SoundData are not listed.
 */
#include "trains/UnitModel.h"

DESCRIPTION(PhysicalPosition, Component, reference, isAI)
DESCRIPTION(SoundData, Component)
