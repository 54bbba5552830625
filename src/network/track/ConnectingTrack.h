// A switch: a short connecting track from one main track to another, or back to the same. Its first and last control
// points are its ends, which lie on the main tracks. It is set for the train that reserved it first.
#pragma once

#include "network/track/TrackItem.h"

// One train's reservation.
struct TrackSubscription {
  bool switched = false;      // the train takes the connecting track
  Ref<TrackItem> train;       // its marker
  Ref<TrackItem> checkPoint;  // the end that the train reaches first
};

class ConnectingTrack : public Component {
 public:
  Ref<Spline> spline;
  bool switchTracks = false;        // the switch is set to the connecting track
  bool isSwappedDirection = false;  // "forward" on one main track is "backward" on the other
  // Per end: the direction in which trains can enter there, and whether they are forced to.
  std::array<Direction, 2> directionCompatible{};
  std::array<bool, 2> force_change{};
  std::array<Ref<TrackItem>, 2> connectedTrackItems;
  List<TrackSubscription> subscription;

  // Where a train comes out after crossing the switch.
  struct Crossing {
    Ref<TrackItem> farEnd;
    Direction direction;
  };
  // The far end is null if a train can't enter here in that direction, or the switch leads nowhere.
  Crossing crossFrom(const TrackItem& end, Direction direction) const;

  void Init();
  // `current` is the end that the train's path reaches, `next` the item after it on the path.
  void Subscribe(Ref<TrackItem> current, Ref<TrackItem> next, Ref<TrackItem> train);
  void SubscribeSwitch(Ref<TrackItem> train, bool isSwitch, Ref<TrackItem> callingItem);
  void putFirst(const Ref<TrackItem>& train);
  // A train that is crossing to the other end keeps its reservation.
  void removeSubscription(Ref<TrackItem> train, Ref<TrackItem> next);
  Ref<TrackItem> getSubscribedItem(int id) const;  // null past the end of the queue
  bool getSwitchState(Ref<TrackItem> train) const;
  // Whether the train must wait at this end for one that reserved the switch earlier.
  bool compareWithFirstElement(Ref<TrackItem> train, Ref<TrackItem> subscribed_checkpoint) const;

  DESCRIBED(ConnectingTrack)

 protected:
  void onStart() override;

 private:
  Sequence initialise();
  void setForFirst();
  TrackSubscription* reservationOf(const Ref<TrackItem>& train);
};
