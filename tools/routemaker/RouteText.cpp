#include "RouteText.h"

#include "JsonText.h"
#include "network/signals/SpeedLimitController.h"
#include "platform/motion/Spline.h"

namespace {

constexpr float pointSpacing = 40;
constexpr float span = 50, toMast = 3.1f;  // from mast to mast, and from a track's middle
constexpr float toBoard = 2.65f, surfaceHeight = 0.84f;

class Writer {
 public:
  Writer(const Plan& plan, const Scenery& scenery) : plan_(plan) {
    for (const Prop& prop : scenery.props)
      if (prop.model == "lineside/level_crossing") crossings_.add(prop.position);
  }

  std::string write(const RouteDescription& route, const std::string& name) {
    std::string ids;
    for (const StationDescription& station : route.stations) ids += (ids.empty() ? "" : ", ") + text(station.id);
    lines_.begin(name, R"(, "components": { "TrackSet": { "stations": [)" + ids +
                           R"(] }, "TrackSetData": { "stationIDs": [)" + ids + "] } }");
    writeTracks();
    writeSwitches();
    writeSignals();
    writeBoards();
    writePlatforms();
    writeSurfaces("Platform surfaces", plan_.surfaces, {{0, 1}});
    for (int i = 0; i < route.stations.count(); ++i)
      writeSurfaces(roofsOf(route.stations[i]), surfacesAt(plan_.stations[i]),
                    {PlannedSurface::roofs.begin(), PlannedSurface::roofs.end()});
    lines_.object("PlatformCollection",
                  R"(, "base": "routes/parts/platform-people", "components": )"
                  R"({ "PlatformLayout": { "pavings": "@Platform surfaces", "stops": "@Platforms" } })");
    writeScenery(route);
    lines_.end();
    return "// Made by tools/make-route from tools/routes/" + name + ".json.\n" + lines_.take();
  }

 private:
  Vector3 placeOn(int track, float place) const { return plan_.worldAt(place, plan_.tracks[track].rightAt(place)); }

  void point(int i, Vector3 place, const std::string& rest = "") {
    lines_.object("CP" + padded(i, 4), ", \"position\": " + list(place) + rest);
  }

  // Also as a real spline, on which all that lies on the track is measured.
  void writeTracks() {
    lines_.begin("main Splines");
    for (int i = 0; i < plan_.tracks.count(); ++i) {
      const PlannedTrack& track = plan_.tracks[i];
      Ref<SceneObject> object = SceneObject::make(track.name);
      lines_.begin(track.name,
                   R"(, "components": { "Spline": {}, "MainTrack": {}, "TrackType": { "track": "@main Splines/)" +
                       track.name + "\" } }");
      int pieces = static_cast<int>(std::ceil((track.to - track.from) / pointSpacing));
      for (int p = 0; p <= pieces; ++p) {
        Vector3 place = placeOn(i, blend(track.from, track.to, static_cast<float>(p) / static_cast<float>(pieces)));
        point(p, place);
        SceneObject::make("CP" + padded(p, 4), object)->setPosition(place);
      }
      lines_.end();
      splines_.add(object->add<Spline>());
    }
    lines_.end();
  }

  std::string follower(int track, float place) const {
    return R"("Follower": { "spline": "@main Splines/)" + plan_.tracks[track].name + R"(", "position": )" +
           number(splines_[track]->nearestTo(placeOn(track, place))) + " }";
  }

  void writeSwitches() {
    lines_.begin("Switches");
    for (const PlannedSwitch& planned : plan_.switches) {
      auto [from, to] = planned.places;
      lines_.begin(
          planned.name,
          R"(, "components": { "Spline": {}, "ConnectingTrack": { "directionCompatible": ["forward", "backward"], "force_change": )" +
              pair(truth(planned.trackEnds[0]), truth(planned.trackEnds[1])) + " } }");
      float right = plan_.tracks[planned.tracks[0]].rightAt(from),
            aside = plan_.tracks[planned.tracks[1]].rightAt(to) - right;
      constexpr int pieces = 6;
      for (int p = 0; p <= pieces; ++p) {
        float share = static_cast<float>(p) / pieces, place = blend(from, to, share);
        bool end = p == 0 || p == pieces;
        std::string item = !end ? ""
                                : ", \"base\": \"routes/parts/switch-end\", \"components\": { " +
                                      follower(planned.tracks[p == 0 ? 0 : 1], place) + " }";
        point(p, plan_.worldAt(place, right + aside * gently(share)), item);
      }
      lines_.end();
    }
    lines_.end();
  }

  // Something of assets/routes/parts/ on a track.
  void item(const PlannedItem& planned, const std::string& part, const std::string& rest = "",
            const std::string& children = "") {
    lines_.object(planned.name, ", \"base\": \"routes/parts/" + part + "\", \"components\": { " +
                                    follower(planned.track, planned.place) + rest + " }" + children);
  }
  // Those that trains of one direction read have a mirrored twin for the other.
  static std::string facing(const std::string& part, Direction direction) {
    return direction == Direction::forward ? part : part + "-backward";
  }

  void writeSignals() {
    lines_.begin("Signal_Parent");
    for (const PlannedSignal& signal : plan_.signals) item(signal, facing("signal", signal.direction));
    lines_.end();
  }

  // On the driver's left, unless a train or a platform is in the way there.
  std::string postOf(const PlannedBoard& board) const {
    const bool forward = board.direction == Direction::forward;
    const float track = plan_.tracks[board.track].rightAt(board.place), left = forward ? -1 : 1;
    float aside = left * toBoard;
    for (float tried : {toBoard, -toBoard, 2 * toBoard, -2 * toBoard, 3 * toBoard, -3 * toBoard}) {
      aside = left * tried;
      if (plan_.isClear(board.place, track + aside)) break;
    }
    const float up = plan_.isOnSurface(board.place, track + aside) ? surfaceHeight : -0.5f;
    return R"(, "children": [{ "name": "post", "position": )" + list(Vector3{aside, up, 0} * unitsPerTrueMetre) +
           ", \"angles\": " + list({0, forward ? 0.0f : 180.0f, 0}) +
           R"( }, { "name": "post/face/number", "components": { "Label": { "text": ")" + text(board.limit) +
           R"(" } } }])";
  }

  void writeBoards() {
    lines_.begin("Boards");
    for (const PlannedBoard& board : plan_.boards) {
      // A buffer stop is none for a train that leaves it behind.
      const bool forward = board.direction == Direction::forward;
      std::string limits = R"(, "SpeedLimitController": { "speedlimit": )" +
                           pair(text(forward ? board.limit : 0), text(forward ? 0 : board.limit)) + " }";
      if (board.limit == SpeedLimitController::bufferStop)
        item(board, facing("buffer-stop", board.direction), limits);
      else
        item(board, board.forStoppingTrains ? "stopping-speed-board" : "speed-board", limits, postOf(board));
    }
    for (const PlannedItem& block : plan_.blocks) item(block, "block");
    lines_.end();
  }

  void writePlatforms() {
    lines_.begin("Platforms");
    for (const PlannedPlatform& platform : plan_.platforms) {
      lines_.begin(platform.name);
      writeStop(platform, Direction::forward, platform.stop(Direction::forward));
      writeStop(platform, Direction::backward, platform.stop(Direction::backward));
      lines_.end();
    }
    lines_.end();
  }

  void writeStop(const PlannedPlatform& platform, Direction direction, float place) {
    PlatFormPosition side = platform.side;  // as seen from the train
    if (direction == Direction::backward && side != PlatFormPosition::both)
      side = side == PlatFormPosition::left ? PlatFormPosition::right : PlatFormPosition::left;
    item({"Stop " + nameOf(direction), platform.track, place}, "platform-stop",
         R"(, "PlatformController": { "station_id": )" + text(platform.station) + R"(, "platform_id": )" +
             text(platform.number) + ", \"direction\": " + quoted(nameOf(direction)) + ", \"platformType\": " +
             quoted(nameOf(platform.kind)) + ", \"platformPosition\": " + quoted(nameOf(side)) + " }");
  }

  static std::string roofsOf(const StationDescription& station) { return "Roofs of " + station.name; }

  List<PlannedSurface> surfacesAt(float place) const {
    List<PlannedSurface> surfaces = plan_.surfaces;
    std::erase_if(surfaces, [&](const PlannedSurface& surface) { return place < surface.from || place > surface.to; });
    return surfaces;
  }

  // A straight spline for each of these shares of each platform.
  void writeSurfaces(const std::string& name, const List<PlannedSurface>& surfaces, const List<Vector2>& shares) {
    lines_.begin(name);
    for (const PlannedSurface& surface : surfaces)
      for (int i = 0; i < shares.count(); ++i) {
        lines_.begin(surface.name + (i == 0 ? "" : " part " + text(i + 1)), R"(, "components": { "Spline": {} })");
        point(0, plan_.worldAt(blend(surface.from, surface.to, shares[i].x), surface.right));
        point(1, plan_.worldAt(blend(surface.from, surface.to, shares[i].y), surface.right));
        lines_.end();
      }
    lines_.end();
  }

  void writeScenery(const RouteDescription& route) {
    lines_.begin("Permanent way", R"(, "base": "routes/parts/permanent-way")");
    for (auto [part, along] : {std::pair{"tracks", "main Splines"}, std::pair{"switches", "Switches"},
                               std::pair{"platforms", "Platform surfaces"}, std::pair{"wires", "main Splines"},
                               std::pair{"wires over switches", "Switches"}})
      lines_.object(part, R"(, "components": { "LaidPieces": { "along": "@)" + std::string(along) + "\" } }");
    for (const StationDescription& station : route.stations)
      lines_.object("canopies of " + station.name,
                    R"(, "base": "routes/parts/canopies", "components": { "LaidPieces": { "piece": )" +
                        quoted("models/station/" + station.canopy + ".glb") + R"(, "along": )" +
                        quoted("@" + roofsOf(station)) + " } }");
    writeMasts();
    for (const PlannedSurface& surface : plan_.surfaces) {
      writeEnd(surface, surface.from, surface.to);
      writeEnd(surface, surface.to, surface.from);
    }
    lines_.end();
  }

  // Where the wires hang: beside each track, on the side where there is room for a mast.
  void writeMasts() {
    List<Vector3> places[2];
    List<float> headings[2];
    for (int i = 0; i < plan_.tracks.count(); ++i) {
      const PlannedTrack& track = plan_.tracks[i];
      const Spline& spline = *splines_[i];
      int spans = std::max(1, static_cast<int>(std::round((track.to - track.from) / span)));
      for (int p = 0; p <= spans; ++p) {
        float share = static_cast<float>(p) / static_cast<float>(spans), place = blend(track.from, track.to, share);
        for (int side : {0, 1}) {
          float right = track.rightAt(place) + (side == 0 ? -toMast : toMast);
          if (!plan_.isClear(place, right) || isRoofed(place, right)) continue;
          const Spline::Sample at = clearOfRoads(spline, share * spline.length());
          places[side].add(at.position);
          headings[side].add(std::atan2(at.direction.x, at.direction.z) * toDegrees);
          break;
        }
      }
    }
    for (int side : {0, 1}) {
      std::string at, towards;
      for (Vector3 place : places[side]) at += (at.empty() ? "" : ", ") + list(place);
      for (float heading : headings[side])
        towards += (towards.empty() ? "" : ", ") + text(std::round(heading * 10) / 10);
      lines_.object(
          side == 0 ? "masts on the left" : "masts on the right",
          R"(, "components": { "PlacedPieces": { "places": [)" + at + R"(], "headings": [)" + towards + "] } }");
    }
  }

  // The mast beside that point of a track, moved along the line if it would stand on the road of a level crossing.
  Spline::Sample clearOfRoads(const Spline& spline, float place) const {
    constexpr float halfRoad = 6 * unitsPerTrueMetre, nearby = 15 * unitsPerTrueMetre;
    const Spline::Sample at = spline.sampleAt(place);
    for (const Vector3 crossing : crossings_) {
      const Vector3 offset = at.position - crossing;
      const float along = dot(offset, at.direction);
      if (length(offset) > nearby || std::abs(along) > halfRoad) continue;
      return spline.sampleAt(place + (along < 0 ? -halfRoad : halfRoad) - along);
    }
    return at;
  }

  bool isRoofed(float place, float right) const {
    for (const PlannedSurface& surface : plan_.surfaces)
      if (std::abs(surface.right - right) < 4.5f && surface.isRoofed(place)) return true;
    return false;
  }

  // A ramp to the ground, and the station's name for those who arrive.
  void writeEnd(const PlannedSurface& surface, float end, float otherEnd) {
    Vector3 foot = plan_.worldAt(end, surface.right);
    Vector3 inwards = normalized(plan_.worldAt(otherEnd, surface.right) - foot);
    std::string heading = ", \"angles\": " + list({0, std::atan2(-inwards.x, -inwards.z) * toDegrees, 0});
    lines_.object("ramp", R"(, "base": "models/station/platform_ramp.glb", "position": )" + list(foot) + heading);

    constexpr float toSign = 15;
    std::string face =
        R"(", "children": [{ "name": "text", "components": { "Label": { "text": ")" + surface.sign + R"(" } } }] })";
    lines_.object("name board", R"(, "base": "routes/parts/name-board", "position": )" +
                                    list(foot + (inwards * toSign + Vector3{0, surfaceHeight, 0}) * unitsPerTrueMetre) +
                                    heading + R"(, "children": [{ "name": "front)" + face + R"(, { "name": "back)" +
                                    face + "]");
  }

  const Plan& plan_;
  List<Vector3> crossings_;  // of roads, on the level
  Lines lines_;
  List<Ref<Spline>> splines_;  // of the tracks
};

}  // namespace

std::string writeRoute(const Plan& plan, const Scenery& scenery, const RouteDescription& route,
                       const std::string& name) {
  return Writer(plan, scenery).write(route, name);
}
