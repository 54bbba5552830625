/*
 * Lays out the railway of a route from its description: tracks, switches, signals, boards and
 * platforms, with places measured along the line and to the right of the down line. The planner
 * goes from station to station and lays the way onwards after each, moving one running place
 * forward and adding the same length to the alignment. For the ends of a station it first plans a
 * throat in distances from the platforms, and then mirrors it onto the side where it lies. At the
 * end, Plan can be asked whether a spot is clear of trains or on a platform.
 */
#include "Plan.h"

#include <cmath>

#include "network/signals/SpeedLimitController.h"
#include "network/signals/SpeedLimitManager.h"

namespace {

constexpr float betweenTracks = 5.3f, overPlatform = 11.4f;  // from middle to middle
constexpr float toStarter = 36, toSwitches = 50;  // from the platforms' ends: a train may overrun its stop by 60
constexpr float betweenSwitches = 10;
constexpr float toBufferStop = 14;
constexpr float stub = 8;  // of a track behind its last switch
constexpr float betweenSignals = 850;
constexpr float branchLength = 700, branchRadius = 800;

// How long a switch is that leads so far to the side.
float switchLength(float aside) { return std::sqrt(6 * 220 * std::abs(aside)); }

// One end of a station, seen from its platforms: how the tracks join the lines that lead away.
struct Throat {
  // One switch, from the track that is left to the one that is joined. Its place counts outwards
  // from the platforms' end, whichever end that is; fromEnds tells that the first track has no use
  // beyond it.
  struct Run {
    int from, to;  // tracks of the station
    float place, length;
    bool fromEnds;
  };
  List<Run> runs;
  float moveFrom = 0, moveTo = 0;  // the up line comes beside the down line
  // Both count from the platforms' end as well. The signal stands beyond the last switch, and the
  // length is what the station needs on this side.
  float signal = 0, length = 0;
};

// Leads the tracks, the farthest first, to a line: neighbours join in pairs until only the line is left.
float lead(Throat& throat, List<int> tracks, int line, const List<float>& rights, float place) {
  tracks.add(line);
  while (tracks.count() > 1) {
    List<int> left;
    float longest = 0;
    for (int i = 0; i < tracks.count(); i += 2) {
      bool alone = i + 1 == tracks.count();
      // An odd one at the end has no partner and waits for the next round.
      left.add(tracks[alone ? i : i + 1]);
      if (alone) break;
      float length = switchLength(rights[tracks[i + 1]] - rights[tracks[i]]);
      throat.runs.add({tracks[i], tracks[i + 1], place, length, true});
      longest = std::max(longest, length);
    }
    tracks = left;
    // The switches of one round start side by side, so the next round has to wait for the longest
    // of them.
    place += longest + betweenSwitches;
  }
  return place;
}

// Leaves out `to` and counts up or down to it; if both are equal, the list is empty.
List<int> range(int from, int to) {
  List<int> numbers;
  for (int i = from; i != to; i += from < to ? 1 : -1) numbers.add(i);
  return numbers;
}

Throat planThroat(const StationDescription& station, const List<float>& rights, bool single) {
  // Before a single line the up track is treated like a loop, and so leads into the down line as
  // well.
  int down = station.trackOf(Line::down), up = single ? -1 : station.trackOf(Line::up), count = rights.count();
  Throat throat;
  float place = lead(throat, range(0, down), down, rights, toSwitches);
  // Tracks to the right of the down line join it after those from the left, so that their switches
  // don't overlap. With an up line, these are just the tracks between the two.
  place = lead(throat, range((up < 0 ? count : up) - 1, down), down, rights, place);
  if (up >= 0) {
    // Tracks beyond the up line join that one, so their switches can lie beside those of the down
    // line; what follows starts behind the longer of the two groups.
    place = std::max(place, lead(throat, range(count - 1, up), up, rights, toSwitches));
    if (rights[up] != betweenTracks) {
      // The up line has to be at its usual distance before the crossovers, as their length is
      // worked out for that.
      throat.moveFrom = place;
      throat.moveTo = place += 120;
    }
    // Two crossovers, one each way, let trains change lines. Both tracks go on behind them, so
    // nothing ends here. With tracks 5.3 apart and no loops, each is about 83.6 long and the place
    // goes from 50 to about 237.3; the signal is then at 247.3 and the length 277.3.
    for (auto [from, to] : {std::pair{down, up}, std::pair{up, down}}) {
      throat.runs.add({from, to, place, switchLength(betweenTracks), false});
      place += switchLength(betweenTracks) + betweenSwitches;
    }
  }
  throat.signal = place + 10;
  throat.length = place + 40;
  return throat;
}

// Holds the state of one pass along the route: the station in hand, the tracks that now carry the
// lines, and the place reached. It refers to the route's stations without copying them, so the
// route must outlive it, and run() is for one call, as it moves the plan out.
class Planner {
 public:
  explicit Planner(const RouteDescription& route) : stations_(route.stations) {}

  Plan run() {
    if (stations_.count() < 2) throw Error("A route needs two stations");
    for (int i = 0; i < stations_.count(); ++i) {
      station_ = &stations_[i];
      layStation(i);
      if (i + 1 < stations_.count()) layWay();
    }
    plan_.length = place_;
    return std::move(plan_);
  }

 private:
  // Ahead is towards the route's end.
  static constexpr int behind = -1, ahead = 1;

  static Direction towards(int side) { return side == ahead ? Direction::forward : Direction::backward; }

  // Left to right, from the down line; with room for platforms.
  List<float> rightsOfTracks() const {
    const List<TrackDescription>& tracks = station_->tracks;
    List<float> rights;
    for (int i = 0; i < tracks.count(); ++i) {
      // One platform serves both neighbours, so the gap is widened once even if both tracks face
      // it.
      bool platform = i > 0 && (tracks[i - 1].facesRight() || tracks[i].facesLeft());
      rights.add(i == 0 ? 0 : rights[i - 1] + (platform ? overPlatform : betweenTracks));
    }
    // Needs a track of the down line, which checkStation has made sure of. A loop facing a
    // platform on its right, then down and up, gives 0, 11.4 and 16.7, and so -11.4, 0 and 5.3.
    float down = rights[station_->trackOf(Line::down)];
    for (float& right : rights) right -= down;
    return rights;
  }

  // Throws for the first rule that is broken. It has to run before the rest of layStation, which
  // uses the lines' track numbers as indices without asking again.
  void checkStation(bool needsUp, bool onSingleLine) const {
    int down = station_->trackOf(Line::down), up = station_->trackOf(Line::up);
    if (down < 0) throw Error(station_->name + " needs a track of the down line");
    if (needsUp && up < 0) throw Error(station_->name + " needs a track of the up line");
    if (up >= 0 && up < down) throw Error(station_->name + ": the up line lies to the right of the down line");
    for (int i = 0; i < station_->tracks.count(); ++i) {
      const TrackDescription& track = station_->tracks[i];
      bool isOutermost = i == 0 || i == station_->tracks.count() - 1;
      if (!track.branch.empty() && (!isOutermost || track.line != Line::none))
        throw Error(station_->name + ": only an outermost loop can lead on to " + track.branch);
      // No train has such a track to itself: two trains could wait for ever, one on it and one before it.
      if (track.platform == 0 && onSingleLine && !isOneWay(i))
        throw Error(station_->name + ": on a single line, a track for both directions needs a platform");
      if (track.platform != 0 && track.side == PlatformSide::none)
        throw Error(station_->name + ": on which side of its track does platform " + text(track.platform) + " lie?");
    }
  }

  // Where both lines pass without a platform, each direction keeps to its own.
  bool isOneWay(int track) const {
    const TrackDescription& description = station_->tracks[track];
    return description.platform == 0 && description.line != Line::none && station_->trackOf(Line::up) >= 0;
  }

  // The line's name comes first, then the platform's number; a loop without a platform is named by
  // its position, counted from 1.
  std::string label(int track) const {
    const TrackDescription& description = station_->tracks[track];
    if (description.line != Line::none) return nameOf(description.line);
    return description.platform != 0 ? text(description.platform) : "loop" + text(track + 1);
  }

  void layStation(int number) {
    bool first = number == 0, last = number == stations_.count() - 1;
    bool singleBehind = !first && stations_[number - 1].onwards.single, singleAhead = station_->onwards.single;
    // An up track is needed as soon as one side of the station has two lines; the route's outer
    // ends don't count.
    checkStation((!first && !singleBehind) || (!last && !singleAhead), singleBehind || singleAhead);
    List<float> rights = rightsOfTracks();
    Throat throatBehind, throatAhead;
    // This stays for an end of the route, where buffer stops take the place of a throat.
    throatBehind.length = throatAhead.length = toBufferStop;
    if (!first) throatBehind = planThroat(*station_, rights, singleBehind);
    if (!last) throatAhead = planThroat(*station_, rights, singleAhead);

    float longest = 0;
    for (const TrackDescription& track : station_->tracks) longest = std::max(longest, track.length);
    float start = place_, begin = start + throatBehind.length, end = begin + longest;
    place_ = end + throatAhead.length;
    // The station is straight and level. Each step of place_ needs such a piece of the same
    // length, or the plan's places and the alignment would drift apart.
    plan_.alignment.add(place_ - start, 0, 0);
    plan_.stations.add((begin + end) / 2);

    tracks_.clear();
    for (int i = 0; i < rights.count(); ++i) {
      tracks_.add(trackFor(i, start, rights[i], first || singleBehind));
      // Taken after trackFor, which may add to plan_.tracks.
      PlannedTrack& track = plan_.tracks[tracks_[i]];
      // Stretches a line that comes from earlier stations up to here, and gives a new track its
      // end. layThroat shortens loops from this, so it has to come later.
      track.to = place_;
      if (station_->tracks[i].platform != 0) layPlatform(i, (begin + end) / 2);
      constexpr int stop = SpeedLimitController::bufferStop;
      if (first)
        plan_.boards.add({{"Buffer stop " + label(i) + " start", tracks_[i], start + 3}, Direction::backward, stop});
      if (last)
        plan_.boards.add({{"Buffer stop " + label(i) + " end", tracks_[i], place_ - 3}, Direction::forward, stop});
    }
    laySurfaces(rights, (begin + end) / 2);
    // The throats come last, as they use tracks_ and cut the tracks that were laid above.
    if (!first) layThroat(throatBehind, behind, begin, rights);
    if (!last) layThroat(throatAhead, ahead, end, rights);
  }

  // Lines go on through the station; all else begins here.
  int trackFor(int i, float start, float right, bool upBegins) {
    const TrackDescription& description = station_->tracks[i];
    int& line = description.line == Line::down ? down_ : up_;
    // The down line is one track for the whole route. The up line begins anew at the first station
    // and behind a single line, where it had ended in the throat before.
    bool goesOn = (description.line == Line::down && down_ >= 0) || (description.line == Line::up && !upBegins);
    if (goesOn) return line;
    PlannedTrack track{label(i) + " " + station_->name, start, start, right, {}};
    if (description.line == Line::down) track.name = "Down line";
    if (description.line == Line::up) track.name = up_ < 0 ? "Up line" : "Up line " + station_->name;
    plan_.tracks.add(track);
    // From now on this track carries the line, for later stations and for the signals along the
    // way.
    if (description.line != Line::none) line = plan_.tracks.count() - 1;
    return plan_.tracks.count() - 1;
  }

  void layPlatform(int i, float middle) {
    const TrackDescription& track = station_->tracks[i];
    PlatFormPosition side = track.side == PlatformSide::both   ? PlatFormPosition::both
                            : track.side == PlatformSide::left ? PlatFormPosition::left
                                                               : PlatFormPosition::right;
    plan_.platforms.add({station_->id, track.platform, tracks_[i], station_->name + " " + text(track.platform),
                         track.kind, side, middle - track.length / 2, middle + track.length / 2});
  }

  // One between each two tracks where a platform lies, and perhaps one at each side.
  void laySurfaces(const List<float>& rights, float middle) {
    const List<TrackDescription>& tracks = station_->tracks;
    for (int i = 0; i <= tracks.count(); ++i) {
      // Gap i lies to the left of track i, so 0 is outside the first track and the last one
      // outside the last.
      bool left = i > 0 && tracks[i - 1].facesRight(), right = i < tracks.count() && tracks[i].facesLeft();
      if (!left && !right) continue;
      float length = std::max(left ? tracks[i - 1].length : 0, right ? tracks[i].length : 0);
      // Between two tracks that both face it, either side gives the same middle, as they are 11.4
      // apart there.
      float place = left ? rights[i - 1] + overPlatform / 2 : rights[i] - overPlatform / 2;
      // This puts a backslash and an n between the two names, not a line break.
      std::string sign = (station_->sign.empty() ? "" : station_->sign + "\\n") + station_->name;
      plan_.surfaces.add({station_->name + " " + text(i), sign, place, middle - length / 2, middle + length / 2});
    }
  }

  void layThroat(const Throat& throat, int side, float origin, const List<float>& rights) {
    // Mirrors the throat: distances from the platforms count forwards ahead of them and backwards
    // behind them.
    auto place = [&](float out) { return origin + static_cast<float>(side) * out; };
    std::string where = " " + station_->name + (side == ahead ? " ahead" : " behind");
    // A track for one direction gets a starter just where its trains leave, which is ahead for the
    // down line and behind for the up line; other tracks get one at both ends.
    for (int i = 0; i < rights.count(); ++i)
      if (!isOneWay(i) || (station_->tracks[i].line == Line::down) == (side == ahead))
        plan_.signals.add({{"Starter " + label(i) + where, tracks_[i], place(toStarter)}, towards(side)});

    List<int> left = tracks_;
    for (const Throat::Run& run : throat.runs) {
      // Runs count the station's tracks, but switches need the plan's, hence the way through
      // tracks_.
      PlannedSwitch planned{label(run.from) + "-" + label(run.to) + where,
                            {tracks_[run.from], tracks_[run.to]},
                            {place(run.place), place(run.place + run.length)},
                            {run.fromEnds, false}};
      // Behind the station, outwards is against the route, so both ends change places to keep the
      // switch's places ascending.
      if (side == behind) {
        std::swap(planned.tracks[0], planned.tracks[1]);
        std::swap(planned.places[0], planned.places[1]);
        std::swap(planned.trackEnds[0], planned.trackEnds[1]);
      }
      plan_.switches.add(planned);
      if (!run.fromEnds) continue;
      // The track that was left ends 8 beyond the start of its switch: with the switch at 50 from
      // the platforms, at 58. What remains in `left` after the loop are the lines.
      left.remove(tracks_[run.from]);
      PlannedTrack& ending = plan_.tracks[tracks_[run.from]];
      (side == ahead ? ending.to : ending.from) = place(run.place + stub);
      if (side == ahead) layBranch(run.from);
    }

    // A throat without a move leaves this at 0; a planned one lies beyond the switches' start at
    // 50.
    if (throat.moveTo > 0) {
      // Shifts add up along the track. An up line at 16.7 moves by -11.4 to 5.3 when it leaves;
      // where the next station has it at 11.4, it moves by 6.1 on arrival, which is why the sign
      // is turned behind a station.
      float by = betweenTracks - rights[station_->trackOf(Line::up)];
      float from = place(throat.moveFrom), to = place(throat.moveTo);
      plan_.tracks[up_].shifts.add(side == ahead ? PlannedTrack::Shift{from, to, by}
                                                 : PlannedTrack::Shift{to, from, -by});
    }
    // Those that are left are the lines: here trains wait that come in.
    for (int line : left)
      plan_.signals.add({{"Home " + plan_.tracks[line].name + where, line, place(throat.signal)}, towards(-side)});
    // Has to follow the switches, because boards are placed by where the tracks now end.
    layBoards(side, origin);
  }

  // Instead of ending behind its switch the track curves away. No train of ours goes there.
  void layBranch(int i) {
    const std::string& to = station_->tracks[i].branch;
    if (to.empty()) return;
    PlannedTrack& track = plan_.tracks[tracks_[i]];
    // The block and branchesAt need the end as it was at the switch, so both are set before the
    // track grows.
    plan_.blocks.add({"To " + to, tracks_[i], track.to});
    track.branchesAt = track.to;
    // The first track bends to the left and the last to the right, away from the station. After
    // 700 at a radius of 800, it is about 306 to the side.
    track.curve = (i == 0 ? -1 : 1) / branchRadius;
    track.to += branchLength;
  }

  void layWay() {
    const WayDescription& way = station_->onwards;
    float start = place_;
    for (const PieceDescription& piece : way.pieces) {
      // Alignment::add divides the climb by the length, and place_ must not run backwards.
      if (piece.length <= 0) throw Error("The way from " + station_->name + " has a piece without a length");
      // If both radii are given, the right one wins; with neither, the piece is straight.
      float curve = piece.right > 0 ? 1 / piece.right : piece.left > 0 ? -1 / piece.left : 0;
      plan_.alignment.add(piece.length, curve, piece.climb);
      place_ += piece.length;
    }
    plan_.ways.add({start, place_});
    if (way.single) return;  // one train at a time
    // Rounds to parts of nearly 850, with signals for both directions at the borders between them.
    // A way of 3000 gives 4 parts of 750 and so 3 places; one of 1200 gives a single part and no
    // signals.
    int parts = static_cast<int>(std::round((place_ - start) / betweenSignals));
    for (int i = 1; i < parts; ++i) {
      float place = start + (place_ - start) * static_cast<float>(i) / static_cast<float>(parts);
      std::string where = " " + text(i) + " after " + station_->name;
      plan_.signals.add({{"Signal down" + where, down_, place}, Direction::forward});
      plan_.signals.add({{"Signal up" + where, up_, place}, Direction::backward});
    }
  }

  // The limits are SpeedLimitManager's: slow for a stretch behind the stop that a train leaves, and before the one at
  // which it ends its leg.
  void layBoards(int side, float platformsEnd) {
    const SpeedLimitManager limits;
    const float slowStretch = static_cast<float>(limits.distanceOffset) / unitsPerTrueMetre;
    std::string where = " " + station_->name + (side == ahead ? " ahead" : " behind");
    // The train stops a little before the platforms' end, so the slow stretch is counted from
    // there and not from the end itself.
    const float fastFrom = platformsEnd + static_cast<float>(side) * (slowStretch - PlannedPlatform::stopInset);
    for (int i = 0; i < tracks_.count(); ++i) {
      const PlannedTrack& track = plan_.tracks[tracks_[i]];
      // On a track that branches off, what lies beyond the switch doesn't count, as none of the
      // trains run there.
      const float end = track.branchesAt > 0 ? track.branchesAt : track.to;
      // Tracks that end before the slow stretch does get no board.
      if (fastFrom > track.from + stub && fastFrom < end - stub)
        plan_.boards.add({{"Fast " + label(i) + where, tracks_[i], fastFrom}, towards(side), limits.maxSpeedLimit});
    }
    for (const PlannedPlatform& platform : plan_.platforms) {
      // The plan holds the platforms of earlier stations too; they are told apart by id, so no two
      // stations may share one.
      if (platform.station != station_->id) continue;
      // These boards are for trains that come in from this side, so they face the other way and
      // stand before the stop.
      const float slowFrom = platform.stop(towards(-side)) + static_cast<float>(side) * slowStretch;
      plan_.boards.add({{"Slow " + text(platform.number) + where, platform.track, slowFrom},
                        towards(-side),
                        limits.miniumSpeedLimit,
                        true});
    }
  }

  const List<StationDescription>& stations_;
  const StationDescription* station_ = nullptr;  // the one that is being laid
  List<int> tracks_;                             // the plan's, for each of its tracks
  // The plan's tracks that carry the lines at present, or -1 before the first is laid.
  int down_ = -1, up_ = -1;
  float place_ = 0;
  Plan plan_;
};

}  // namespace

float PlannedTrack::rightAt(float place) const {
  // Beyond the branch the track follows a parabola, close to an arc while the angle is small: with
  // a curve of 1/800, it is 25 to the side after 200.
  float beyond = std::max(place - branchesAt, 0.0f), now = right + curve * beyond * beyond / 2;
  for (const Shift& shift : shifts) {
    // Stays 0 before a shift and 1 behind it, so shifts that are passed count in full.
    float share = clamp01((place - shift.from) / (shift.to - shift.from));
    now += shift.by * gently(share);
  }
  return now;
}

bool Plan::isClear(float place, float right) const {
  constexpr float halfTrain = 2.2f;  // and some air
  auto free = [&](float from, float to, float trackAt) {
    // A track that doesn't reach this place can't be in the way, however near it is to the side.
    return place < from || place > to || std::abs(trackAt - right) > halfTrain;
  };
  for (const PlannedTrack& track : tracks)
    if (!free(track.from, track.to, track.rightAt(place))) return false;
  // Switches need a test of their own: halfway through a crossover, a train is 2.65 from either
  // line, which is more than halfTrain, so both tracks would call the spot free.
  for (const PlannedSwitch& planned : switches) {
    auto [from, to] = planned.places;
    float share = gently(clamp01((place - from) / (to - from)));
    if (!free(from, to, blend(tracks[planned.tracks[0]].rightAt(from), tracks[planned.tracks[1]].rightAt(to), share)))
      return false;
  }
  return true;
}

bool Plan::isOnSurface(float place, float right) const {
  constexpr float halfWidth = 4;
  return std::ranges::any_of(surfaces, [&](const PlannedSurface& surface) {
    return std::abs(surface.right - right) < halfWidth && place > surface.from && place < surface.to;
  });
}

// Each call gets a fresh Planner, since run() gives its plan away.
Plan planRoute(const RouteDescription& route) { return Planner(route).run(); }
