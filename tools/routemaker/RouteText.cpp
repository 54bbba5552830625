#include "RouteText.h"

#include "platform/motion/Spline.h"

namespace {

constexpr float pointSpacing = 40;

std::string number(float value) { return text(std::round(value * 1000.0) / 1000.0); }
std::string quoted(const std::string& name) { return "\"" + name + "\""; }
std::string fieldList(const std::string& a, const std::string& b) { return "[" + a + ", " + b + "]"; }
std::string truth(bool value) { return value ? "true" : "false"; }

// The text of one object after the other, with children below them.
class Lines {
 public:
  void object(const std::string& name, const std::string& rest) { line("{ \"name\": " + quoted(name) + rest + " }"); }
  void begin(const std::string& name, const std::string& rest = "") {
    line("{ \"name\": " + quoted(name) + rest + ", \"children\": [");
    ++depth_;
    first_ = true;
  }
  void end() {
    --depth_;
    text_ += "\n" + std::string(2 * depth_, ' ') + "] }";
    first_ = false;
  }
  std::string take() { return std::move(text_) + "\n"; }

 private:
  void line(const std::string& line) {
    if (!text_.empty()) text_ += first_ ? "\n" : ",\n";
    text_ += std::string(2 * depth_, ' ') + line;
    first_ = false;
  }

  std::string text_;
  std::size_t depth_ = 0;
  bool first_ = true;
};

class Writer {
 public:
  explicit Writer(const Plan& plan) : plan_(plan) {}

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
    lines_.object("Track bed", R"(, "base": "routes/parts/track-bed", "children": [)"
                               R"({ "name": "tracks", "components": { "TrackBed": { "tracks": "@main Splines" } } }, )"
                               R"({ "name": "switches", "components": { "TrackBed": { "tracks": "@Switches" } } }])");
    lines_.end();
    return "// Made by tools/make-route from tools/routes/" + name + ".json.\n" + lines_.take();
  }

 private:
  Vector3 placeOn(int track, float place) const {
    return plan_.alignment.at(place, plan_.tracks[track].rightAt(place));
  }

  void point(int i, Vector3 place, const std::string& rest = "") {
    lines_.object("CP" + padded(i, 4),
                  ", \"position\": [" + number(place.x) + ", " + number(place.y) + ", " + number(place.z) + "]" + rest);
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
              fieldList(truth(planned.trackEnds[0]), truth(planned.trackEnds[1])) + " } }");
      float right = plan_.tracks[planned.tracks[0]].rightAt(from),
            aside = plan_.tracks[planned.tracks[1]].rightAt(to) - right;
      constexpr int pieces = 6;
      for (int p = 0; p <= pieces; ++p) {
        float share = static_cast<float>(p) / pieces, place = blend(from, to, share);
        bool end = p == 0 || p == pieces;
        std::string item = !end ? ""
                                : ", \"base\": \"routes/parts/switch-end\", \"components\": { " +
                                      follower(planned.tracks[p == 0 ? 0 : 1], place) + " }";
        point(p, plan_.alignment.at(place, right + aside * share * share * (3 - 2 * share)), item);
      }
      lines_.end();
    }
    lines_.end();
  }

  void item(const PlannedItem& planned, const std::string& part, const std::string& rest) {
    lines_.object(planned.name, ", \"base\": \"routes/parts/" + part + "\", \"components\": { " +
                                    follower(planned.track, planned.place) + rest + " }");
  }

  void writeSignals() {
    lines_.begin("Signal_Parent");
    for (const PlannedSignal& signal : plan_.signals)
      item(signal, signal.direction == Direction::forward ? "signal" : "signal-backward", "");
    lines_.end();
  }

  void writeBoards() {
    lines_.begin("Boards");
    for (const PlannedBoard& board : plan_.boards)
      item(board, board.forward < 0 ? "buffer-stop" : "speed-board",
           R"(, "SpeedLimitController": { "speedlimit": )" + fieldList(text(board.forward), text(board.backward)) +
               " }");
    lines_.end();
  }

  void writePlatforms() {
    lines_.begin("Platforms");
    for (const PlannedPlatform& platform : plan_.platforms) {
      lines_.begin(platform.name);
      writeStop(platform, Direction::forward, platform.to - 10);
      writeStop(platform, Direction::backward, platform.from + 10);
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

  const Plan& plan_;
  Lines lines_;
  List<Ref<Spline>> splines_;  // of the tracks
};

}  // namespace

std::string writeRoute(const Plan& plan, const RouteDescription& route, const std::string& name) {
  return Writer(plan).write(route, name);
}
