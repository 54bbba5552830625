// What runs on the rails: a train's engine, or one of its coaches.
//
// Its marker stands in the list of the track's items, right behind the last one that the unit has passed. So the items
// on one side of the marker lie ahead, and other trains see it there. On a switch's connecting track it has no place.
#pragma once

#include "network/track/ConnectingTrack.h"

class CompartmentController;

class TrainUnit : public Component {
 public:
  Ref<Follower> mysplinewalkerdistance;  // carries it along the track
  Ref<Spline> current_track;
  float current_position = 0;
  float current_speed = 0;                   // below 0 when it runs backward
  Direction direction = Direction::forward;  // on the main tracks; over a switch as before it
  bool is_connecting_spline = false;
  Direction connecting_spline_direction = Direction::forward;
  Ref<ConnectingTrack> connectingTrack;           // while it is on one
  std::array<Ref<TrackItem>, 2> connected_items;  // [1]: the marker of the coach behind; none for the last one

  const Ref<TrackItem>& marker() const { return marker_; }
  Ref<CompartmentController> behind() const;

  void SetDirection(Direction _dir, bool isConnecting);
  void changeDirection(bool isDynamic);
  bool checkIfConnectingSpline() const;  // it or any coach behind it
  // Puts it somewhere else, on a main track.
  void reseat(const Ref<Spline>& track, float position, Direction _dir);

  DESCRIBED(TrainUnit)

 protected:
  void onCreated() override;
  void onStart() override;

  void Drive(float speed);
  virtual void onPassed(const Ref<TrackItem>& item) = 0;

 private:
  void reactToTrackItems();
  bool hasPassed(const TrackItem& item) const;
  void seatMarker(const Ref<Spline>& track, float position);
  bool changeTrack(const Ref<TrackItem>& end);
  void changedTrack(float left);
  void placeOn(const Ref<Spline>& track, float position, Direction along);

  Ref<TrackItem> marker_;
};
