// A point on a track that matters to trains: a signal, a board, the place to stop at a platform, one end of a switch,
// and the trains themselves. Items keep a queue of the trains that reserved them; the first one holds the item.
//
// The item's object rides a follower; where that stands is where the item lies. Beside the item stands what it is made
// of: a SignalController, a PlatformController, a SpeedLimitController, a TrainController or a CompartmentController.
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
     block)        // searches for a way end here

class TrackItem : public Component {
 public:
  TrackItemType trackItemType = TrackItemType::trackchange;
  Ref<Spline> connected_track;
  float track_position = 0;                            // from the start of that track
  std::array<Ref<TrackItem>, 2> adjacent_track_items;  // by Direction: the neighbours on the same track
  bool isInitialized = false;                          // it stands in its track's list
  std::string id;                                      // the same in every run of a route: see AssignTrackItemId
  List<Ref<TrackItem>> subscribed;                     // the markers of the trains that reserved it, first come first
  Ref<ConnectingTrack> _connectingTrack;               // of a switch's end
  Ref<SignalController> _signalController;
  Ref<CompartmentController> _compartmentController;
  Ref<TrainController> _trainController;

  bool isTrainOrCoach() const {
    return trackItemType == TrackItemType::Train || trackItemType == TrackItemType::Compartment;
  }
  // A signal that trains running in that direction must mind.
  bool isSignalFor(Direction direction) const;
  // Which end of its switch this is: 0 for the one on the first control point.
  int switchEnd() const;
  // Between both there is only their switch's connecting track.
  bool isOtherEndOf(const TrackItem& end) const {
    return trackItemType == TrackItemType::trackchange && _connectingTrack && this != &end &&
           _connectingTrack == end._connectingTrack;
  }
  // The next item on the track, other than trains; none behind the last one.
  TrackItem* next(Direction direction) const;
  // The nearest train between this and that next item, other than the one that asks.
  Ref<TrainController> trainBeside(Direction direction, const Ref<TrainController>& except) const;

  // Reservations. Those of a switch's end stand at the switch, which also wants to know where the train goes next.
  void subscribe(Ref<TrackItem> train, Ref<TrackItem> next);
  void AddItem(Ref<TrackItem> train);
  int getSubscribedNumber() const;
  Ref<TrackItem> getSubscribedItem(int id) const;  // none beyond the last
  void putFirst(const Ref<TrackItem>& train);      // before all others that reserved it
  void removeSubscription(Ref<TrackItem> train, Ref<TrackItem> next);

  Ref<TrainController> getTrainController() const;  // of an engine or a coach
  int getDirection() const;                         // a Direction for engines and coaches, 2 for all else
  void SetSpline(Ref<Spline> spline) { connected_track = spline; }

  DESCRIBED(TrackItem)

 protected:
  void onStart() override;
  void onDestroyed() override;

 private:
  Sequence enterTrack();
};
