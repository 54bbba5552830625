/*
 * Names the fields of the records that Description.h and Kit.h declare, for the routes and for the
 * kit of scenery.
 */
#include "Description.h"

#include "Kit.h"

// Each list holds the data members of its struct in the order of their declaration, so a field
// that is added, renamed or removed there has to change here as well.
RECORD_DESCRIPTION(TrackDescription, platform, side, line, kind, length, branch)
RECORD_DESCRIPTION(PieceDescription, length, left, right, climb)
RECORD_DESCRIPTION(WayDescription, single, pieces, region, sights)
RECORD_DESCRIPTION(StationDescription, name, sign, id, region, town, building, canopy, sights, tracks, onwards)
RECORD_DESCRIPTION(RouteDescription, seed, stations)

RECORD_DESCRIPTION(Role, name, models)
RECORD_DESCRIPTION(Region, name, like, hills, mountains, roles, nearby, distant, skyline)
RECORD_DESCRIPTION(SightPatch, cover, at, size, rounding, slope, level, follows, reserved)
RECORD_DESCRIPTION(SightThing, model, at, count, step, spread, turn, scale, up, onRailLevel)
RECORD_DESCRIPTION(SightMound, at, radii, height)
RECORD_DESCRIPTION(Sight, name, centred, size, mounds, patches, things, crossing, span, spanLength, spans, waterShare)
RECORD_DESCRIPTION(TownSize, name, reach, depth, tallShare)
RECORD_DESCRIPTION(Kit, roles, regions, towns, sights)
