#include "network/followers/TrainUnit.h"

#include "network/followers/CompartmentController.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/Stage.h"

using namespace stage;

DESCRIPTION(TrainUnit, Component, direction)

// Done at creation, because a train's builder sets the units' direction before they start.
void TrainUnit::onCreated() { mysplinewalkerdistance = object().find<Follower>(); }

void TrainUnit::onStart() {
  marker_ = object().find<TrackItem>();
  current_track = mysplinewalkerdistance->spline;
  current_position = mysplinewalkerdistance->position;
  SetDirection(direction, false);
}

Ref<CompartmentController> TrainUnit::behind() const {
  return connected_items[1] ? connected_items[1]->object().find<CompartmentController>() : nullptr;
}

void TrainUnit::SetDirection(Direction _dir, bool isConnecting) {
  if (!isConnecting) direction = _dir;
  mysplinewalkerdistance->forward = _dir == Direction::forward;
}

void TrainUnit::changeDirection(bool isDynamic) {
  SetDirection(opposite(direction), false);
  if (isDynamic) current_speed = -current_speed;
  if (!is_connecting_spline) return;
  connecting_spline_direction = opposite(connecting_spline_direction);
  SetDirection(connecting_spline_direction, true);
}

bool TrainUnit::checkIfConnectingSpline() const {
  Ref<CompartmentController> coach = behind();
  return is_connecting_spline || (coach && coach->checkIfConnectingSpline());
}

void TrainUnit::reseat(const Ref<Spline>& track, float position, Direction _dir) {
  if (direction != _dir) current_speed = -current_speed;
  direction = _dir;
  placeOn(track, position, _dir);
  seatMarker(track, position);
  is_connecting_spline = false;
  connectingTrack = nullptr;
}

// Running on ---------------------------------------------------------------------------------------------------------

void TrainUnit::Drive(float speed) {
  if (!current_track) current_track = mysplinewalkerdistance->spline;
  if (!current_track || !marker_) return;  // it is still being built
  mysplinewalkerdistance->speed = std::abs(speed);
  current_speed = direction == Direction::forward ? std::abs(speed) : -std::abs(speed);
  current_position = mysplinewalkerdistance->position;
  if (!is_connecting_spline) return reactToTrackItems(true);
  // A follower stops at its spline's end, which would shrink the gap to the next coach. So the unit moves over in the
  // frame that would take it there, and no earlier: further back the tracks are apart, and the change would jolt.
  float clamped_ofset = std::abs(speed) * frameTime();
  float left =
      connecting_spline_direction == Direction::forward ? current_track->length() - current_position : current_position;
  if (left <= clamped_ofset) changedTrack(left);
}

bool TrainUnit::hasPassed(const TrackItem& item) const {
  return direction == Direction::forward ? current_position > item.track_position
                                         : current_position < item.track_position;
}

void TrainUnit::reactToTrackItems(bool isReporting) {
  TrackItem* next = marker_->next(direction);
  if (!next || !hasPassed(*next)) return;
  List<Ref<TrackItem>> passed;
  for (; next && hasPassed(*next); next = next->next(direction)) passed.add(next);
  seatMarker(current_track, current_position);
  for (const Ref<TrackItem>& item : passed) {
    bool leaves = item->trackItemType == TrackItemType::trackchange && changeTrack(item);
    if (isReporting) onPassed(item);
    if (leaves) return;
  }
}

void TrainUnit::seatMarker(const Ref<Spline>& track, float position) {
  if (!is_connecting_spline) network().removeTrackItem(marker_, nullptr);
  marker_->connected_track = track;
  marker_->track_position = position;
  network().AddTrackItem(marker_);
}

// Switches -----------------------------------------------------------------------------------------------------------

// Moves onto the connecting track if the switch is set that way, and returns whether it did.
bool TrainUnit::changeTrack(const Ref<TrackItem>& end) {
  const Ref<ConnectingTrack>& connection = end->_connectingTrack;
  if (!connection || !connection->crossFrom(*end, direction).farEnd) return false;
  int from = end->switchEnd();
  if (!connection->switchTracks && !connection->force_change[static_cast<std::size_t>(from)]) return false;
  network().removeTrackItem(marker_, nullptr);
  marker_->adjacent_track_items = {};
  is_connecting_spline = true;
  connectingTrack = connection;
  connecting_spline_direction = from == 0 ? Direction::forward : Direction::backward;
  float beyond = std::max(std::abs(current_position - end->track_position), 0.01f);
  placeOn(connection->spline, from == 0 ? beyond : connection->spline->length() - beyond, connecting_spline_direction);
  return true;
}

// Moves back to a main track, `left` units before the connecting track's end.
void TrainUnit::changedTrack(float left) {
  int to = connecting_spline_direction == Direction::forward ? 1 : 0;
  Ref<TrackItem> end = connectingTrack->connectedTrackItems[static_cast<std::size_t>(to)];
  // A train leaves an end in the opposite of that end's entry direction.
  direction = opposite(connectingTrack->directionCompatible[static_cast<std::size_t>(to)]);
  bool forward = direction == Direction::forward;
  placeOn(end->connected_track, end->track_position + (forward ? -left : left), direction);
  // The switch's end now counts as passed, so the marker is inserted beyond it.
  seatMarker(current_track, forward ? end->track_position : std::nextafter(end->track_position, -INFINITY));
  is_connecting_spline = false;
  connectingTrack = nullptr;
  onPassed(end);
}

void TrainUnit::placeOn(const Ref<Spline>& track, float position, Direction along) {
  current_track = mysplinewalkerdistance->spline = track;
  current_position = mysplinewalkerdistance->position = position;
  SetDirection(along, true);
  mysplinewalkerdistance->refresh();
}
