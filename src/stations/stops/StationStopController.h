// What happens when the player's train stops at a station: the stop is scored, then the next leg is prepared, the
// scene is reloaded for another route, or the trip ends. Sits beside the driver, on the head point of the train.
#pragma once

#include "network/RailVocabulary.h"

class TrackItem;

ENUM(TrainStoppage, NoStopped, FirstStation, MidStation, LastStation)
ENUM(GameEndStatus, Immediate, Wait)

class StationStopController : public Component {
 public:
  // Of the middle stop made last. `change` tells a reloaded scene that it continues a trip.
  static inline StopState _currentCityStops = StopState::none;
  static inline int stationStoppedCount = 0;  // middle and last stops made on this trip

  TrainStoppage state = TrainStoppage::NoStopped;          // of the stop being made, or made last
  GameEndStatus gameEndStatus = GameEndStatus::Immediate;  // Wait holds back the end of the trip
  Event<bool> StationStopEvent;                            // once per stop, always true
  Event<> playerStartDelegate;                             // every frame in which the train moves
  Event<> playerSpeedDelegate;                             // every frame
  float stoppingDistance = 0;                              // metres short of the stop point; negative past it
  float timeDifference = 0, currentTime = 0;               // hours: the scheduled and the actual arrival
  Ref<TrackItem> tempstation;                              // the platform item from which the next leg starts
  SequenceHandle timerChangingStation;                     // the wait at a change of route

  // The stop ----------------------------------------------------------------------------------------------------------
  Sequence StationChangeActivities(bool StartingStation);
  // Decides whether the player still has to work the doors at this stop.
  void DoorController();
  Sequence StationReachedMessages(int stationIndex);
  bool isCalledEndScreen() const;  // false when the level's mission ends the trip itself
  Sequence GameEnd();

  // The next leg ------------------------------------------------------------------------------------------------------
  void ChangingStation();
  Sequence ChangeStation();
  // At a change of route: waits until the doors' task is done, or the player goes on without it.
  Sequence SceneReloadBasedOnTimer();
  void StopReloadBasedOnTimer();
  Sequence StationRefresh();
  void PathFinding();  // unless the level's mission starts the search itself
  void FindPathMechanism();
  void SceneReloadDetails();

  // Departure ---------------------------------------------------------------------------------------------------------
  void PathFoundEvent();
  Sequence MarkerPlacement();
  void IndicationRemoved();
  void TrainMoved();

  // Coupling and decoupling -------------------------------------------------------------------------------------------
  // Offers the stop's coupling task, if it has one, and waits until it is done. A decoupling waits for the doors first.
  Sequence CoupleDecouple();
  Sequence Couple_DeCoupleFun(bool isCouple);  // the view and the button
  void Couple_DeCouple(bool iscouple);         // the button alone
  void RemovedUnwantedCoach();                 // destroys the coaches that were left behind last
  void AfterCouplingChangeStation();           // ChangeStation without its waits; the game does not use it

  DESCRIBED(StationStopController)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  void registerArrival();
  Sequence firstStop();
  Sequence middleStop();
  void lastStop();
  Sequence leavePlatform();
};
