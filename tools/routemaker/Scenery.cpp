#include "Scenery.h"

#include <sstream>

#include "Site.h"
#include "Throats.h"

namespace {

constexpr float left = -1, right = 1;
constexpr float surfaceHeight = 0.84f;

// Things face +z; on the right of the line they turn to the left to face it.
float facingLine(float side) { return -90 * side; }

Sight scaled(Sight sight, float factor) {
  sight.size *= factor;
  for (SightThing& thing : sight.things) thing.scale *= factor;
  return sight;
}

class Planner {
 public:
  Planner(const Plan& plan, const RouteDescription& route, const Kit& kit)
      : plan_(plan), stations_(route.stations), kit_(kit), site_(plan), random_(std::uint64_t(route.seed)) {
    site_.terrain().seed = route.seed;
    site_.terrain().hillSize = 170;
  }

  Scenery run() {
    layAnchors();
    laySidings(site_, plan_, random_);
    for (int i = 0; i < stations_.count(); ++i) layTownGround(i);
    layBranches();
    for (int i = 0; i < stations_.count(); ++i) {
      layStation(i);
      laySights(i);
    }
    for (int i = 0; i < plan_.ways.count(); ++i) layGangs(i);
    for (int i = 0; i < stations_.count(); ++i) layTown(i);
    for (const PlannedSurface& surface : plan_.surfaces) furnish(surface);
    fillPlatformEnds(site_, plan_, entryNamed(kit_.roles, "$platform-end", "role").models, random_);
    fillThroats(site_, plan_, entryNamed(kit_.roles, "$throat", "role").models, random_);
    layFormation();
    site_.terrain().lines.addAll(riverBeds_);
    site_.terrain().renew();
    for (const Belt& belt : {skyline, distant, nearby}) layBelt(belt);
    layLineside();
    site_.clearWaterAndRoads();
    scenery_.props = site_.finish();
    scenery_.terrain = site_.terrain();
    checkGroundUnderTracks();
    return scenery_;
  }

 private:
  using Placement = Site::Placement;
  struct Stretch {
    float from, to;
    bool contains(float place) const { return place > from && place < to; }
  };

  // Regions -----------------------------------------------------------------------------------------------------------

  // Each station's region reaches half way to its neighbours, unless the way between them names its own.
  const Region& regionAt(float place) const {
    int i = 0;
    while (i + 2 < stations_.count() && place > plan_.stations[i + 1]) ++i;
    const float share = (place - plan_.stations[i]) / (plan_.stations[i + 1] - plan_.stations[i]);
    const std::string& own = stations_[i].onwards.region;
    const bool onWay = !own.empty() && share > 0.12f && share < 0.82f;
    return entryNamed(kit_.regions, onWay ? own : stations_[share < 0.5f ? i : i + 1].region, "region");
  }

  const Region& baseOf(const Region& region) const {
    return region.like.empty() ? region : entryNamed(kit_.regions, region.like, "region");
  }

  const TownSize& townOf(int station) const { return entryNamed(kit_.towns, stations_[station].town, "size of town"); }

  // 0 in a town, 1 in the open country.
  float opennessAt(float place) const {
    float openness = 1;
    for (int i = 0; i < stations_.count(); ++i)
      openness = std::min(openness, clamp01((std::abs(place - plan_.stations[i]) - townOf(i).reach) / 400));
    return openness;
  }

  std::string modelFor(const std::string& name, float place) {
    if (!name.starts_with('$')) return name;
    for (const Region* region : {&regionAt(place), &baseOf(regionAt(place))})
      if (const auto role = std::ranges::find(region->roles, name, &Role::name); role != region->roles.end())
        return random_.pick(role->models);
    return random_.pick(entryNamed(kit_.roles, name, "role").models);
  }

  // The ground -------------------------------------------------------------------------------------------------------

  // Towns are level with the line; in the open it runs on a low bank through rolling land.
  void layAnchors() {
    constexpr float spacing = 220, beyondEnds = 660, bank = 1.2f;
    for (float place = -beyondEnds; place < plan_.length + beyondEnds; place += spacing) {
      const Region& region = regionAt(place);
      const std::string& biome = baseOf(region).name;
      if (scenery_.biomes.empty() || scenery_.biomes.back() != biome) scenery_.biomes.add(biome);
      const float open = opennessAt(place);
      site_.terrain().anchors.add(
          {site_.worldAt({place, site_.centreAt(place)}, Site::formationLevel - 0.1f - bank * open),
           region.hills * open * unitsPerTrueMetre, region.mountains * (0.35f + 0.65f * open) * unitsPerTrueMetre,
           scenery_.biomes.count() - 1});
    }
    for (const std::string& biome : scenery_.biomes) site_.terrain().biomes.add(Asset<Biome>::load(biomeFile(biome)));
  }

  static FlattenLine formation() {
    FlattenLine line;
    line.slope = 30;
    line.grade = 1.3f;
    line.cover = "gravel";
    return line;
  }

  // The banks and cuttings of the line; viaducts interrupt them.
  void layFormation() {
    constexpr float step = 40, shoulder = 4.4f;
    List<Stretch> stretches{{-10, plan_.length + 10}};
    for (const Stretch& viaduct : viaducts_) {
      stretches.add({viaduct.to, stretches.back().to});
      stretches[stretches.count() - 2].to = viaduct.from;
    }
    const auto lay = [&](FlattenLine line, Stretch stretch) {
      const int steps = roundedUp((stretch.to - stretch.from) / step);
      for (int i = 0; i <= steps; ++i) {
        const float place = blend(stretch.from, stretch.to, float(i) / float(steps));
        line.points.add(site_.worldAt({place, site_.centreAt(place)}, Site::formationLevel));
        line.widths.add((site_.edgeAt(place, right) - site_.edgeAt(place, left) + 2 * shoulder) * unitsPerTrueMetre);
      }
      site_.terrain().lines.add(line);
    };
    for (const Stretch stretch : stretches) lay(formation(), stretch);

    // A cleared strip, or trees would grow up through the viaduct.
    FlattenLine clearing = formation();
    clearing.coverOnly = true;
    for (const Stretch viaduct : viaducts_) lay(clearing, viaduct);
  }

  // A branch runs into a goods shed, out of sight.
  void layBranches() {
    for (const PlannedTrack& track : plan_.tracks) {
      if (track.branchesAt <= 0) continue;
      FlattenLine line = formation();
      for (float place = track.branchesAt; place <= track.to + 1; place += 25) {
        line.points.add(site_.worldAt({place, track.rightAt(place)}, Site::formationLevel));
        site_.reserve({place, track.rightAt(place)}, {40, 36});
      }
      line.width = 5;
      site_.terrain().lines.add(line);
      layGoodsShed(track);
    }
  }

  void layGoodsShed(const PlannedTrack& track) {
    constexpr float shortOfEnd = 16;
    const auto pointAt = [&](float place) { return Vector2{place, track.rightAt(place)}; };
    const Vector2 at = pointAt(track.to - shortOfEnd);
    const Vector3 outwards = site_.worldAt(pointAt(track.to - 2 * shortOfEnd)) - site_.worldAt(pointAt(track.to));
    const float turn = std::atan2(outwards.x, outwards.z) * toDegrees - site_.headingAt(at.x);
    site_.addArea({.cover = "yard", .rounding = 30, .slope = 30, .level = Site::formationLevel}, at, {100, 100});
    site_.put({.model = "works/goods_shed", .at = at, .turn = turn, .up = Site::formationLevel, .onRailLevel = true});
  }

  void checkGroundUnderTracks() {
    for (const PlannedTrack& track : plan_.tracks)
      for (float place = track.from; place < track.to; place += 10) {
        const Vector3 rail = site_.worldAt({place, track.rightAt(place)});
        const float above = (rail.y - site_.terrain().heightAt(rail.x, rail.z)) / unitsPerTrueMetre;
        const bool carried = std::ranges::any_of(bridges_, [&](Stretch bridge) { return bridge.contains(place); });
        if (above > 0.4f && (above < 1.6f || carried)) continue;
        scenery_.faults.add(track.name + " lies " + text(above) + " m above the ground at " + text(place));
        break;
      }
  }

  // Sights -----------------------------------------------------------------------------------------------------------

  // "village left" or "taj right -300": those of a way are spread evenly over it, and moved by the number; those of a
  // station count from its middle.
  void laySights(int station) {
    const auto lay = [&](const std::string& words, float place) {
      std::istringstream reader(words);
      std::string name, side;
      float shift = 0;
      reader >> name >> side >> shift;
      if (!side.empty() && side != "left" && side != "right")
        throw Error("\"" + words + "\": a sight lies left or right");
      layNamedSight(entryNamed(kit_.sights, name, "sight"), place + shift, side == "left" ? left : right);
    };
    for (const std::string& words : stations_[station].sights) lay(words, plan_.stations[station]);
    const List<std::string>& sights = stations_[station].onwards.sights;
    for (int i = 0; i < sights.count(); ++i)
      lay(sights[i], blend(plan_.ways[station].x, plan_.ways[station].y, (float(i) + 0.5f) / float(sights.count())));
  }

  // In a throat the edge of the tracks moves in steps, so there a sight keeps to the widest place near it.
  void layNamedSight(const Sight& sight, float place, float side) {
    constexpr float around = 120, doubleLine = 6;
    float widest = 0;
    for (float along = -around; along <= around; along += 20)
      widest = std::max(widest, side * site_.edgeAt(place + along, side));
    laySight(sight, place, side, widest > doubleLine && !sight.centred ? std::optional(side * widest) : std::nullopt);
    scenery_.sights.add(place);
  }

  // With an `edge`, "out" counts from that straight line instead of from the tracks.
  void laySight(const Sight& sight, float place, float side, std::optional<float> edge = {}) {
    const auto position = [&](Vector2 at) {
      const float along = place + at.x;
      return Vector2{along,
                     edge.value_or(sight.centred ? site_.centreAt(along) : site_.edgeAt(along, side)) + side * at.y};
    };
    for (const SightMound& mound : sight.mounds) site_.addMound(position(mound.at), mound.radii, mound.height);
    for (const SightPatch& patch : sight.patches) layPatch(patch, position);
    if (sight.crossing != Crossing::none) layCrossing(sight, place);
    for (const SightThing& thing : sight.things)
      for (int i = 0; i < thing.count; ++i) {
        Placement placement{modelFor(thing.model, place),
                            position(thing.at + thing.step * float(i)),
                            facingLine(side) + side * thing.turn,
                            Vector3{1, 1, 1} * thing.scale,
                            thing.up,
                            thing.onRailLevel};
        if (thing.spread == Vector2{}) {
          site_.put(placement);
          continue;
        }
        placement.turn += 90 * float(random_.integer(0, 4)) + random_.real(-12, 12);
        placement.extra = i % 2 == 1;
        if (placement.model.starts_with("nature/")) placement.scale *= random_.real(0.8f, 1.25f);
        for (int tries = 0; tries < 12; ++tries) {
          placement.at =
              position(thing.at + thing.spread * Vector2{random_.real(-0.5f, 0.5f), random_.real(-0.5f, 0.5f)});
          if (site_.tryPut(placement)) break;
        }
      }
  }

  template <class Position>
  void layPatch(const SightPatch& patch, Position position) {
    if (!patch.follows) return site_.addArea(patch, position(patch.at), patch.size);
    const int pieces = roundedUp(patch.size.x / 60);
    const float length = patch.size.x / float(pieces);
    for (int i = 0; i < pieces; ++i)
      site_.addArea(patch, position(patch.at + Vector2{length * (float(i) + 0.5f) - patch.size.x / 2, 0}),
                    {length + 5, patch.size.y});
  }

  void layCrossing(const Sight& sight, float middle) {
    const float length = sight.spanLength * float(sight.spans);
    const Stretch stretch{middle - length / 2, middle + length / 2};
    const bool isTunnel = sight.crossing == Crossing::tunnel;
    const auto onLine = [&](const std::string& model, float place, float turn) {
      if (site_.edgeAt(place, right) - site_.edgeAt(place, left) > 6)
        throw Error("The " + sight.name + " at " + text(middle) + " reaches into a station");
      site_.put({.model = model, .at = {place, site_.centreAt(place)}, .turn = turn, .onRailLevel = true});
    };
    for (int i = 0; i < sight.spans; ++i) {
      const float from = stretch.from + sight.spanLength * float(i);
      onLine(sight.span, from + sight.spanLength / 2, 0);
      Box bounds;
      for (const float place : {from, from + sight.spanLength})
        for (const Vector2 corner : {Vector2{-4, -2}, Vector2{9, 8}})
          bounds.add(site_.worldAt({place, corner.x}, corner.y));
      scenery_.zones.add({isTunnel, bounds});
    }
    site_.reserve({middle, 0}, {length + 60, sight.crossing == Crossing::river ? 2400.0f : 90.0f});
    if (isTunnel) {
      onLine(sight.span + "_portal", stretch.from, 180);
      onLine(sight.span + "_portal", stretch.to, 0);
      return;
    }
    bridges_.add(stretch);
    if (sight.crossing == Crossing::viaduct) viaducts_.add({stretch.from + 4, stretch.to - 4});
    if (sight.crossing == Crossing::river) layRiver(middle, length, sight.waterShare);
  }

  // A shallow valley, a bed that cuts through the line's bank, and water that winds in the bed.
  void layRiver(float place, float bridgeLength, float waterShare) {
    constexpr float waterLevel = -6.5f, banks = 14, step = 70;
    constexpr int stepsEachWay = 22;
    const float bedWidth = bridgeLength - 2 * banks, phase = random_.real(0, 6);
    const Vector3 middle = site_.worldAt({place, site_.centreAt(place)}, waterLevel);
    const Quaternion heading = rotationOf({0, site_.headingAt(place), 0});
    FlattenLine valley, bed, water;
    for (int i = -stepsEachWay; i <= stepsEachWay; ++i) {
      const float out = float(i) * step, bend = 90 * std::sin(out / 260 + phase) * gently(clamp01(std::abs(out) / 600));
      const auto point = [&](float aside) {
        return middle + heading * Vector3{out, 0, bend + aside} * unitsPerTrueMetre;
      };
      valley.points.add(point(0) + Vector3{0, 1.4f, 0});
      bed.points.add(point(0));
      water.points.add(point(bedWidth * (1 - waterShare) * 0.4f * std::sin(out / 110)));
    }
    valley.width = bed.width = bedWidth * unitsPerTrueMetre;
    valley.slope = 70;
    bed.slope = 14;
    bed.grade = 0.75f;
    bed.cover = "sand";
    water.width = bed.width * waterShare;
    water.coverOnly = true;
    water.cover = "water";
    site_.terrain().lines.add(valley);
    riverBeds_.addAll({bed, water});
  }

  // One gang in each half of a way, at the first free place, on ground made level with the line's bank.
  void layGangs(int way) {
    constexpr float out = 8;  // from the nearest track, as routes/parts/track-gang has it
    constexpr Vector2 size{60, 14};
    for (const int half : {0, 1}) {
      const float side = half == 0 ? left : right;
      const auto at = [&](float place) { return Vector2{place, site_.edgeAt(place, side) + side * out}; };
      const auto ground = [&](float place) { return site_.worldAt(at(place), Site::formationLevel); };
      const auto [from, to] = plan_.ways[way];
      float place = blend(from, to, 0.2f + 0.45f * float(half));
      while (place < to - size.x && !site_.isFree(at(place), size)) place += 20;
      if (place >= to - size.x) continue;
      site_.reserve(at(place), size);
      FlattenLine yard = formation();
      yard.points = {ground(place - 18), ground(place + 18)};
      yard.width = 17 * unitsPerTrueMetre;
      site_.terrain().lines.add(yard);
      scenery_.gangs.add({ground(place), anglesOf(lookRotation((yard.points[1] - yard.points[0]) * side)), way + half});
    }
  }

  // Stations ---------------------------------------------------------------------------------------------------------

  // The building stands beside the platforms' end, where a driver who waits or arrives has it in view.
  void layStation(int i) {
    const float middle = plan_.stations[i], towards = i + 1 < stations_.count() ? 1 : -1;
    const float side = std::abs(site_.edgeAt(middle, left)) <= site_.edgeAt(middle, right) ? left : right;
    const float place = middle + towards * (townOf(i).tallShare > 0.2f ? 440 : 375);
    const float edge = site_.edgeAt(middle + towards * 300, side);
    laySight(entryNamed(kit_.sights, "forecourt", "sight"), place, side, edge);
    site_.put({"landmarks/" + stations_[i].building, {place, edge + side * 21}, facingLine(side)});
    layGarden(place, edge, side, towards);
    for (int k = 0; k < 14; ++k)
      site_.tryPut({.model = modelFor("$traffic", place),
                    .at = {place + random_.real(-60, 60), edge + side * random_.real(44, 64)},
                    .turn = 90,
                    .extra = true});
    for (const float along : {-76.0f, 76.0f})
      for (const float out : {14.0f, 34.0f, 60.0f})
        site_.tryPut({modelFor("$avenue", place), {place + along, edge + side * out}, along * out});
    site_.reserve({place, edge + side * 30}, {164, 84});

    for (const float end : {-1.0f, 1.0f}) {
      const float cabin = middle + end * 590;
      if (cabin < 0 || cabin > plan_.length) {
        const float beyond = end < 0 ? -16 : plan_.length + 16;
        site_.put({modelFor("$concourse", beyond), {beyond, site_.centreAt(beyond)}, 0});
        continue;
      }
      site_.tryPut({"lineside/signal_cabin", {cabin, site_.edgeAt(cabin, -side) - side * 13}, facingLine(-side)});
      site_.tryPut({"lineside/yard_light", {cabin - end * 120, site_.edgeAt(cabin - end * 120, -side) - side * 9}});
    }
    for (const float share : PlannedSurface::footbridges) layFootbridge(middle, share);
  }

  // Low things only, or they would hide the building from the cab.
  void layGarden(float place, float edge, float side, float towards) {
    for (float along = 30; along < 76; along += 8)
      if (site_.tryPut(
              {"lineside/plinthed_engine", {place - towards * along, edge + side * 15}, towards > 0 ? 205.0f : 25.0f}))
        break;
    for (float along = -70; along <= 70; along += 14)
      for (const float out : {8.0f, 26.0f})
        site_.tryPut(
            {.model = "lineside/flower_bed", .at = {place + along, edge + side * out}, .turn = 90, .extra = true});
  }

  void layFootbridge(float middle, float share) {
    constexpr float spanLength = 10, overhang = 1.4f;
    Box reach;
    for (const PlannedSurface& surface : plan_.surfaces) {
      if (middle < surface.from || middle > surface.to) continue;
      const float place = middle + (share - 0.5f) * TrackDescription().length + 5;
      site_.put({.model = "lineside/footbridge_stairs", .at = {place, surface.right}, .onRailLevel = true});
      reach.add(Vector3{surface.right, 0, place});
    }
    const float width = reach.size().x + 2 * overhang;
    const int spans = std::max(1, rounded(width / spanLength));
    for (int i = 0; i < spans; ++i)
      site_.put({.model = "lineside/footbridge_span",
                 .at = {reach.min.z, reach.min.x - overhang + width * (float(i) + 0.5f) / float(spans)},
                 .scale = {width / float(spans) / spanLength, 1, 1},
                 .onRailLevel = true});
  }

  // Down the middle of a platform, between the roof's columns: people keep both edges.
  void furnish(const PlannedSurface& surface) {
    constexpr float bay = 12.5f;
    const std::string bench = "station/bench", lamp = "station/lamp_post";
    const List<std::string> underRoof{bench, "$stall", "station/dustbin",   bench, "", "station/tea_stall", "",
                                      bench, "$wares", "station/water_tap", ""};
    int number = random_.integer(0, underRoof.count());
    for (float place = surface.from + 2.5f * bay; place < surface.to - 2 * bay; place += bay, ++number) {
      const float share = (place - surface.from) / (surface.to - surface.from);
      if (std::ranges::any_of(PlannedSurface::footbridges,
                              [&](float bridge) { return std::abs(bridge - share) < 0.02f; }))
        continue;
      const std::string model = surface.isRoofed(place) ? underRoof[number % underRoof.count()]
                                : number % 2            ? lamp
                                                        : bench;
      if (model.empty()) continue;
      site_.put({.model = modelFor(model, place),
                 .at = {place, surface.right},
                 .turn = model == lamp          ? 0
                         : random_.chance(0.5f) ? 90.0f
                                                : -90.0f,
                 .up = surfaceHeight,
                 .onRailLevel = true,
                 .extra = model != bench && model != lamp && model != "station/tea_stall"});
    }
  }

  // Towns ------------------------------------------------------------------------------------------------------------

  static constexpr float plotLength = 38, firstRow = 27, blockDepth = 40;

  // How far the town reaches out from the line.
  float townDepthAt(int station, float place) const {
    const float out = (place - plan_.stations[station]) / townOf(station).reach;
    return townOf(station).depth * std::sqrt(std::max(1 - out * out, 0.0f));
  }

  // A town's streets run straight past the station's throats and bend with the line beyond.
  float townEdgeAt(int station, float place, float side) const {
    const float widest = site_.edgeAt(plan_.stations[station], side), line = side == left ? 0 : 5.3f;
    const float narrowing = gently(clamp01((std::abs(place - plan_.stations[station]) - 420) / 520));
    return side * std::max(side * blend(widest, line, narrowing), side * site_.edgeAt(place, side));
  }

  void layTownGround(int station) {
    constexpr float step = 4 * plotLength;
    const float middle = plan_.stations[station], reach = townOf(station).reach;
    for (float place = middle - reach + step / 2; place < middle + reach; place += step) {
      const float from = townEdgeAt(station, place, left), to = townEdgeAt(station, place, right);
      site_.addArea({.cover = "town", .rounding = 40}, {place, (from + to) / 2},
                    {step + 80, to - from + 2 * townDepthAt(station, place) + 30});
    }
    for (const float side : {left, right}) {
      const auto position = [&](Vector2 at) {
        return Vector2{middle + at.x, townEdgeAt(station, middle + at.x, side) + side * at.y};
      };
      layPatch({.cover = "yard", .at = {0, 20}, .size = {1.9f * reach, 56}, .follows = true}, position);
      for (float along = -0.95f * reach; along < 0.95f * reach; along += step) {
        const float depth = townDepthAt(station, middle + along);
        site_.addArea({.cover = "road", .reserved = true}, position({along, 16 + depth / 2}), {6, depth});
      }
      for (float out = firstRow - 11; out < townOf(station).depth * 0.8f; out += 2 * blockDepth)
        for (float along = -0.95f * reach; along + 2 * plotLength < 0.95f * reach; along += 2 * plotLength)
          if (townDepthAt(station, middle + along + plotLength) > out)
            site_.addStreet(position({along, out}), position({along + 2 * plotLength, out}));
    }
  }

  // Rows of buildings along the line: close and low beside it, looser and taller behind.
  void layTown(int station) {
    const TownSize& town = townOf(station);
    const float middle = plan_.stations[station];
    for (const float side : {left, right})
      for (float start = middle - 0.95f * town.reach; start < middle + town.reach; start += 4 * plotLength) {
        for (float place = start + 14; place < start + 4 * plotLength; place += 25) layTownEdge(station, place, side);
        for (const float along : {22.0f, 58.3f, 94.6f, 130.9f}) {
          const float place = start + along, depth = townDepthAt(station, place);
          int row = 0;
          for (float out = firstRow; out < depth; out += row % 2 ? 17 : blockDepth - 17) {
            const Vector2 at{place, townEdgeAt(station, place, side) + side * out};
            layPlot(at, facingLine(side) + (row % 2 ? 180 : 0), row, town.tallShare * depth / town.depth);
            ++row;
          }
        }
      }
  }

  void layPlot(Vector2 at, float turn, int row, float tallShare) {
    if (random_.chance(row == 0 ? 0.8f : row < 3 ? 0.55f : 0.36f)) {
      const bool tall = row > 0 && random_.chance(tallShare * (row < 3 ? 0.6f : 1.6f));
      site_.tryPut(
          {.model = modelFor(tall ? "$tall" : "$town", at.x), .at = at, .turn = turn, .extra = row > 1 && !tall});
    } else if (row < 2) {
      for (const float along : {-11.0f, 0.0f, 11.0f})
        site_.tryPut({.model = modelFor("$avenue", at.x),
                      .at = at + Vector2{along, random_.real(-3, 3)},
                      .turn = random_.real(0, 360),
                      .scale = Vector3{1, 1, 1} * random_.real(1.0f, 1.4f),
                      .extra = along != 0});
    }
  }

  // The railway's wall, and the street behind it.
  void layTownEdge(int station, float place, float side) {
    const auto at = [&](float along, float out) {
      return Vector2{place + along, townEdgeAt(station, place + along, side) + side * out};
    };
    if (townDepthAt(station, place) < firstRow || place < 0 || place > plan_.length) return;
    const float skew = std::atan2(at(12, 0).y - at(-12, 0).y, 24.0f) * toDegrees;
    const bool isBesidePlatforms = std::abs(place - plan_.stations[station]) < TrackDescription().length / 2;
    if (townOf(station).tallShare > 0 || !isBesidePlatforms)
      site_.tryPut(
          {.model = "town/railway_wall", .at = at(0, 9.5f), .turn = facingLine(side) + skew, .scale = {0.99f, 1, 1}});
    const float draw = random_.real();
    if (draw < 0.3f)
      site_.tryPut({.model = modelFor("$traffic", place),
                    .at = at(0, 16),
                    .turn = skew + (draw < 0.15f ? 0 : 180),
                    .extra = true});
    else if (draw < 0.6f)
      site_.tryPut({.model = "town/street_lamp", .at = at(0, 12), .turn = facingLine(-side), .extra = true});
    else if (draw < 0.65f)
      site_.tryPut(
          {.model = modelFor("$hoarding", place), .at = at(0, firstRow), .turn = 180 + side * 25, .extra = true});
  }

  // Between the sights: single farms, and groves close to the line, by which a driver feels the speed.
  void layLineside() {
    for (float place = 100; place < plan_.length; place += 100) {
      if (opennessAt(place) < 0.5f) continue;
      const float side = random_.chance(0.5f) ? left : right;
      for (int i = 0; i < 2; ++i)
        site_.tryPut({.model = modelFor("$country", place),
                      .at = {place + random_.real(-50, 50), side * random_.real(24, 150)},
                      .turn = random_.real(0, 360),
                      .extra = true});
      if (random_.chance(0.6f)) layGrove(place, -side);
    }
  }

  void layGrove(float place, float side) {
    for (int trees = random_.integer(2, 6); trees > 0; --trees) {
      const float along = place + random_.real(-35, 35);
      site_.tryPut({.model = modelFor("$avenue", along),
                    .at = {along, site_.edgeAt(along, side) + side * random_.real(14, 30)},
                    .turn = random_.real(0, 360),
                    .scale = Vector3{1, 1, 1} * random_.real(0.9f, 1.5f),
                    .extra = trees > 1});
    }
  }

  // The regions' own sights ------------------------------------------------------------------------------------------

  // A strip along each side of the line, in which the sights of one of a region's lists take turns.
  struct Belt {
    List<std::string> Region::*sights;
    float spacing;
    Vector2 gap;     // least and greatest, between the tracks and a sight's near side
    float openness;  // the least; 0 lets it run on behind towns
    float steepest;  // rise of the ground across a sight, as a share of its size
    float shrinks;   // by this share with each try, until it fits between rivers and roads
  };
  static constexpr Belt skyline{&Region::skyline, 520, {110, 240}, 0, INFINITY, 0.1f};
  static constexpr Belt distant{&Region::distant, 240, {70, 260}, 0.2f, 0.07f, 0};
  static constexpr Belt nearby{&Region::nearby, 220, {11, 24}, 0.05f, 0.09f, 0};

  void layBelt(const Belt& belt) {
    constexpr int tries = 6;
    int turn = 0;
    float side = left;
    for (float start = 0; start < plan_.length; start += belt.spacing / 2, side = -side)
      for (int i = 0; i < tries; ++i) {
        const float place = start + belt.spacing / 2 * float(i) / tries;
        const Region& region = regionAt(place);
        const List<std::string>& names =
            (region.*belt.sights).empty() ? baseOf(region).*belt.sights : region.*belt.sights;
        if (names.empty() || opennessAt(place) < belt.openness) continue;
        const Sight& sight = entryNamed(kit_.sights, names[turn % names.count()], "sight");
        if (!tryLaySight(scaled(sight, 1 - belt.shrinks * float(i)), place, side, belt)) continue;
        ++turn;
        break;
      }
  }

  bool tryLaySight(Sight sight, float place, float side, const Belt& belt) {
    if (sight.size == Vector2{}) throw Error("The sight " + sight.name + " needs a size, for a region names it");
    float gap = random_.real(belt.gap.x, belt.gap.y);
    for (int i = 0; i < stations_.count(); ++i) gap = std::max(gap, townDepthAt(i, place) + belt.gap.x);
    const Vector2 at{place, site_.edgeAt(place, side) + side * (sight.size.y / 2 + gap)};
    if (!site_.isFree(at, sight.size)) return false;
    // In the world's space: far from a curve, places along the line say little about distances.
    if (site_.isBuiltOn(at, sight.size)) return false;
    const Quaternion heading = rotationOf({0, site_.headingAt(place), 0});
    Box ground;
    for (const float along : {-0.5f, -0.25f, 0.0f, 0.25f, 0.5f})
      for (const float out : {-0.5f, 0.0f, 0.5f}) {
        const Vector3 point =
            site_.worldAt(at) + heading * Vector3{out * sight.size.y, 0, along * sight.size.x} * unitsPerTrueMetre;
        if (site_.isWetOrLine(point, 0.1f * sight.size.y)) return false;
        ground.add(Vector3{0, site_.terrain().heightAt(point.x, point.z) - site_.worldAt(at).y, 0} / unitsPerTrueMetre);
      }
    if (ground.size().y > belt.steepest * std::max(sight.size.x, sight.size.y)) return false;
    for (SightPatch& patch : sight.patches) patch.level = ground.centre().y;
    laySight(sight, place, side, at.y);
    site_.reserve(at, sight.size);
    return true;
  }

  const Plan& plan_;
  const List<StationDescription>& stations_;
  const Kit& kit_;
  Site site_;
  Random random_;
  Scenery scenery_;
  List<Stretch> bridges_, viaducts_;
  List<FlattenLine> riverBeds_;
};

}  // namespace

Scenery planScenery(const Plan& plan, const RouteDescription& route, const Kit& kit) {
  return Planner(plan, route, kit).run();
}
