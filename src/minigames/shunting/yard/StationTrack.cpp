#include "minigames/shunting/yard/StationTrack.h"

#include "minigames/shunting/RailYardShuntingManager.h"
#include "minigames/shunting/units/RailYardTrainEngine.h"
#include "minigames/shunting/yard/YardInputTrainSet.h"
#include "platform/motion/Follower.h"

namespace shunting {

DESCRIPTION(CompartmentStopPoint, Component, StopPoint)
DESCRIPTION(StationTrack, Component, _engineSpawnSplineController, _stopPointMarker, _endPoint)

void StationTrack::onEnabled() {
  RailYardShuntingManager::OnCompartmentsAssembled.add(this, &StationTrack::OnCompartmentsAssembled);
}

void StationTrack::onDisabled() {
  RailYardShuntingManager::OnCompartmentsAssembled.remove(this, &StationTrack::OnCompartmentsAssembled);
}

List<Ref<CompartmentStopPoint>> StationTrack::SpawnStopPoints(const YardInputTrainSet& trainSet,
                                                              const CompartmentStopPoint& prefab,
                                                              Ref<SceneObject> parent) {
  _noOfCoaches = trainSet.noOfCoaches;
  List<Ref<CompartmentStopPoint>> stopPoints;
  const Spline& track = *_stopPointMarker->spline;
  for (int i = 0; i < _noOfCoaches; ++i) {
    const float along = _stopPointMarker->position + static_cast<float>(i) * trainSet.coachLength;
    stopPoints.add(
        prefab.object().copyAt(track.positionAt(along), track.rotationAt(along), parent)->find<CompartmentStopPoint>());
    stopPoints.back()->RequiredCoach = trainSet.coachType;
  }
  _stopPointMarker->object().setActive(false);
  return stopPoints;
}

Ref<RailYardTrainEngine> StationTrack::SpawnAndHideTrain(const YardInputTrainSet& trainSet,
                                                         const RailYardTrainEngine& prefab, Ref<SceneObject> parent) {
  _railYardTrainEngine = prefab.object().copy(parent)->find<RailYardTrainEngine>();
  _railYardTrainEngine->EngineLength = trainSet.engineLength;
  _railYardTrainEngine->SetModel(trainSet.engineModel->copy());
  _railYardTrainEngine->SetTrainStartPosition(_engineSpawnSplineController->spline,
                                              _engineSpawnSplineController->position, nameOf(trainSet.engineType));
  _railYardTrainEngine->object().setActive(false);
  return _railYardTrainEngine;
}

void StationTrack::OnCompartmentsAssembled() {
  if (!_railYardTrainEngine) return;
  _railYardTrainEngine->object().setActive(true);
  start(fetchTrain());
}

Sequence StationTrack::fetchTrain() {
  _railYardTrainEngine->StartEngine(_noOfCoaches, _endPoint);
  co_await nextFrame;
  SceneObject& coupler = _railYardTrainEngine->ForwardCollider()->object();
  RailYardShuntingManager::instance->SnapCamera(coupler.position());
  RailYardShuntingManager::instance->SetCameraTarget(coupler);
}

}  // namespace shunting
