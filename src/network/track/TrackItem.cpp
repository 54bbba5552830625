/*
 * Registers an item with its track once it has a spline and a manager, finds its neighbours, and
 * keeps the queue of trains that reserved it. The queue methods work on the item's own list,
 * except at a switch's end, where they pass the call to the ConnectingTrack. Neighbour searches
 * treat engines and coaches apart from fixed items, since both kinds share the same links.
 */
#include "network/track/TrackItem.h"

#include "network/followers/CompartmentController.h"
#include "network/followers/TrainController.h"
#include "network/signals/SignalController.h"
#include "network/track/ConnectingTrack.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/Stage.h"

using namespace stage;

DESCRIPTION(TrackItem, Component, trackItemType)

bool TrackItem::isSignalFor(Direction direction) const {
  return trackItemType == TrackItemType::Signal && _signalController && _signalController->direction == direction;
}

// Decided by the object's name alone: whatever is not called CP0000 counts as end 1.
int TrackItem::switchEnd() const { return object().name() == "CP0000" ? 0 : 1; }

TrackItem* TrackItem::next(Direction direction) const {
  const TrackItem* item = this;
  // Steps before it tests, so the item itself is not returned. With signal, engine, coach, board
  // in a row, the signal's next is the board.
  do item = item->adjacent_track_items[static_cast<std::size_t>(direction)].get();
  while (item && item->isTrainOrCoach());
  return const_cast<TrackItem*>(item);
}

Ref<TrainController> TrackItem::trainBeside(Direction direction, const Ref<TrainController>& except) const {
  auto side = static_cast<std::size_t>(direction);
  // Walks on past the units of `except`, but stops at the first fixed item, so a train behind that
  // item is not reported.
  for (const TrackItem* unit = this; (unit = unit->adjacent_track_items[side].get()) && unit->isTrainOrCoach();)
    if (Ref<TrainController> train = unit->getTrainController(); train && train != except) return train;
  return nullptr;
}

void TrackItem::onStart() { start(enterTrack()); }

// A train's marker is destroyed with the train, and must leave its track.
void TrackItem::onDestroyed() {
  // The null argument keeps the removal silent if the item is in no list, for instance because it
  // is destroyed before it entered one.
  if (TrackChangeTechController::trackManager) network().removeTrackItem(this, nullptr);
}

// The follower may get its spline later (see PlaceTrackItem).
Sequence TrackItem::enterTrack() {
  Ref<Follower> follower;
  co_await until([&] { return (follower = object().find<Follower>()) && follower->spline; });
  // A reference, so that the wait below sees a manager published later; a copy taken now could
  // stay null.
  Ref<TrackManager>& manager = TrackChangeTechController::trackManager;
  co_await until([&] { return static_cast<bool>(manager); });
  connected_track = follower->spline;
  track_position = follower->position;
  if (Ref<SceneObject> parent = object().parent()) _connectingTrack = parent->find<ConnectingTrack>();
  _signalController = object().find<SignalController>();
  _compartmentController = object().find<CompartmentController>();
  _trainController = object().find<TrainController>();
  // Comes after the fields above, because the manager picks the list by connected_track and that
  // list is sorted by track_position.
  manager->AddTrackItem(this);
  isInitialized = true;
}

void TrackItem::subscribe(Ref<TrackItem> train, Ref<TrackItem> next) {
  if (trackItemType != TrackItemType::trackchange)
    AddItem(train);
  else if (_connectingTrack)
    _connectingTrack->Subscribe(this, next, train);
}

void TrackItem::AddItem(Ref<TrackItem> train) {
  // A train that reserves again keeps its place in the queue.
  if (!subscribed.contains(train)) subscribed.add(train);
}

int TrackItem::getSubscribedNumber() const {
  if (trackItemType != TrackItemType::trackchange) return subscribed.count();
  return _connectingTrack ? _connectingTrack->subscription.count() : 0;
}

Ref<TrackItem> TrackItem::getSubscribedItem(int id) const {
  if (trackItemType == TrackItemType::trackchange)
    return _connectingTrack ? _connectingTrack->getSubscribedItem(id) : nullptr;
  return id < subscribed.count() ? subscribed[id] : nullptr;
}

void TrackItem::putFirst(const Ref<TrackItem>& train) {
  if (trackItemType == TrackItemType::trackchange) {
    if (_connectingTrack) _connectingTrack->putFirst(train);
  } else if (subscribed.remove(train)) {
    // With A, B, C queued, putting C first gives C, A, B.
    subscribed.insertAt(0, train);
  }
}

void TrackItem::removeSubscription(Ref<TrackItem> train, Ref<TrackItem> next) {
  if (!train) return;
  if (trackItemType == TrackItemType::trackchange) {
    if (_connectingTrack) _connectingTrack->removeSubscription(train, next);
    return;
  }
  // Being out of turn is only logged; the train is removed all the same.
  if (subscribed.indexOf(train) > 0)
    logError("Not the fisrt to train:" + train->object().name() + "   item:" + object().name() + "      " +
             text(subscribed.count()) + "        First      " +
             (subscribed[0] ? subscribed[0]->object().name() : "none"));
  cancelSubscription(train);
}

void TrackItem::cancelSubscription(const Ref<TrackItem>& train) {
  // This does not recurse endlessly: for a switch's end, removeSubscription returns before it
  // would call this method.
  if (trackItemType == TrackItemType::trackchange) return removeSubscription(train, nullptr);
  subscribed.remove(train);
  // Called even if the train was not in the queue, as happens when TrackManager::release goes
  // through the items of all tracks.
  if (_signalController) _signalController->crossedSignal(train);
}

Ref<TrainController> TrackItem::getTrainController() const {
  if (trackItemType == TrackItemType::Train) return _trainController;
  if (trackItemType == TrackItemType::Compartment && _compartmentController)
    return _compartmentController->trainController;
  return nullptr;
}

int TrackItem::getDirection() const {
  if (trackItemType == TrackItemType::Train && _trainController) return static_cast<int>(_trainController->direction);
  if (trackItemType == TrackItemType::Compartment && _compartmentController)
    return static_cast<int>(_compartmentController->direction);
  return 2;
}
