/*
 * Describes the fields of two components that hold only data.
 */
#include "network/track/TrackSet.h"

DESCRIPTION(TrackSet, Component, high_terrains, sectors, stations)
DESCRIPTION(TrackSetData, Component, stationIDs)
