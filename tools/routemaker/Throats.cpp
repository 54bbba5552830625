/*
 * Lays dead-end sidings in a station's throats and scatters smaller things beyond its platforms
 * and among its tracks. The three public functions share no state but the Site: what one puts or
 * widens there, the next one meets as occupied ground or as a new edge. Sidings have to come
 * first, because they move the edges that the random positions are later drawn between. The order
 * of the random draws also shapes the result, so one more or one fewer shifts everything drawn
 * after it.
 */
#include "Throats.h"

namespace {

constexpr float pieceLength = 12.5f, wagonLength = 14.5f;
constexpr float longestSiding = 18 * pieceLength;
constexpr float innerSidingShare = 0.35f;  // of the loops that have other tracks on both sides

// From the platforms' end to the open line, for each end of a station that has one.
List<Vector2> throatsOf(const Plan& plan) {
  // Way i joins stations i and i + 1, so it gives two throats, one at each end, and there must be
  // one station more than there are ways.
  const float toPlatformEnd = TrackDescription().length / 2;
  List<Vector2> throats;
  for (int i = 0; i < plan.ways.count(); ++i)
    throats.addAll(
        {{plan.stations[i] + toPlatformEnd, plan.ways[i].x}, {plan.ways[i].y, plan.stations[i + 1] - toPlatformEnd}});
  return throats;
}

// A rake of one kind, from the buffer back towards `clearFrom`. Distances count from `start`.
void stableWagons(Site& site, Vector2 start, float outwards, float clearFrom, float length, Random& random) {
  static const List<std::string> kinds{"van_brown", "van_blue", "coal_wagon", "tank_wagon"};
  const std::string model = "lineside/stabled_" + random.pick(kinds);
  // The first wagon's middle lies 0.7 of its length before the buffer, which leaves a gap of 2.9.
  // With length 100 and clearFrom 25 the middles are 89.85, 75.35, 60.85 and 46.35; a fifth would
  // reach back to 24.6, so the rake ends at four, whatever number was drawn.
  float out = length - 0.7f * wagonLength;
  for (int wagons = random.integer(3, 9); wagons > 0 && out - wagonLength / 2 > clearFrom; --wagons, out -= wagonLength)
    site.put({.model = model, .at = start + Vector2{outwards * out, 0}, .onRailLevel = true});
}

// `outwards` is 1 towards the route's end, or -1.
void laySiding(Site& site, const Plan& plan, Vector2 start, float outwards, float room, Random& random) {
  constexpr float halfWagon = 2, shortestRake = 3 * wagonLength;
  constexpr float belowSwitches = -0.06f;  // or the two ballast beds would flicker through each other
  const auto isClear = [&](float out) {
    const float place = start.x + outwards * out;
    return plan.isClear(place, start.y - halfWagon) && plan.isClear(place, start.y + halfWagon);
  };
  // First the loop's own switch curves away; later another one may cross.
  const float longest = std::min(longestSiding, room);
  // If nothing is clear before `longest`, the next loop can't run, the length beyond clearFrom
  // stays 0 and no siding is laid.
  float clearFrom = 0;
  while (clearFrom < longest && !isClear(clearFrom)) clearFrom += pieceLength;
  // Looks one piece beyond the new end, so there is still room behind the buffer. As the length
  // grows by 12.5, the shortest siding that passes the test for 43.5 has 50 clear.
  float length = clearFrom;
  while (length + pieceLength <= longest && isClear(length + 2 * pieceLength)) length += pieceLength;
  if (length - clearFrom < shortestRake) return;

  const float turn = outwards > 0 ? 0 : 180;
  const auto onSiding = [&](const std::string& model, float out) {
    site.put({.model = model,
              .at = start + Vector2{outwards * out, 0},
              .turn = turn,
              .up = belowSwitches,
              .onRailLevel = true});
  };
  for (float out = 0; out < length; out += pieceLength) onSiding("track/track_half", out);
  onSiding("lineside/siding_end", length);
  stableWagons(site, start, outwards, clearFrom, length, random);
  // From here on the siding counts for edgeAt, also for the tracks that laySidings has yet to look
  // at.
  site.widen(start + Vector2{outwards * length / 2, 0}, length);
}

}  // namespace

void laySidings(Site& site, const Plan& plan, Random& random) {
  for (const auto [from, to] : throatsOf(plan))
    for (const PlannedTrack& track : plan.tracks)
      for (const auto [end, outwards] : {Vector2{track.from, -1}, Vector2{track.to, 1}}) {
        // Only ends strictly inside the throat count.
        if (end <= from || end >= to || (outwards > 0 && track.branchesAt > 0)) continue;
        const float right = track.rightAt(end);
        const bool isOutermost = std::min(right - site.edgeAt(end, -1), site.edgeAt(end, 1) - right) < 1;
        // The chance is drawn for inner tracks alone. The room reaches to the throat's limit in
        // the siding's direction, so a siding never leaves its throat.
        if (isOutermost || random.chance(innerSidingShare))
          laySiding(site, plan, {end, right}, outwards, outwards > 0 ? to - end : end - from, random);
      }
}

void fillPlatformEnds(Site& site, const Plan& plan, const List<std::string>& models, Random& random) {
  for (const PlannedSurface& surface : plan.surfaces)
    for (const float out : {17.0f, 30.0f, 48.0f, 64.0f})
      for (const float place : {surface.from - out, surface.to + out})
        if (place > 0 && place < plan.length && random.chance(0.8f))
          site.tryPutAmongTracks(
              {.model = random.pick(models), .at = {place, surface.right}, .turn = 90, .extra = out > 30});
}

void fillThroats(Site& site, const Plan& plan, const List<std::string>& models, Random& random) {
  constexpr float spacing = 13, pastRamps = 25, verge = 9;
  constexpr int tries = 8;
  for (const auto [from, to] : throatsOf(plan))
    for (float place = from + pastRamps; place < to - pastRamps; place += spacing) {
      // The model is kept for all eight tries; only the position and the side it faces change. A
      // throat of 100 gets places 25, 38, 51 and 64, one of 50 or less gets none.
      Site::Placement thing{.model = random.pick(models), .extra = random.chance(0.6f)};
      for (int i = 0; i < tries; ++i) {
        thing.at = {place, random.real(site.edgeAt(place, -1) - verge, site.edgeAt(place, 1) + verge)};
        thing.turn = thing.at.y > site.centreAt(place) ? -90 : 90;
        if (site.tryPutAmongTracks(thing)) break;
      }
    }
}
