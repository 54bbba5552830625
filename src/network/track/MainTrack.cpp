/*
 * Describes a component that adds no fields or behaviour of its own.
 */
#include "network/track/MainTrack.h"

DESCRIPTION(MainTrack, Component)
