#include "mapview/train/MapTrainManager.h"

#include "content/AssetBundleClass.h"
#include "content/delivery/AssetBundleDownload.h"

namespace Zelvoran2::MiniMap::MapTrain {

DESCRIPTION(MapTrainCompartmentData, Component, coachUsesEngineEnum, trainEngine, trainCoach, payload)
DESCRIPTION(MapTrainManager, Component, _mapAIPathFinder, _sourceStationName, _destinationStationName, _mapTrain,
            _stationNodeItems, _percentToTravel, _mapTrainAssetBundleClass)

// The models ---------------------------------------------------------------------------------------------------------

void MapTrainManager::onCreated() {
  if (instance) return object().destroy();
  instance = this;
}

void MapTrainManager::onStart() {
  if (instance != this) return;
  if (!_mapTrainAssetBundleClass) return logError("Map Train bundle has not been assigned!");
  if (_mapTrainAssetBundleClass->downloadState == DownloadState::built_in) {
    if (const Ref<SceneObject> content = _mapTrainAssetBundleClass->builtInContent())
      SetMapTrainCompartmentsParent(content->copy());
    return;
  }
  if (!AssetBundleDownload::checkIfLocal(_mapTrainAssetBundleClass))
    return logError("Make sure the map train bundle has been downloaded!");
  AssetBundleDownload::instance->downloadResultEvent.add(this, &MapTrainManager::loaded);
  AssetBundleDownload::instance->loadFromLocal(_mapTrainAssetBundleClass, BundleType::Manual);
}

void MapTrainManager::loaded(const DownloadResultDataNew& result) {
  if (result.id != _mapTrainAssetBundleClass->id) return;
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &MapTrainManager::loaded);
  if (!result.success) return logError("The map train bundle has not been loaded!");
  SetMapTrainCompartmentsParent(AssetBundleClass::contentOf(result.asset)->copy());
}

void MapTrainManager::onDestroyed() {
  if (_mapTrainsParentObject) _mapTrainsParentObject->destroy();
}

void MapTrainManager::SetMapTrainCompartmentsParent(Ref<SceneObject> parent) {
  _mapTrainsParentObject = parent;
  LoadMapCompartmentDatas();
}

void MapTrainManager::LoadMapCompartmentDatas() {
  _mapTrainCompartmentDatas = _mapTrainsParentObject->findAllBelow<MapTrainCompartmentData>();
}

void MapTrainManager::SetTrainDetails(TrainEngine trainEngine, TrainCoach trainCoach, Payload payload) {
  const auto modelOf = [this](auto depicts) -> Ref<SceneObject> {
    const auto found = std::ranges::find_if(_mapTrainCompartmentDatas, depicts);
    return found == _mapTrainCompartmentDatas.end() ? nullptr : &(*found)->object();
  };
  using Model = Ref<MapTrainCompartmentData>;
  if (trainEngine != TrainEngine::None)
    _mapTrain->SetTrainModel(modelOf([&](const Model& model) { return model->trainEngine == trainEngine; }));
  _mapTrain->SetCoachModel(modelOf([&](const Model& model) {
    return (trainCoach != TrainCoach::None && model->trainCoach == trainCoach) ||
           (model->coachUsesEngineEnum && model->trainEngine == trainEngine);
  }));
  if (payload == Payload::None) return;
  if (const Ref<SceneObject> load = modelOf([&](const Model& model) { return model->payload == payload; }))
    _mapTrain->SetPayloadModel(load);
}

// Trips --------------------------------------------------------------------------------------------------------------

MapTrainManager::Station MapTrainManager::GetStationNodeItem(StationName stationName) const {
  for (const Station& station : _stationNodeItems)
    if (station->stationName == stationName) return station;
  return nullptr;
}

bool MapTrainManager::AreStationNodeItemsAvailable(StationName startStationName, StationName destinationStationName,
                                                   Station& sourceStationItem, Station& destinationStationItem) const {
  sourceStationItem = GetStationNodeItem(startStationName);
  destinationStationItem = GetStationNodeItem(destinationStationName);
  return sourceStationItem && destinationStationItem;
}

Vector3 MapTrainManager::GetCenterPointBetweenStations(Station sourceStationItem, Station destinationStationNodeItem) {
  return (sourceStationItem->position() + destinationStationNodeItem->position()) / 2;
}

void MapTrainManager::FindPathAndStartTrain(Station startStation, Station destinationStation, float percentToTravel,
                                            std::function<void()> onTrainTravelComplete) {
  _percentToTravel = percentToTravel;
  FindPathAndStartTrain(startStation, destinationStation, std::move(onTrainTravelComplete));
}

void MapTrainManager::FindPathAndStartTrain(Station start, Station dest, std::function<void()> onTrainTravelComplete) {
  if (!start) start = GetStationNodeItem(_sourceStationName);
  if (!dest) dest = GetStationNodeItem(_destinationStationName);
  _mapAIPathFinder->SetSourceAndDestination(start, dest);
  const PathFinding::MapAIPathFinder::Route route = _mapAIPathFinder->FindRoute();
  if (route->count() < 2) return;
  _mapTrain->MoveTrainToPoint(start->position(), (*route)[1]->position() - (*route)[0]->position());
  _mapTrain->StartTrain(route, _percentToTravel, std::move(onTrainTravelComplete));
}

}  // namespace Zelvoran2::MiniMap::MapTrain
