/*
 * Describes MainTrack as a Component without listing any fields.
 */
#include "network/MainTrack.h"

DESCRIPTION(MainTrack, Component)
