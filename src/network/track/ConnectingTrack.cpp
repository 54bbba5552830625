/*
 * Keeps a queue of reservations for one switch and sets switchTracks for the train at its head.
 * Subscribe works out whether the train takes the connecting track, and SubscribeSwitch queues it.
 * putFirst and removeSubscription change the queue, and after such a change setForFirst matches
 * the switch to the head. A train at an end asks compareWithFirstElement whether an earlier one is
 * in its way.
 */
#include "network/track/ConnectingTrack.h"

#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"

DESCRIPTION(ConnectingTrack, Component, switchTracks, directionCompatible, force_change)

namespace {

// Trains are compared by their markers' names.
bool sameTrain(const Ref<TrackItem>& a, const Ref<TrackItem>& b) {
  return a && b && a->object().name() == b->object().name();
}

bool isLogged(const Ref<TrackItem>& train) {
  Ref<TrainController> controller = train->getTrainController();
  return controller && controller->isLog;
}

void logFor(const Ref<TrackItem>& train, const std::string& line) {
  if (isLogged(train)) logNote(line);
}

std::string nameOf(const Ref<TrackItem>& item) { return item ? item->object().name() : "none"; }

}  // namespace

void ConnectingTrack::onStart() { start(initialise()); }

Sequence ConnectingTrack::initialise() {
  co_await nextFrame;
  Init();
}

void ConnectingTrack::Init() {
  spline = object().find<Spline>();
  int points = spline ? spline->pointCount() : 0;
  if (points > 1)
    connectedTrackItems = {spline->controlPoint(0)->find<TrackItem>(),
                           spline->controlPoint(points - 1)->find<TrackItem>()};
  // If both ends are entered running forward, a train that enters end 0 forward leaves at end 1
  // against that end's entry direction, so it continues backward.
  isSwappedDirection = directionCompatible[0] == directionCompatible[1];
  subscription.clear();
}

ConnectingTrack::Crossing ConnectingTrack::crossFrom(const TrackItem& end, Direction direction) const {
  int from = end.switchEnd();
  // The ends are numbered 0 and 1, so this picks the other one.
  const Ref<TrackItem>& farEnd = connectedTrackItems[1 - from];
  if (direction != directionCompatible[from] || !farEnd || !farEnd->connected_track) return {nullptr, direction};
  return {farEnd, isSwappedDirection ? opposite(direction) : direction};
}

void ConnectingTrack::Subscribe(Ref<TrackItem> current, Ref<TrackItem> next, Ref<TrackItem> train) {
  if (!next) {
    logNote("no next item to track changer, please check code");
    return;
  }
  bool nextIsSwitch = next->trackItemType == TrackItemType::trackchange;
  // Two ends with the same parent name count as one switch, so the path goes over the connecting
  // track; an end with another parent name means that the train stays on the main track.
  bool over = nextIsSwitch && next->object().parent()->name() == current->object().parent()->name();
  if (nextIsSwitch)
    logFor(train, (over ? "Subscribe Track Change true:" : "Subscribe Track Change false:") + nameOf(train) +
                      " item :" + nameOf(current) + " connnector:" + object().name());
  SubscribeSwitch(train, over, current);
}

void ConnectingTrack::SubscribeSwitch(Ref<TrackItem> train, bool isSwitch, Ref<TrackItem> callingItem) {
  std::string names = nameOf(train) + "  " + object().name() + "  calling item" + nameOf(callingItem);
  // The first reservation stands: a second call changes neither its place nor its switched value.
  if (reservationOf(train)) {
    logFor(train, "Already Exists:" + names);
    return;
  }
  subscription.add({isSwitch, train, callingItem});
  logFor(train, (isSwitch ? "Subscribed:True Train:" : "Subscribed:False Train:") + names);
  setForFirst();
  logFor(train, object().name() + (switchTracks ? "switched to :True" : "switched to :False") +
                    "  train:" + nameOf(subscription[0].train));
}

void ConnectingTrack::putFirst(const Ref<TrackItem>& train) {
  TrackSubscription* reserved = reservationOf(train);
  if (!reserved) return;
  // Moves the train to the head and keeps the order of the others: for train C, the queue A, B, C
  // becomes C, A, B.
  std::rotate(subscription.data(), reserved, reserved + 1);
  setForFirst();
}

void ConnectingTrack::removeSubscription(Ref<TrackItem> train, Ref<TrackItem> next) {
  // If the next item is an end of this same switch, the train has yet to cross. Releasing its
  // reservation now could set the switch for the train behind it.
  bool crosses = next && next->trackItemType == TrackItemType::trackchange && next->object().parent() == &object();
  logFor(train, (crosses ? "remove subs called, isremove False" : "remove subs called, isremove True") +
                    (" changer:" + object().name()));
  for (int i = 0; isLogged(train) && i < subscription.count(); ++i)
    logNote("subs" + text(i) + ":" + nameOf(subscription[i].train) + "  train:" + nameOf(train));
  TrackSubscription* reserved = crosses ? nullptr : reservationOf(train);
  if (!reserved) return;
  subscription.removeAt(reserved - subscription.data());
  logFor(train, "REMOVED SUBS");
  setForFirst();
}

// Sets the switch for the first train in its queue; with an empty queue it stays as it is.
void ConnectingTrack::setForFirst() {
  if (!subscription.empty()) switchTracks = subscription[0].switched;
}

TrackSubscription* ConnectingTrack::reservationOf(const Ref<TrackItem>& train) {
  for (TrackSubscription& reserved : subscription)
    if (sameTrain(reserved.train, train)) return &reserved;
  return nullptr;
}

Ref<TrackItem> ConnectingTrack::getSubscribedItem(int id) const {
  return id < subscription.count() ? subscription[id].train : nullptr;
}

bool ConnectingTrack::getSwitchState(Ref<TrackItem> train) const {
  for (const TrackSubscription& reserved : subscription)
    if (reserved.train == train) return reserved.switched;
  // Also the answer for a train without a reservation.
  return false;
}

bool ConnectingTrack::compareWithFirstElement(Ref<TrackItem> train, Ref<TrackItem> subscribed_checkpoint) const {
  if (subscription.empty()) return true;
  if (sameTrain(subscription[0].train, train)) return false;
  if (subscription.count() == 1) return true;
  // Reservations ahead of the train are checked in order, and reaching its own ends the search.
  // With A staying on the main track and B behind it, B waits if A's path finder reports the
  // checkpoint.
  for (const TrackSubscription& earlier : subscription) {
    if (sameTrain(earlier.train, train)) return false;
    // Until that train has left the connecting track, both ends are set for it.
    if (earlier.switched) return true;
    Ref<TrainController> controller = earlier.train ? earlier.train->getTrainController() : nullptr;
    if (controller && controller->pathFinder && controller->pathFinder->checkForTrackChangeItem(subscribed_checkpoint))
      return true;
  }
  return false;
}
