// Builds trains at a platform, and turns them round there. One serves a whole trip.
//
// A train is a chain of points that ride the track: the head point, then one point at the rear of every unit. The unit
// models are drawn between their two points (PhysicalPosition). Models and points live in two containers:
//   engine set   first engine, head point, second engine
//   coach set    all other points, and the coaches
// Builds share this component's lists, so the next may start only after the last has raised EnginePointReturnEvent.
#pragma once

#include "network/track/TrackItem.h"

class TrainParentData;

// Marks a head point. Nothing fills it.
class TrainManagerPosition : public Component {
 public:
  List<float> position;
  Ref<SceneObject> couplingPoint, EngineReferenceOne;

  DESCRIBED(TrainManagerPosition)
};

// A list of train points. The game does not use it.
class TrainPoints : public Component {
 public:
  List<Ref<SceneObject>> train_points;

  DESCRIBED(TrainPoints)
};

class TrainManager : public Component {
 public:
  List<float> value_difference;                            // spacings of the train being turned
  List<Ref<SceneObject>> coachlength, enginelength;        // templates of the current build, one per unit
  List<Ref<TrackItem>> position;                           // points behind the head of the train being turned
  List<Ref<SceneObject>> num_car, total_car;               // unit models and compartment points of the current build
  List<Ref<TrainParentData>> allengineData, allcoachData;  // of all trains of the trip; the trip root fills them
  Ref<SceneObject> enginePoint, compartmentPoint, comparmentSoundManager;  // templates
  static inline Ref<SceneObject> last_compart;                             // last unit model of the latest build

  using EnginePointReturnDelegate = Event<Ref<SceneObject>>;
  EnginePointReturnDelegate EnginePointReturnEvent;  // the new train's head, one frame after a build starts

  // Engine units from `engine_model` and a mix of the coach kinds below `Coach_model`; either may be none.
  // `engine_parents` and `coach_parents` are empty objects with a TrainParentData each.
  Sequence quorlinGeneratingOnepoint(Ref<TrackItem> tempstation, int no_of_compartments,
                                     Ref<SceneObject> engine_parents, Ref<SceneObject> coach_parents,
                                     Ref<SceneObject> engine_model, Ref<SceneObject> Coach_model,
                                     Ref<SceneObject> engine_power, Ref<SceneObject> PayLoad, bool isDoubleEngine,
                                     bool IsEngineOnly, bool isPlayer);
  // A trainset: the children of `engine_model`, of which the first is the engine unit.
  Sequence QuorlinGeneratingOnPoint(Ref<TrackItem> tempstation, int no_of_compartments, Ref<SceneObject> engine_parents,
                                    Ref<SceneObject> coach_parents, Ref<SceneObject> engine_model,
                                    Ref<SceneObject> Coach_model, Ref<SceneObject> engine_power,
                                    Ref<SceneObject> PayLoad, bool isDoubleEngine, bool IsEngineOnly, bool isPlayer);
  static void PayLoadData(Ref<SceneObject> PayLoad, Ref<SceneObject> num_car);  // a copy at the unit's "LoadPoint"
  static void CastReceiverShadow(Ref<SceneObject> obj);                         // shadows off for all below it

  // Turns round the train, or lone coach set, whose head item is `t`: its head goes 30 m short of `stationPoint`.
  void SwappingTrainOnepoint(Ref<TrackItem> t, Ref<TrackItem> stationPoint);
  // The last item of the chain that starts at `t`. Fills `position` and `value_difference`.
  Ref<TrackItem> FindlastItem(Ref<TrackItem> t);

  bool IsAiStationAssigned(int trainId) const;  // the game does not use it

  DESCRIBED(TrainManager)

 protected:
  void onCreated() override;

 private:
  struct Build;  // the sets and the place of the train being built

  Build beginBuild(const Ref<TrackItem>& platform, int coaches, const Ref<SceneObject>& engineSet,
                   const Ref<SceneObject>& coachSet, const Ref<SceneObject>& coachTemplate,
                   const Ref<SceneObject>& payload);
  void chooseCoaches(const SceneObject& coachTemplate, int coaches);
  Ref<SceneObject> addUnit(const Build& build, const SceneObject& model, TrainParentData& set);
  Ref<SceneObject> addPoint(const Build& build, float at);
  Ref<SceneObject> addEngine(const Build& build, const SceneObject& model);
  void addFirstEngine(const Build& build, const SceneObject& model, const Ref<SceneObject>& power, bool isTurned);
  void addSecondEngine(const Build& build, const SceneObject& model, bool isTurned);
  Ref<SceneObject> addCoach(const Build& build, const SceneObject& model, bool isPlayer);
  Sequence finishBuild(Build build);
};
