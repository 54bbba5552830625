// Mrs. Gill's motorbikes take the train. The player rides three of them from the platform over a ramp onto the last
// flat wagons, each to its own place, before the time is up. Then the train leaves.
#pragma once

#include "missions/bikes/BikeControl.h"
#include "missions/bikes/CheckPointMiniGame.h"
#include "missions/goods/GoodsMission.h"

class LoadBikeEvent : public GoodsMission {
 public:
  enum LoadBikeEventState {
    State_Start,
    State_PlayerBikerConversation,
    State_PanCameraToBiker,
    State_LoadingBikes,
    State_BikesLoaded,
    State_StartTrain,
    State_Breaked,
    State_ReachStation,
    State_BikerKarthikCon,
    State_GameFailed,
    State_End
  };

  static inline int loadedBikes = 0;

  // What lies on the wagons: first the club's other bikes, last the decks that the player rides on.
  List<Ref<SceneObject>> coachModel;

  // The loading place, authored about the last flat wagon, with a platform to its left.
  Ref<SceneObject> yard;
  Ref<SceneObject> bikePhysics, steelRamp;
  List<Ref<BikeControl>> bikes;  // in loading order
  List<Ref<SceneObject>> checkPoints;
  Ref<BikeCamera> bikeCamera;
  Ref<VirtualCamera> playerFollowCamera, bikerFollowCamera, bikeDisplayCamera;
  Ref<Actor> playerController, bikeRiderController;
  int totalBikesToLoad = 3;
  float countDownTimer = 120;

  Ref<CanvasGroup> bikeDriving;  // the riding controls
  Ref<CanvasGroup> meterCanvas;
  Ref<CommonMeter> _commonMeter;
  Ref<SoundSource> bg;

  // On the platform of the last station, among the receivers.
  Ref<VirtualCamera> destinationCamera, endStationCamera;

  Ref<Phrase> playerConversation, bikerConversation;

  Sequence StartEvent() override;
  // For the mission's controls too.
  void RetryGame();   // puts every bike that is not yet parked back to where it waited
  void ChangeBike();  // the player is done with this one, and gets the next
  void StopAllBike();
  void park(const Ref<BikeControl>& bike, const Ref<SceneObject>& place);

  DESCRIBED(LoadBikeEvent)

 private:
  void CoachIndexSelection();
  bool IsAvailableIndex(int index) const { return _coachIndex.contains(index); }
  void placeLoads();
  void placeYard();
  Sequence ShowBikes();
  Sequence loadBikes();
  Sequence ISActiveToMove();
  Sequence ChangeBikeRoutine();
  Sequence rollInto(Ref<SceneObject> bike, Ref<SceneObject> place);
  void lose();
  void leaveYard();
  Sequence arrive();
  void showBars(bool shown, float seconds = 0.5f);

  List<int> _coachIndex;  // the wagons that carry something
  List<Vector3> bikePositions;
  List<Quaternion> bikeRotations;
};
