#include "events/Staging.h"

#include "core/loading/DynamicLoad.h"
#include "events/conversations/CommunicationManager.h"
#include "events/help/HelpController.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/SpeedLimitManager.h"
#include "network/track/PlatformController.h"
#include "network/track/TrackManager.h"
#include "network/track/TrackType.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/motion/Spline.h"
#include "platform/motion/VirtualCamera.h"
#include "presentation/cameras/CameraController.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "trains/building/TrainData.h"
#include "trains/doors/DoorData.h"
#include "trains/driver/PlayerTrainManager.h"
#include "trains/parts/CompartmentData.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/hud/ObjectivesCanvasController.h"

namespace stage {

// The train -----------------------------------------------------------------------------------------------------------

float distanceTo(const Ref<SceneObject>& place) { return distance(place->position(), Game::player->position()); }
void emergencyBrake() { levers().EmergencyBrakeBtnFunc(false, true); }
void setSpeedLimitFactor(float factor) { limits().SetSpeedLimitFactor(factor); }

namespace {

constexpr float doorOpen = 82, doorRate = 130;  // degrees, and degrees per second

// The leaves hang at the model's nodes, without a rotation of their own while they are closed.
Sequence swingCabDoor(Ref<SceneObject> person, bool isOpening) {
  const auto& leaves = train().engine->trainModel[0]->doorData->engineDoor;
  if (leaves.empty()) co_return;
  const Ref<SceneObject> leaf = *std::ranges::min_element(
      leaves, {}, [&](const Ref<SceneObject>& each) { return distance(each->position(), person->position()); });
  const Box& shape = leaf->find<MeshRenderer>()->mesh->bounds;
  const bool isHingedInFront = shape.centre().z < 0, isRight = leaf->localPosition().x > 0;
  const float target = isOpening ? (isHingedInFront == isRight ? doorOpen : -doorOpen) : 0;
  for (float angle = leaf->angles().y; angle != target; co_await nextFrame) {
    angle = moveTowards(angle, target, doorRate * frameTime());
    leaf->setAngles({0, angle, 0});
  }
}

}  // namespace

Sequence openCabDoor(Ref<SceneObject> person) { return swingCabDoor(person, true); }
Sequence closeCabDoor(Ref<SceneObject> person) { return swingCabDoor(person, false); }

float shownSpeed() { return speed() * driver().speed_unitRange; }

// Conversations -------------------------------------------------------------------------------------------------------

void say(Ref<Phrase> phrase) { radio().SendPhrase(phrase); }
bool isQuiet() { return !radio().isTalking(); }

void closeWalkieTalkie() {
  if (Game::inputController && hub().communicationManager) radio().closeWalkieTalkie();
}

// What the player is told ---------------------------------------------------------------------------------------------

ObjectivesCanvasController& objectives() { return *hub().objectivesCanvasController; }

void warnOfSpeed(float seconds, float limit, const std::string& text) {
  hub().helpController->helpConversationDisplay->ShowWarningMessage(seconds, limit, "", text);
}

Sequence countDown(float total) {
  ObjectiveTimerContainer& clock = *objectives().objectiveTimerContainer;
  auto minutesAndSeconds = [](float left) {
    const int whole = truncated(left);
    return formatText("{0}:{1}", {padded(whole / 60, 2), padded(whole % 60, 2)});
  };
  clock.TimerUpdate(minutesAndSeconds(total));
  for (float left = total; left >= 0; --left) {
    clock.TimerUpdateAuto(minutesAndSeconds(left));
    co_await seconds(1);
  }
  hideCountDown();
}

void hideCountDown() { objectives().objectiveTimerContainer->TimerFinished(); }

bool isWarning() { return hub().helpController->helpConversationDisplay->_helpRoutine != nullptr; }
void showReport(bool isWon) { hub().smileyMenuController->reportMenu->ShowMenu(isWon); }
void recordStep(const std::string& step) { GameplayAnalyticsService::SeasonAnalytics(step); }

// The screen ----------------------------------------------------------------------------------------------------------

bool isCurtainUp() { return !DynamicLoad::instance->container->isActiveInScene(); }
void showHud(bool shown) { hub().HUDisEnabled(shown); }
int currentView() { return static_cast<int>(cameras().currentAngleTemp); }
void showView(int view) { cameras().ChangeAngleManualRefresh(static_cast<CameraPermitType>(view)); }
void showOrbitView() { showView(static_cast<int>(CameraPermitType::Orbit)); }

// Cameras -------------------------------------------------------------------------------------------------------------

Sequence roll(Ref<VirtualCamera> camera, float seconds) {
  for (float share = 0; share < 1; co_await nextFrame) {
    share = std::min(share + frameTime() / seconds, 1.0f);
    camera->trackPosition = share;
  }
}

Sequence glide(Ref<VirtualCamera> camera, Ref<SceneObject> to, float seconds) {
  SceneObject& eye = camera->object();
  const Vector3 from = eye.localPosition();
  const Quaternion heading = eye.localRotation();
  for (float share = 0; share < 1; co_await nextFrame) {
    share = std::min(share + frameTime() / seconds, 1.0f);
    const float eased = share * share * (3 - 2 * share);
    eye.setLocalPosition(blend(from, eye.parent()->toLocal(to->position()), eased));
    eye.setLocalRotation(blend(heading, eye.parent()->rotation().inverse() * to->rotation(), eased));
  }
}

// Sets ----------------------------------------------------------------------------------------------------------------

namespace {

constexpr float setWidth = 4;           // from the track's middle to the middle of a set
constexpr float formationDrop = 0.46f;  // from the rails down to the ground beside the ballast

// The point of the player's path that many metres ahead, within its ends. Switches count as straight.
Vector3 pointAhead(float metres) {
  const TrainController& train = follower();
  const std::optional<PathType>& path = train.pathFinder->selected_path;
  Ref<Spline> track = train.current_track;
  float from = train.current_position;
  metres = std::max(metres, 0.0f);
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

bool hasTrackNear(Vector3 point) {
  return std::ranges::any_of(network().tracks, [&](const Ref<TrackType>& line) {
    return distance(line->track->positionAt(line->track->nearestTo(point)), point) < setWidth - 1;
  });
}

// -1: left, 1: right.
float freeSide(const Frame& frame) { return hasTrackNear(frame.at(-setWidth, 0)) ? 1 : -1; }

// A mirrored child keeps its own children, except for the control points of a camera's rail.
void mirror(SceneObject& piece) {
  const Vector3 place = piece.localPosition(), turn = piece.angles();
  piece.setLocalPosition({-place.x, place.y, place.z});
  piece.setAngles({turn.x, -turn.y, -turn.z});
  if (!piece.find<Spline>()) return;
  for (const Ref<SceneObject>& point : piece.children()) mirror(*point);
  piece.find<Spline>()->refresh();
}

struct Stop {
  Vector3 place, heading;
};

void placeBeside(const TrackItem& platform, SceneObject& set, const Stop& stop) {
  set.setPosition(stop.place);
  set.setRotation(lookRotation(stop.heading));
  if (platform.object().find<PlatformController>()->platformPosition == PlatFormPosition::left)
    for (const Ref<SceneObject>& piece : set.children()) mirror(*piece);
}

}  // namespace

void placeAlongPath(SceneObject& set, float metresAhead) {
  const Frame middle = frameAhead(metresAhead);
  const bool isMirrored = freeSide(middle) > 0;
  set.setPosition(middle.origin);
  set.setRotation(middle.rotation);
  for (const Ref<SceneObject>& piece : set.children()) {
    const Vector3 authored = piece->localPosition();
    const Frame frame = frameAhead(metresAhead + authored.z);
    // What faces across the line still faces it from the other side; boards keep facing the driver.
    const float turn = isMirrored && piece->angles().y != 0 ? 180 : 0;
    const Quaternion rotation = frame.rotation * rotationOf({0, turn, 0}) * piece->localRotation();
    piece->setPosition(frame.at(isMirrored ? -authored.x : authored.x, authored.y));
    piece->setRotation(rotation);
  }
}

void placeAtPlatform(SceneObject& set) {
  const auto& points = train().engine->train_points;
  placeBeside(*Game::currentStation, set, {points[0]->position(), points[0]->position() - points[1]->position()});
}

void placeAtNextPlatform(SceneObject& set) {
  const float stop = toStation();
  placeBeside(*pathFinder().getNextStationItem(), set, {pointAhead(stop), pointAhead(stop) - pointAhead(stop - 4)});
}

float levelGroundAhead(float from, float to) {
  constexpr float step = 20;
  const List<Ref<Terrain>> land = Terrain::all();
  float best = from, leastError = INFINITY;
  for (float metres = from; metres <= to && !land.empty(); metres += step) {
    const Frame frame = frameAhead(metres);
    const Vector3 place = frame.at(freeSide(frame) * setWidth, -formationDrop);
    const float error = hasTrackNear(place) ? INFINITY : std::abs(land[0]->heightAt(place.x, place.z) - place.y);
    if (error < leastError) std::tie(best, leastError) = std::pair(metres, error);
  }
  return best;
}

}  // namespace stage
