// The small train that runs over the map. Its travel points follow the route one after another, and each carriage hangs
// between two of them.
#pragma once

#include "mapview/routes/MapAIPathFinder.h"

namespace Zelvoran2::MiniMap::MapTrain {

class MapTrain : public Component {
 public:
  using Route = PathFinding::MapAIPathFinder::Route;

  float _speed = 30;                              // world units per second
  float _splineTravelPointsDelay = 0.12f;         // seconds between the starts of two points
  List<Ref<SceneObject>> _splineTravelPoints;     // the first one leads
  float _offsetBetweenEngineAndCompartment = 16;  // between the points of the train at a stand
  float _offsetBetweenCompartments = 16;
  List<Ref<SceneObject>> _compartments;  // one fewer than points; the first is this object
  Ref<SceneObject> _trainModel, _coachModel, _payloadModel;

  // Places the train behind a position, against its direction of travel.
  void MoveTrainToPoint(Vector3 position, Vector3 direction);
  void PlaceCompartments();  // between its points, as they stand
  // Runs the given share of the route, and a little more. The callback is never called if another trip begins first.
  void StartTrain(Route pathList, float percentToTravel, std::function<void()> onTrainTravelComplete);
  bool isRunning() const { return _running; }
  bool IsTrainSetupValid() const;

  // A missing engine or coach leaves the former one.
  void SetTrainModel(Ref<SceneObject> trainModel);
  void SetCoachModel(Ref<SceneObject> coachModel);
  void SetPayloadModel(Ref<SceneObject> payLoadModel) { _payloadModel = payLoadModel; }

  DESCRIBED(MapTrain)

 protected:
  void onFrame() override;

 private:
  void SetUpTrainAndCoachModels();
  void InstantiateCoachAndPayload(int i);
  void attach(const Ref<SceneObject>& model, const Ref<SceneObject>& carriage);
  Sequence launchPoints();
  Sequence follow(Ref<SceneObject> point);

  Route _pathList;
  bool _running = false;
  float _distanceToTravel = 0, _travelTime = 0;
  std::function<void()> OnTrainTravelComplete;
  List<SequenceHandle> _sequences;
  List<Ref<SceneObject>> _attached;  // the models of the latest placement
};

}  // namespace Zelvoran2::MiniMap::MapTrain
