// A vehicle on the rails: an engine or a coach.
//
// Its marker is an entry in the track's item list, just after the last item that it has passed. That tells it which
// items lie ahead, and shows it to other trains. While it is on a switch's connecting track the marker is in no list.
#pragma once

#include "network/track/ConnectingTrack.h"

class CompartmentController;

class TrainUnit : public Component {
 public:
  Ref<Follower> mysplinewalkerdistance;  // carries it along the track
  Ref<Spline> current_track;
  float current_position = 0;
  float current_speed = 0;                   // negative when running backward
  Direction direction = Direction::forward;  // on the main track; unchanged while on a switch
  bool is_connecting_spline = false;
  Direction connecting_spline_direction = Direction::forward;
  Ref<ConnectingTrack> connectingTrack;           // set while it is on one
  std::array<Ref<TrackItem>, 2> connected_items;  // [1]: the marker of the coach behind, or null

  const Ref<TrackItem>& marker() const { return marker_; }
  Ref<CompartmentController> behind() const;

  void SetDirection(Direction _dir, bool isConnecting);
  void changeDirection(bool isDynamic);
  bool checkIfConnectingSpline() const;  // whether it or a coach behind it is on a switch
  // Teleports it to a position on a main track.
  void reseat(const Ref<Spline>& track, float position, Direction _dir);

  DESCRIBED(TrainUnit)

 protected:
  void onCreated() override;
  void onStart() override;

  void Drive(float speed);
  // Moves the marker beyond the items that the unit has passed, and takes a switch that is set for it. isReporting:
  // calls onPassed for each.
  void reactToTrackItems(bool isReporting);
  virtual void onPassed(const Ref<TrackItem>& item) = 0;

 private:
  bool hasPassed(const TrackItem& item) const;
  void seatMarker(const Ref<Spline>& track, float position);
  bool changeTrack(const Ref<TrackItem>& end);
  void changedTrack(float left);
  void placeOn(const Ref<Spline>& track, float position, Direction along);

  Ref<TrackItem> marker_;
};
