// Where the sets of the stories stand: beside the line, at a platform, in a coach.
#include "events/Staging.h"
#include "network/followers/TrainController.h"
#include "network/laying/PlacedPieces.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/PlatformController.h"
#include "network/track/TrackManager.h"
#include "network/track/TrackType.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/motion/Spline.h"
#include "platform/motion/VirtualCamera.h"
#include "platform/space/NavSurface.h"
#include "stations/people/PeopleManager.h"
#include "stations/people/workers/WorkerManager.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trip/Game.h"

namespace stage {

namespace {

constexpr float setWidth = 4;                             // from the track's middle to the middle of a set
constexpr float formationDrop = 0.46f;                    // from the rails down to the ground beside the ballast
constexpr float deepestBank = 1.5f;                        // the land falls away farther only below a bridge
constexpr float ballastDrop = 0.1f, ballastFoot = 1.72f;  // its profile, from the rails and from the track's middle
constexpr float widestGap = 3.5f;                         // between lines without a platform

// The point of the player's train that many metres behind its front.
Vector3 pointBehind(float metres) {
  List<Ref<SceneObject>> points = train().engine->train_points;
  if (train().currentCoach) points.addAll(train().currentCoach->train_points);
  for (int i = 0;; ++i) {
    const Vector3 front = points[i]->position(), way = points[i + 1]->position() - front;
    const float length = platform::length(way);
    if (metres <= length || i + 2 == points.count()) return length > 0 ? front + way * (metres / length) : front;
    metres -= length;
  }
}

// The point of the player's path that many metres ahead, up to its end. Switches count as straight.
Vector3 pointAhead(float metres) {
  if (metres < 0) return pointBehind(-metres);
  const TrainController& train = follower();
  const std::optional<PathType>& path = train.pathFinder->selected_path;
  Ref<Spline> track = train.current_track;
  float from = train.current_position;
  for (int i = 0; path && i < path->path.count(); ++i) {
    if (path->directions[i].isCrossed) continue;
    const TrackItem& item = *path->path[i];
    const bool isSameTrack = item.connected_track == track;
    const Vector3 here = track->positionAt(from), there = item.connected_track->positionAt(item.track_position);
    const float length = isSameTrack ? std::abs(item.track_position - from) : distance(here, there);
    if (metres < length)
      return isSameTrack ? track->positionAt(blend(from, item.track_position, metres / length))
                         : blend(here, there, metres / length);
    metres -= length;
    track = item.connected_track;
    from = item.track_position;
  }
  return track->positionAt(from);
}

struct Frame {
  Vector3 origin;
  Quaternion rotation;
  Vector3 at(float right, float up) const { return origin + rotation * Vector3{right, up, 0}; }
};

Frame frameAhead(float metres) {
  return {pointAhead(metres), lookRotation(pointAhead(metres + 1) - pointAhead(metres - 1))};
}

// How far the other tracks there lie to the right of the player's own.
List<float> tracksBeside(const Frame& frame) {
  constexpr float ownTrack = 0.5f;  // its distance from the path is never exactly 0
  List<float> found;
  for (const Ref<TrackType>& line : network().tracks) {
    const Vector3 nearest = line->track->positionAt(line->track->nearestTo(frame.origin));
    const Vector3 offset = frame.rotation.inverse() * (nearest - frame.origin);
    if (std::abs(offset.z) < 1 && std::abs(offset.x) > ownTrack) found.add(offset.x);
  }
  return found;
}

bool isFree(const List<float>& tracks, float side) {
  return std::ranges::none_of(tracks, [&](float track) { return std::abs(track - side * setWidth) < setWidth - 1; });
}

// -1: left, 1: right.
float freeSide(const List<float>& tracks) { return isFree(tracks, -1) ? -1 : 1; }

// From the player's track to the last one that runs beside it on that side.
float widthOfLines(List<float> tracks, float side) {
  float width = 0;
  std::ranges::sort(tracks, {}, [&](float track) { return track * side; });
  for (const float track : tracks)
    if (track * side > width && track * side - width < widestGap) width = track * side;
  return width;
}

// How much farther out a piece of a set stands than it was authored: beyond the lines that run beside the set's middle.
// The end of a long set may reach to where there are more of them.
float widthBeside(const List<float>& tracksAtMiddle, const List<float>& tracksHere, float right) {
  const float side = std::copysign(1.0f, right), width = side * widthOfLines(tracksAtMiddle, side);
  const auto isInTheWay = [&](float track) { return std::abs(track - right - width) < ballastFoot; };
  return std::ranges::any_of(tracksHere, isInTheWay) ? side * widthOfLines(tracksHere, side) : width;
}

}  // namespace

// Beside the line -----------------------------------------------------------------------------------------------------

float landAt(Vector3 place) {
  const List<Ref<Terrain>>& land = Terrain::all();
  return land.empty() ? place.y : land[0]->worldHeightAt(place.x, place.z);
}

RailPoint railAhead(float metres) {
  constexpr float nearby = 0.1f;
  const Vector3 here = pointAhead(metres), next = pointAhead(metres + 1);
  for (const Ref<TrackType>& line : network().tracks) {
    const float position = line->track->nearestTo(here);
    if (distance(line->track->positionAt(position), here) > nearby) continue;
    return {line->track, position, line->track->nearestTo(next) > position ? 1.0f : -1.0f};
  }
  throw Error("The path crosses a switch " + text(metres) + " m ahead");
}

namespace {

// The route's own track gangs like level ground, too. Those of a set stay.
void sendGangsAwayFrom(const SceneObject& set) {
  constexpr float room = 30;
  const List<Ref<WorkerManager>> own = set.findAllBelow<WorkerManager>(Among::all);
  for (const Ref<WorkerManager>& gang : findAllInScenes<WorkerManager>())
    if (!own.contains(gang) && distance(gang->object().position(), set.position()) < room)
      gang->object().setActive(false);
}

}  // namespace

void placeAlongPath(SceneObject& set, float metresAhead, bool keepsSides) {
  const Frame middle = frameAhead(metresAhead);
  const List<float> tracks = tracksBeside(middle);
  const bool isMirrored = !keepsSides && freeSide(tracks) > 0;
  set.setPosition(middle.origin);
  set.setRotation(middle.rotation);
  for (const Ref<SceneObject>& piece : set.children()) {
    const Vector3 authored = piece->localPosition();
    const Frame frame = frameAhead(metresAhead + authored.z);
    // What faces across the line still faces it from the other side; boards keep facing the driver.
    const float turn = isMirrored && piece->angles().y != 0 ? 180 : 0;
    const Quaternion rotation = frame.rotation * rotationOf({0, turn, 0}) * piece->localRotation();
    float right = isMirrored ? -authored.x : authored.x;
    const bool isBeside = std::abs(right) > ballastFoot;
    if (isBeside) right += widthBeside(tracks, tracksBeside(frame), right);
    Vector3 place = frame.at(right, authored.y);
    const float fall = frame.origin.y - formationDrop - landAt(place);
    // A camera that stood in a valley would show a train's bridge, and not the train.
    const bool looksOverParapet = fall > deepestBank && piece->find<VirtualCamera>();
    if (isBeside && !looksOverParapet) place.y -= fall;
    piece->setPosition(place);
    piece->setRotation(rotation);
  }
  sendGangsAwayFrom(set);
}

namespace {

// Houses, trees, lamps and lorries about a place. A road across the line, in which people would sink, counts as many,
// also at the far end of a set.
int piecesNear(Vector3 place) {
  constexpr float room = 12, lengthOfASet = 25;
  constexpr int crossing = 20;
  int found = 0;
  for (const Ref<PlacedPieces>& pieces : PlacedPieces::all()) {
    if (pieces->piece.starts_with("models/track/")) continue;
    const bool isRoad = pieces->piece.find("crossing") != std::string::npos;
    for (const Vector3& piece : pieces->places)
      if (distance(pieces->object().toWorld(piece), place) < (isRoad ? lengthOfASet : room))
        found += isRoad ? crossing : 1;
  }
  return found;
}

}  // namespace

float levelGroundAhead(float from, float to, bool isOpen) {
  constexpr float step = 20;
  const float errorForAPiece = isOpen ? 0.3f : 0;  // in metres that the ground is off
  float best = from, leastError = INFINITY;
  for (float metres = from; metres <= to && !Terrain::all().empty(); metres += step) {
    const Frame frame = frameAhead(metres);
    const List<float> tracks = tracksBeside(frame);
    const float side = freeSide(tracks);
    const Vector3 place = frame.at(side * setWidth, -formationDrop);
    const float pieces = errorForAPiece == 0 ? 0 : errorForAPiece * static_cast<float>(piecesNear(place));
    const float error = isFree(tracks, side) ? std::abs(landAt(place) - place.y) + pieces : INFINITY;
    if (error < leastError) std::tie(best, leastError) = std::pair(metres, error);
  }
  return best;
}

float betweenMasts(float metresAhead, float room) {
  constexpr float span = 25, step = 2.5f;  // metres; from mast to mast
  List<Matrix> masts = PlacedPieces::copiesOf("models/track/mast_left.glb");
  masts.addAll(PlacedPieces::copiesOf("models/track/mast_right.glb"));
  for (float shift = 0; shift <= span / 2; shift += step)
    for (const float there : {metresAhead - shift, metresAhead + shift}) {
      const Vector3 place = pointAhead(there);
      if (std::ranges::none_of(masts, [&](const Matrix& mast) { return distance(mast.origin, place) < room; }))
        return there;
    }
  return metresAhead;
}

namespace {

// What people and animals walk round: a post, a trunk, a house.
List<Box> obstaclesNear(const SceneObject& set, float range) {
  constexpr float mast = 0.2f, trunk = 0.35f, house = 1.5f;  // half their width
  constexpr float height = 3;
  List<Box> found;
  const auto add = [&](Vector3 place, float size) {
    const Vector3 foot = set.toLocal(place);
    if (length(foot) < range) found.add({foot - Vector3{size, height, size}, foot + Vector3{size, height, size}});
  };
  for (const Ref<PlacedPieces>& pieces : PlacedPieces::all())
    for (int i = 0; i < pieces->places.count(); ++i)
      add(pieces->object().toWorld(pieces->places[i]), pieces->piece.find("mast") != std::string::npos ? mast : house);
  if (!Terrain::all().empty())
    for (const Terrain::Tree& tree : Terrain::all()[0]->treesNear({set.position()}, range))
      add(tree.transform.origin, trunk);
  return found;
}

}  // namespace

void makeWalkable(SceneObject& set, float metresAhead, float length, float width) {
  constexpr float step = 1, clearance = 1.3f;  // clearance: from the middle of another track
  const List<float> tracks = tracksBeside(frameAhead(metresAhead));
  constexpr float edge = ballastFoot - 0.8f;  // the ballast's own slope is too steep for walkers: they tread it down
  List<float> across{-ballastFoot, -edge, edge, ballastFoot};
  for (const float side : {-1.0f, 1.0f}) {
    const float end = widthOfLines(tracks, side) > 0 ? widestGap - clearance - step : width;
    for (float right = ballastFoot + step; right <= end; right += step) across.add(side * right);
  }
  std::ranges::sort(across);

  List<Vector3> before, row;
  const Ref<NavSurface> surface = set.add<NavSurface>();
  for (float along = -length / 2; along <= length / 2; along += step, before = std::exchange(row, {})) {
    const Frame frame = frameAhead(metresAhead + along);
    for (const float right : across) {
      Vector3 place = frame.at(right, -ballastDrop);
      if (std::abs(right) >= ballastFoot) place.y = landAt(place);
      row.add(set.toLocal(place));
    }
    for (int i = 0; i + 1 < before.count(); ++i)
      surface->triangles.addAll({before[i], row[i], row[i + 1], before[i], row[i + 1], before[i + 1]});
  }
  surface->boxes = obstaclesNear(set, length / 2 + width);
  surface->build();
}

// Elsewhere -----------------------------------------------------------------------------------------------------------

namespace {

struct Stop {
  Vector3 place, heading;
};

// Marks a set that stands on a platform to the left. It may be placed again, there or elsewhere.
class MirroredSet : public Component {
 public:
  DESCRIBED(MirroredSet)
};
DESCRIPTION(MirroredSet, Component)

}  // namespace

void mirror(SceneObject& piece) {
  const Vector3 place = piece.localPosition(), turn = piece.angles();
  piece.setLocalPosition({-place.x, place.y, place.z});
  piece.setAngles({turn.x, -turn.y, -turn.z});
  if (!piece.find<Spline>()) return;
  for (const Ref<SceneObject>& point : piece.children()) mirror(*point);
  piece.find<Spline>()->refresh();
}

namespace {

void placeBeside(const TrackItem& platform, SceneObject& set, const Stop& stop) {
  set.setPosition(stop.place);
  set.setRotation(lookRotation(stop.heading));
  const bool isLeft = platform.object().find<PlatformController>()->platformPosition == PlatFormPosition::left;
  const Ref<MirroredSet> mark = set.find<MirroredSet>();
  if (isLeft == static_cast<bool>(mark)) return;
  for (const Ref<SceneObject>& piece : set.children()) mirror(*piece);
  if (isLeft)
    set.add<MirroredSet>();
  else
    mark->destroyNow();
}

// The stop point that is nearest to the player's engine, for trains that run its way. Neither the path nor the trip's
// records know it always: a path ends at the marker, past which a train may stand, and the next one names the platform
// to which it leads.
Ref<TrackItem> platformBesideEngine() {
  const TrainController& train = follower();
  const Direction ahead = train.isReverse ? opposite(train.direction) : train.direction;
  Ref<TrackItem> nearest;
  for (const Ref<PlatformController>& platform : network().platforms) {
    const Ref<TrackItem> stop = platform->item();
    if (stop->connected_track != train.current_track || platform->direction != ahead) continue;
    const auto away = [&](const Ref<TrackItem>& each) {
      return std::abs(each->track_position - train.current_position);
    };
    if (!nearest || away(stop) < away(nearest)) nearest = stop;
  }
  if (!nearest) throw Error("The player's train stands at no platform");
  return nearest;
}

}  // namespace

void placeAtPlatform(SceneObject& set) {
  const auto& points = train().engine->train_points;
  placeBeside(*platformBesideEngine(), set, {points[0]->position(), points[0]->position() - points[1]->position()});
}

void placeAtNextPlatform(SceneObject& set) {
  constexpr float clearView = 3;  // world units before a camera that nobody stands in
  const float stop = toStation();
  placeBeside(*pathFinder().getNextStationItem(), set, {pointAhead(stop), pointAhead(stop) - pointAhead(stop - 4)});
  for (const Ref<VirtualCamera>& camera : set.findAllBelow<VirtualCamera>(Among::all))
    crowds().makeRoom(camera->object().position(), clearView);
}

void placeAtLandmark(SceneObject& set, const std::string& model) {
  const List<Matrix> copies = PlacedPieces::copiesOf(model);
  if (copies.empty()) throw Error("The route has no " + model);
  const auto away = [](const Matrix& copy) { return distance(copy.origin, engine()->position()); };
  const Matrix& nearest = *std::ranges::min_element(copies, {}, away);
  set.setPosition({nearest.origin.x, landAt(nearest.origin), nearest.origin.z});
  set.setRotation(lookRotation(nearest.z));
}

Ref<SceneObject> emptyCoach(int number) {
  const SceneObject& coach = train().currentCoach->trainModel[number]->object();
  const Ref<ExteriorData> furniture = coach.find<ExteriorData>();
  if (furniture && furniture->DataExterior) furniture->DataExterior->destroy();
  return coach.child("model");
}

}  // namespace stage
