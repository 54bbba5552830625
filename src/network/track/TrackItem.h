// A point on a track that matters to trains: a signal, a speed board, a stopping point, one end of a switch, or a
// train's own marker. Each item has a queue of the trains that reserved it; the first holds it.
//
// A Follower on the same object gives its position. A second component gives its behaviour: a SignalController,
// PlatformController, SpeedLimitController, TrainController or CompartmentController.
#pragma once

#include "network/RailVocabulary.h"
#include "platform/motion/Follower.h"

class CompartmentController;
class ConnectingTrack;
class SignalController;
class TrainController;

ENUM(TrackItemType,
     trackchange,  // one end of a switch's connecting track
     speedlimit,   // a board, or a buffer stop
     station,      // where trains stop at a platform
     Signal,
     Train,        // an engine
     Compartment,  // a coach
     block)        // path searches end here

class TrackItem : public Component {
 public:
  TrackItemType trackItemType = TrackItemType::trackchange;
  Ref<Spline> connected_track;
  float track_position = 0;                            // from the start of that track
  std::array<Ref<TrackItem>, 2> adjacent_track_items;  // by Direction: the neighbours on the same track
  bool isInitialized = false;                          // it has been inserted into its track's list
  std::string id;                                      // the same in every run of a route: see AssignTrackItemId
  List<Ref<TrackItem>> subscribed;                     // markers of the trains that reserved it, in queue order
  Ref<ConnectingTrack> _connectingTrack;               // of a switch's end
  Ref<SignalController> _signalController;
  Ref<CompartmentController> _compartmentController;
  Ref<TrainController> _trainController;

  bool isTrainOrCoach() const {
    return trackItemType == TrackItemType::Train || trackItemType == TrackItemType::Compartment;
  }
  // Whether this is a signal facing trains that run in that direction.
  bool isSignalFor(Direction direction) const;
  // Which end of its switch this is: 0 for the one on the first control point.
  int switchEnd() const;
  // Whether the two are the ends of one switch.
  bool isOtherEndOf(const TrackItem& end) const {
    return trackItemType == TrackItemType::trackchange && _connectingTrack && this != &end &&
           _connectingTrack == end._connectingTrack;
  }
  // The next item on the track, ignoring trains; null after the last.
  TrackItem* next(Direction direction) const;
  // The nearest train between this item and the next, ignoring the given train.
  Ref<TrainController> trainBeside(Direction direction, const Ref<TrainController>& except) const;

  // Reservations. For a switch's end they are kept by the ConnectingTrack, which needs `next` to set itself.
  void subscribe(Ref<TrackItem> train, Ref<TrackItem> next);
  void AddItem(Ref<TrackItem> train);
  int getSubscribedNumber() const;
  Ref<TrackItem> getSubscribedItem(int id) const;                      // null past the end of the queue
  void putFirst(const Ref<TrackItem>& train);                          // moves the train to the front of the queue
  void removeSubscription(Ref<TrackItem> train, Ref<TrackItem> next);  // on passing; logs an error if out of turn
  void cancelSubscription(const Ref<TrackItem>& train);                // from anywhere in the queue

  Ref<TrainController> getTrainController() const;  // of an engine or a coach
  // The game does not use these two.
  int getDirection() const;  // a Direction for engines and coaches, 2 for all else
  void SetSpline(Ref<Spline> spline) { connected_track = spline; }

  DESCRIBED(TrackItem)

 protected:
  void onStart() override;
  void onDestroyed() override;

 private:
  Sequence enterTrack();
};
