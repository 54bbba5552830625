// The driver of a train that is not the player's. It sits on the train's head point, cruises at line speed, stops at
// Red signals and at its platform, and then picks another destination.
//
// AITrainManager.cpp drives; .Journey.cpp starts the train, re-routes it after each stop and switches its sound.
#pragma once

#include "network/followers/TrainDriver.h"
#include "trains/building/TrainData.h"

class AITrainAssistant;
class TrainSoundManager;

ENUM(AIState, None, signalStop, ready_to_depart, approachingStation, approchingTrackchanger, inTrackchanger,
     Station_Reached, signalClear, ReRoute)
ENUM(AIRunningState, Run, Stop)
ENUM(AIType, ai, multi)  // multi: the driver sets no speed of its own

class AITrainManager : public TrainDriver {
 public:
  // Set by the spawner.
  AIType _ai_type = AIType::ai;
  int id = 0, no_of_compartments = 0;
  int engineID = 0, trainId = 0;  // both the engine's package id
  std::string trainRealName;      // the engine's class
  std::string trainNameDetails;   // the service's name, as players see it
  std::string trainName;          // the same with the spawn number
  Ref<TrainData> _trainData;
  Ref<SceneObject> last_AI_Compart;
  Ref<TrackItem> currentStationItem;  // the platform that it last left from

  Ref<AITrainAssistant> aiTrainAssistant;
  Ref<TrainSoundManager> soundManager;

  AIState state = AIState::None;
  AIRunningState runningState = AIRunningState::Stop;
  float speed = 0;              // km/h, never negative
  int target_speed = 0;         // km/h
  float braking_factor = 0;     // km/h per second
  bool soundActive = true;      // it is near the camera: heard and drawn
  List<float> Realignning_pos;  // gaps between its points, front to rear

  // The journey ------------------------------------------------------------------------------------------------------
  Sequence Init();              // until then the train does not move
  Sequence StartPathFinidng();  // the first search; started once the player has a path
  void ReadyToDepart();
  int DestinationStationId(int stationId) const;  // any other station with traffic; -1 if there is none
  void StopWaitingTimer();

  // Driving ----------------------------------------------------------------------------------------------------------
  void setBraking(float distance, float target);  // the game does not use it
  // Appends the gaps from that point on to Realignning_pos. Returns the last point.
  Ref<TrackItem> RetakingAITrainPosition(Ref<TrackItem> item);

  // Sound ------------------------------------------------------------------------------------------------------------
  void soundActiveFunc(bool active);
  void soundHorn();

  DESCRIBED(AITrainManager)

 protected:
  void onFrame() override;

 private:
  // Seconds without a path after which the train is withdrawn: after a stop, and at its first or an intermediate
  // station, where full stations could otherwise hold each other's trains for good.
  static constexpr int patienceAfterStop = 30, patienceOnTheWay = 300;

  void checkTrackChanger();
  void checkSignal();
  void checkStation();
  void stopAs(AIState reason);
  bool isSignalRed() const;
  void chooseTargetSpeed();
  void adjustSpeed();
  float highestSafeSpeed() const;
  void realignUnits();

  void onPlayerPath(PlayerTrainStatus, int station);
  void onPathFound();
  void requestPath();
  Sequence ReRouteNew();
  void turnTo(const Ref<TrackItem>& platform);
  Sequence WaitingTime(int patience);
  Sequence soundHornCoroutine();

  SequenceHandle _waitingCoroutine, hornRoutine_;
};
