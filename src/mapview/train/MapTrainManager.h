// Sends the small train over the map: it knows the stations, finds the way, and has the models of engines, coaches and
// loads, which come in a content package of their own.
#pragma once

#include "content/Vocabulary.h"
#include "mapview/routes/MapTrainPathGenerator.h"
#include "mapview/train/MapTrain.h"

class AssetBundleClass;
struct DownloadResultDataNew;

namespace Zelvoran2::MiniMap::MapTrain {

// On each model in the package: what it depicts.
class MapTrainCompartmentData : public Component {
 public:
  bool coachUsesEngineEnum = false;  // the coach that belongs to `trainEngine`
  TrainEngine trainEngine = TrainEngine::None;
  TrainCoach trainCoach = TrainCoach::None;
  Payload payload = Payload::None;
  DESCRIBED(MapTrainCompartmentData)
};

class MapTrainManager : public Component {
 public:
  static inline Ref<MapTrainManager> instance;
  using Station = Ref<StationNodeItem>;

  Ref<PathFinding::MapAIPathFinder> _mapAIPathFinder;
  StationName _sourceStationName = StationName::None, _destinationStationName = StationName::None;  // the default trip
  Ref<MapTrain> _mapTrain;
  List<Station> _stationNodeItems;
  float _percentToTravel = 0.5f;  // the share of the way that the train covers
  Ref<AssetBundleClass> _mapTrainAssetBundleClass;

  // What is None, or has no model, stays as it was.
  void SetTrainDetails(TrainEngine trainEngine, TrainCoach trainCoach, Payload payload);
  // Without a way between the two, the train stays where it is and the callback is not called.
  void FindPathAndStartTrain(Station start, Station dest, std::function<void()> onTrainTravelComplete);
  void FindPathAndStartTrain(Station startStation, Station destinationStation, float percentToTravel,
                             std::function<void()> onTrainTravelComplete);

  Station GetStationNodeItem(StationName stationName) const;  // may be null
  bool AreStationNodeItemsAvailable(StationName startStationName, StationName destinationStationName,
                                    Station& sourceStationItem, Station& destinationStationItem) const;
  // The game does not use it.
  static Vector3 GetCenterPointBetweenStations(Station sourceStationItem, Station destinationStationNodeItem);

  // Takes the package's content.
  void SetMapTrainCompartmentsParent(Ref<SceneObject> parent);
  void LoadMapCompartmentDatas();

  DESCRIBED(MapTrainManager)

 protected:
  void onCreated() override;
  void onStart() override;
  void onDestroyed() override;

 private:
  void loaded(const DownloadResultDataNew& result);

  Ref<SceneObject> _mapTrainsParentObject;
  List<Ref<MapTrainCompartmentData>> _mapTrainCompartmentDatas;
};

}  // namespace Zelvoran2::MiniMap::MapTrain
