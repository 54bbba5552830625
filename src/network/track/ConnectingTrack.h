// A switch: a short track of its own from one main track to another, or back to the same. Its first and last control
// points are the ends, which lie on the main tracks. It is set for the train that reserved it first.
#pragma once

#include "network/track/TrackItem.h"

// One train's reservation.
struct TrackSubscription {
  bool switched = false;      // it runs over the connecting track, not past it
  Ref<TrackItem> train;       // its marker
  Ref<TrackItem> checkPoint;  // the end at which it meets the switch
};

class ConnectingTrack : public Component {
 public:
  Ref<Spline> spline;
  bool switchTracks = false;        // a train that can enter does so
  bool isSwappedDirection = false;  // "forward" on one main track is "backward" on the other
  // By end: the direction in which trains on the main track can enter there, and whether they always do.
  std::array<Direction, 2> directionCompatible{};
  std::array<bool, 2> force_change{};
  std::array<Ref<TrackItem>, 2> connectedTrackItems;
  List<TrackSubscription> subscription;

  // Where a train comes out that runs over the switch from one of its ends.
  struct Crossing {
    Ref<TrackItem> farEnd;
    Direction direction;
  };
  // No far end: it can't enter here in that direction, or the switch leads nowhere.
  Crossing crossFrom(const TrackItem& end, Direction direction) const;

  void Init();
  // `current` is the end at which the train's route meets the switch, `next` what follows on the route.
  void Subscribe(Ref<TrackItem> current, Ref<TrackItem> next, Ref<TrackItem> train);
  void SubscribeSwitch(Ref<TrackItem> train, bool isSwitch, Ref<TrackItem> callingItem);
  void putFirst(const Ref<TrackItem>& train);
  // A train on its way to the other end keeps its reservation.
  void removeSubscription(Ref<TrackItem> train, Ref<TrackItem> next);
  Ref<TrackItem> getSubscribedItem(int id) const;  // none beyond the last
  bool getSwitchState(Ref<TrackItem> train) const;
  // Must the train wait at this end for another that reserved the switch earlier?
  bool compareWithFirstElement(Ref<TrackItem> train, Ref<TrackItem> subscribed_checkpoint) const;

  DESCRIBED(ConnectingTrack)

 protected:
  void onStart() override;

 private:
  Sequence initialise();
  void setForFirst();
  TrackSubscription* reservationOf(const Ref<TrackItem>& train);
};
