#include "Description.h"

RECORD_DESCRIPTION(TrackDescription, platform, side, line, kind, length, branch)
RECORD_DESCRIPTION(PieceDescription, length, left, right, climb)
RECORD_DESCRIPTION(WayDescription, single, pieces)
RECORD_DESCRIPTION(StationDescription, name, sign, id, tracks, onwards)
RECORD_DESCRIPTION(RouteDescription, stations)
