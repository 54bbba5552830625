/*
 * Fits models beside and among the tracks, working in true metres along the line (x) and out from
 * it (y), and turns what remains into props in the world's units. A thing that passes its tests
 * goes through put, which keeps its footprint both in line coordinates and in the world. Patches,
 * streets and mounds go straight into the shared terrain, which later tests and heights read.
 * clearWaterAndRoads belongs after the placing and shaping but before finish, which renews the
 * terrain and stands what is left on it.
 */
#include "Site.h"

#include "platform/atmosphere/Heightfield.h"

namespace {

// The leading slash ties each word to the start of a name within its folder, so "/car_" does not
// match in the middle of a name.
bool isRoadVehicle(const std::string& model) {
  return std::ranges::any_of(std::array{"/car_", "/lorry", "/bus", "/auto_rickshaw", "/bullock_cart"},
                             [&](const char* kind) { return model.find(kind) != std::string::npos; });
}

}  // namespace

Site::Site(const Plan& plan) : plan_(plan), terrain_(spawn("routes/parts/land")->find<Terrain>()) {}

// Takes the chord over four metres around the place. Zero degrees points along the world's z and
// 90 along its x.
float Site::headingAt(float place) const {
  const Vector3 way = plan_.alignment.at(place + 2, 0) - plan_.alignment.at(place - 2, 0);
  return std::atan2(way.x, way.z) * toDegrees;
}

// side is -1 or 1. Multiplying by it lets one max serve both sides: with side -1 a track at -5
// counts as 5, and the return turns it back into -5. A side with nothing on it gives 0, the line
// itself.
float Site::edgeAt(float place, float side) const {
  constexpr float nearby = 25, halfPlatform = 4;
  place = std::clamp(place, 0.0f, plan_.length);
  float edge = 0;
  for (const PlannedTrack& track : plan_.tracks) {
    // A track that branches counts only up to there; the switches below cover the way across. Just
    // past its end it keeps its last offset.
    const float end = track.branchesAt > 0 ? track.branchesAt : track.to;
    if (place > track.from - nearby && place < end + nearby)
      edge = std::max(edge, side * track.rightAt(std::min(place, end)));
  }
  for (const PlannedSwitch& planned : plan_.switches) {
    const auto [from, to] = planned.places;
    if (place < from - nearby || place > to + nearby) continue;
    const float start = plan_.tracks[planned.tracks[0]].rightAt(from),
                end = plan_.tracks[planned.tracks[1]].rightAt(to);
    // Both ends of the 25 metre window are tried, as the way may lead outwards in either
    // direction. For a switch from 100 to 200 and place 90, the samples at 65 and 115 give shares
    // of 0 and 0.15 before easing.
    for (const float near : {place - nearby, place + nearby})
      edge = std::max(edge, side * blend(start, end, gently(clamp01((near - from) / (to - from)))));
  }
  for (const PlannedSurface& surface : plan_.surfaces)
    if (place > surface.from - nearby && place < surface.to + nearby)
      edge = std::max(edge, side * surface.right + halfPlatform);
  for (const auto [centre, half] : sidings_)
    if (std::abs(place - centre.x) < half.x + nearby) edge = std::max(edge, side * centre.y);
  return side * edge;
}

const Box& Site::boundsOf(const std::string& model) const {
  const auto [known, isNew] = bounds_.try_emplace(model);
  if (!isNew) return known->second;
  const Asset<Mesh> mesh = Asset<Mesh>::load("models/" + model + ".glb");
  if (!mesh) throw Error("There is no model " + model);
  return known->second = {mesh->bounds.min / unitsPerTrueMetre, mesh->bounds.max / unitsPerTrueMetre};
}

// A model's z runs along the line and its x away from it, hence the swapped axes.
Site::Footprint Site::footprintOf(const Placement& placement) const {
  const Box box = Matrix::of({}, rotationOf({0, placement.turn, 0}), placement.scale) * boundsOf(placement.model);
  return {placement.at + Vector2{box.centre().z, box.centre().x}, Vector2{box.size().z, box.size().x} / 2};
}

// Things that merely touch do not collide: a half of 5 at 0 leaves room for a size of 10 at 10,
// since 10 < 10 fails.
bool Site::isFree(Vector2 centre, Vector2 size) const {
  return std::ranges::none_of(taken_, [&](const Footprint& other) {
    return std::abs(other.centre.x - centre.x) < other.half.x + size.x / 2 &&
           std::abs(other.centre.y - centre.y) < other.half.y + size.y / 2;
  });
}

// Where the line curves, things far apart along it can meet in the world, which line coordinates
// cannot show. The footprint is taken as straight, along the heading at its centre.
Site::WorldFootprint Site::inWorld(Footprint footprint) const {
  const Vector3 centre = worldAt(footprint.centre) / unitsPerTrueMetre;
  const float heading = headingAt(footprint.centre.x) / toDegrees;
  return {{centre.x, centre.z}, {std::sin(heading), std::cos(heading)}, footprint.half};
}

// By separating axes.
bool Site::WorldFootprint::overlaps(const WorldFootprint& other) const {
  const auto across = [](Vector2 way) { return Vector2{way.y, -way.x}; };
  // Half the length of the shadow that the rectangle throws on the axis. A single axis on which
  // the shadows do not meet proves the two apart.
  const auto reach = [&](const WorldFootprint& it, Vector2 axis) {
    return it.half.x * std::abs(dot(it.along, axis)) + it.half.y * std::abs(dot(across(it.along), axis));
  };
  return std::ranges::all_of(std::array{along, across(along), other.along, across(other.along)}, [&](Vector2 axis) {
    return std::abs(dot(other.centre - centre, axis)) < reach(*this, axis) + reach(other, axis);
  });
}

bool Site::isBuiltOn(Vector2 centre, Vector2 size) const {
  const WorldFootprint wanted = inWorld({centre, size / 2});
  return std::ranges::any_of(built_, [&](const WorldFootprint& thing) { return wanted.overlaps(thing); });
}

// The point is in the world's units, the margin in true metres.
bool Site::isWetOrLine(Vector3 point, float margin) const {
  margin *= unitsPerTrueMetre;
  const auto level = [](Vector3 v) { return Vector2{v.x, v.z}; };
  for (const FlattenArea& area : terrain_->areas) {
    if (area.cover != "water" && area.cover != "sea") continue;
    // Turning the offset back by the area's yaw allows a plain test against its sides. Rounded
    // corners count as full ones.
    const Vector3 offset = rotationOf({0, -area.yaw, 0}) * (point - area.centre);
    if (std::abs(offset.x) < area.size.x / 2 + margin && std::abs(offset.z) < area.size.y / 2 + margin) return true;
  }
  for (const FlattenLine& line : terrain_->lines)
    for (int i = 0; i + 1 < line.points.count(); ++i) {
      const Vector2 way = level(line.points[i + 1] - line.points[i]), offset = level(point - line.points[i]);
      // The clamp keeps the nearest point on the segment, so beyond an end the distance is
      // measured to that end.
      const float away = length(offset - way * clamp01(dot(offset, way) / squaredLength(way)));
      if (away < (line.widths.empty() ? line.width : line.widths[i]) / 2 + margin) return true;
    }
  return false;
}

// Tests nothing, so callers that care about room must ask first.
void Site::put(const Placement& placement) {
  taken_.push_back(footprintOf(placement));
  built_.push_back(inWorld(taken_.back()));
  placements_.add(placement);
}

bool Site::tryPut(Placement placement) {
  constexpr float clearOfLine = 6.5f;
  const auto [centre, half] = footprintOf(placement);
  if (!isFree(centre, half * 2)) return false;
  // With the edge at 5 and a half depth of 3, the centre must be at least 14.5 out: 5 + 6.5 + 3.
  for (const float place : {centre.x - half.x, centre.x, centre.x + half.x})
    if (place > -clearOfLine && place < plan_.length + clearOfLine &&
        centre.y + half.y > edgeAt(place, -1) - clearOfLine && centre.y - half.y < edgeAt(place, 1) + clearOfLine)
      return false;
  // Lets clearWaterAndRoads and finish drop it where the ground does not suit.
  placement.optional = true;
  put(placement);
  return true;
}

bool Site::tryPutAmongTracks(const Placement& placement) {
  constexpr float forMasts = 1.3f;
  const auto [centre, half] = footprintOf(placement);
  if (!isFree(centre, half * 2)) return false;
  // Samples three places along and five across, the outer ones widened to leave room for masts.
  // What is put here is not marked optional.
  for (const float place : {centre.x - half.x, centre.x, centre.x + half.x})
    for (const float share : {-1.0f, -0.5f, 0.0f, 0.5f, 1.0f})
      if (!plan_.isClear(place, centre.y + share * (half.y + forMasts))) return false;
  put(placement);
  return true;
}

void Site::addArea(const SightPatch& patch, Vector2 centre, Vector2 size) {
  FlattenArea area;
  area.centre = worldAt(centre, patch.level);
  area.size = Vector2{size.y, size.x} * unitsPerTrueMetre;
  // Rounding cannot exceed half the shorter side.
  area.rounding = std::min({patch.rounding, size.x / 2, size.y / 2}) * unitsPerTrueMetre;
  area.yaw = headingAt(centre.x);
  // Without a slope the patch only changes the cover and leaves the heights alone.
  area.coverOnly = patch.slope <= 0;
  area.slope = area.coverOnly ? 1 : patch.slope * unitsPerTrueMetre;
  area.cover = patch.cover;
  terrain_->areas.add(area);
  if (patch.reserved) reserve(centre, size);
}

// An area and not a line, so that lakes and squares which come later cover it.
void Site::addStreet(Vector2 from, Vector2 to) {
  constexpr float width = 6.8f * unitsPerTrueMetre;
  const Vector3 start = worldAt(from), way = worldAt(to) - start;
  // The added width carries the street half a width past both ends, so streets that share an end
  // join without a notch.
  terrain_->areas.add({.centre = start + way / 2,
                       .size = {width, length(way) + width},
                       .rounding = width / 2,
                       .yaw = std::atan2(way.x, way.z) * toDegrees,
                       .slope = 1,
                       .coverOnly = true,
                       .cover = "road"});
}

void Site::addMound(Vector2 centre, Vector2 radii, float height) {
  // Straight out from the line, however that curves.
  const float heading = headingAt(centre.x);
  const Vector3 position = worldAt(centre);
  terrain_->mounds.add(
      {{position.x, position.z}, Vector2{radii.y, radii.x} * unitsPerTrueMetre, heading, height * unitsPerTrueMetre});
}

// Only placements_ shrinks; the footprints of removed things stay taken.
void Site::clearWaterAndRoads() {
  constexpr float wet = 0.4f, smallestBuilding = 3, largestYard = 40, yardMargin = 7;
  const Heightfield land(*terrain_);
  std::erase_if(placements_, [&](const Placement& placement) {
    if (placement.onRailLevel || placement.model.ends_with("boat") || placement.model.ends_with("mangrove"))
      return false;
    const auto [centre, half] = footprintOf(placement);
    const bool isBuilding = !placement.model.starts_with("nature/") && std::max(half.x, half.y) > smallestBuilding;
    if (std::min(half.x, half.y) > largestYard) return false;
    const auto coverAt = [&](Vector2 at) -> const GroundCover& {
      const Vector3 foot = worldAt(at);
      return *land.groundAt({foot.x, foot.z}, 1, land.reliefAt({foot.x, foot.z})).cover;
    };
    // Planned buildings and road vehicles may stand on a road; plants, small things and optional
    // buildings may not.
    const bool givesWay = (placement.optional || !isBuilding) && !isRoadVehicle(placement.model);
    if (givesWay && coverAt(placement.at).name == "road") return true;
    bool inRiver = false, inPond = false, inField = false;
    for (const Vector2 corner : {Vector2{-1, -1}, {-1, 1}, {1, -1}, {1, 1}, {0, 0}}) {
      // A building is probed near its corners, anything else close to its middle, so a tree's
      // crown may hang over water.
      const GroundCover& cover = coverAt(centre + half * corner * (isBuilding ? 0.9f : 0.1f));
      inRiver |= cover.name == "water" || cover.name == "sea";
      inPond |= cover.water > wet || (cover.name == "salt" && placement.optional);
      inField |= cover.furrows > 0;
    }
    // A river removes even planned things, a pond only optional ones that are not buildings.
    // Others in a pond, and buildings in a field, get a yard: 20 by 10 metres becomes 27 by 17.
    if (inRiver || (inPond && placement.optional && !isBuilding)) return true;
    if (inPond || (inField && isBuilding))
      addArea({.cover = "yard", .rounding = yardMargin}, centre, half * 2 + Vector2{yardMargin, yardMargin});
    return false;
  });
}

List<Prop> Site::finish() const {
  constexpr float steepest = 0.9f;  // between the corners of an optional thing, in the world's units
  // The heights read below must include the areas and mounds added so far.
  terrain_->renew();
  List<Prop> props;
  for (const Placement& placement : placements_) {
    Prop prop{placement.model,
              worldAt(placement.at, placement.up),
              headingAt(placement.at.x) + placement.turn,
              placement.scale,
              0,
              placement.extra};
    // Passing the midpoint before a station selects it, which needs stations in rising order. With
    // 0, 1000 and 3000, place 1500 is past 500 but not 2000, so it gets index 1.
    for (int i = 1; i < plan_.stations.count(); ++i)
      if (placement.at.x > (plan_.stations[i - 1] + plan_.stations[i]) / 2) prop.station = i;
    if (!placement.onRailLevel) {
      // The lowest ground under it decides, so that nothing floats. Plants and rocks count by their middle.
      const bool isNatural = placement.model.starts_with("nature/");
      const auto [centre, half] = footprintOf(placement);
      Box ground;
      const Quaternion heading = rotationOf({0, headingAt(centre.x), 0});
      const Vector2 reach = half * (isNatural ? 0.3f : 0.9f) * unitsPerTrueMetre;
      for (const float along : {-1.0f, -0.5f, 0.0f, 0.5f, 1.0f})
        for (const float out : {-1.0f, 0.0f, 1.0f}) {
          const Vector3 foot = worldAt(centre) + heading * Vector3{out * reach.y, 0, along * reach.x};
          ground.add(Vector3{0, terrain_->heightAt(foot.x, foot.z), 0});
        }
      // Only optional things that are not natural are dropped for uneven ground; planned ones
      // stay, standing at the lowest sample.
      if (placement.optional && !isNatural && ground.size().y > steepest) continue;
      prop.position.y = ground.min.y + placement.up * unitsPerTrueMetre;
    }
    props.add(prop);
  }
  return props;
}
