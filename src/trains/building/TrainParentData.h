// One half of a train, its engines or its coaches, on the container that holds them. It decides the units' decorations
// and lets only units near the camera do their per-frame work.
#pragma once

#include "content/CoachInfo.h"

class CompartmentData;
class TrackItem;

struct ListOfTrainDistance {
  int index = 0;  // in trainModel
  Ref<CompartmentData> compartmentData;
  float distance = 0;  // from the camera
};

class TrainParentData : public Component {
 public:
  bool isAiStationAssigned = false;                             // an AI train that a stop of the level asked for
  ExpressTrainName _expressName = ExpressTrainName::Passenger;  // on the engine set, as is the number
  int trainNumber = 0;
  List<Ref<CompartmentData>> trainModel;           // front to rear
  List<Ref<SceneObject>> train_points;             // front to rear; the engines' rear points are in both sets
  List<float> position;                            // of each point along the track, when it was built
  List<ListOfTrainDistance> listOfTrainDistances;  // units near the camera
  float stationId = 0, platformId = 0;             // where the train was placed
  float id = 0;

  // Registers the set with the network and starts its upkeep. A later call only notes the new platform.
  void GivenIds(Ref<TrackItem> tempStation);
  Sequence TrainElementActivated();  // after 0.5 s: shows the player's decorations, destroys all others
  Sequence TrainIsActive();          // every second: finds the units near the camera
  void ActivateCompartmentData();
  void DecarationStatus(bool isDisplay, bool isEnableManually);

  DESCRIBED(TrainParentData)

 private:
  SequenceHandle upkeep_;
};
