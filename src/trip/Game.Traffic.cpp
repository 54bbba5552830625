// Placing the other trains: random traffic at the route's stations, then the trains that the level asks for.
#include "trip/Game.h"
#include "content/AllAssetManager.h"
#include "content/EngineInfo.h"
#include "content/SeasonInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/records/BuilderData.h"
#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/TrackChangeTechController.h"
#include "platform/assets/TemplatePreload.h"
#include "platform/basics/Raised.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainAssistant.h"
#include "trains/ai/AITrainManager.h"
#include "trains/building/TrainManager.h"

using namespace stage;

// One AI train while it is being placed.
struct Game::TrainOrder {
  int row = 0;
  // A destination of -1 means that no stop was found, and planJourney then assigns no platform.
  int station = 0, destination = -1;
  // Set when a stop of the level asks for this train, empty for random traffic. The sets built for
  // the train are marked accordingly.
  std::optional<AiStationDetails> details;
  Ref<AssetBundleClass> engine, coach;  // no coach: a trainset, or a light engine
  int coaches = 0;
  List<StopInfo> stops;
  // Empty when the train cannot start. spawnTrain then loads no models and builds nothing.
  Ref<TrackItem> platform;
};

namespace {

constexpr int qualityOption = 0, trafficOption = 2;  // in OptionsData::graphicsData
constexpr int heaviestTraffic = 20;                  // spawn attempts
constexpr float betweenSpawns = 0.1f;                // seconds
constexpr int leastFreeStopPoints = 4;               // at a station where a train starts: two platforms

// Both ends can be drawn, while integer() leaves out its upper end: draw(1, 2) gives 1 or 2.
int draw(int least, int most) { return rng().integer(least, most + 1); }

// An option missing from the saved list counts as level 0, the lowest, so short or empty lists
// need no special care in the callers.
int graphicsLevel(int option) {
  const List<GraphicsData>& graphics = MainController::optionData->graphicsData;
  return option < graphics.count() ? graphics[option].graphicsLevel : 0;
}

// The packages of a catalogue that the player owns and that need no download.
List<Ref<AssetBundleClass>> ownedAndInstalled(AssetBundleType kind) {
  List<Ref<AssetBundleClass>> packages;
  for (const Ref<SceneObject>& entry : MainController::allAssetManager->Infos[static_cast<int>(kind)]->children()) {
    Ref<AssetBundleClass> package = entry->find<AssetBundleClass>();
    if (package && MainController::builderData->IsCheckBoughtRequirement(package->id) &&
        AssetBundleDownload::isOnDevice(package))
      packages.add(package);
  }
  return packages;
}

// The number of spawn attempts for random traffic.
int trafficBudget() {
  const int level = graphicsLevel(trafficOption);
  // Level 0 or less allows 1 or 2 attempts, level 1 allows 2 or 3, and higher levels allow 20.
  const int byOption = level <= 0 ? draw(1, 2) : level == 1 ? draw(2, 3) : heaviestTraffic;
  const int byLevel = day() ? day()->aiCount : -1;
  if (inSeason()) {
    Ref<SeasonChapterLevel> story = trip().seasonChapterLevel;
    // In a story the player's option has no say: main levels use their own count, with a negative
    // one taken as 0, and other levels get no random traffic.
    return story && story->levelDetailsData.typeOfLevel == TypeOfLevel::MainLevel ? std::max(byLevel, 0) : 0;
  }
  // In a career a count of 0 is a real answer and switches random traffic off. Only a negative
  // count, or a day without data, falls back to the option.
  return Game::gamemode == GameMode::career_mode && byLevel >= 0 ? byLevel : byOption;
}

int trainsForOneStation() {
  // Values 90 to 99 out of 0 to 99 make a station busy, which is one time in ten. A continued trip
  // has no busy stations.
  const bool isBusy = draw(0, 99) >= 90 && !Game::isJuction;
  if (graphicsLevel(trafficOption) <= 0 || inSeason()) return isBusy ? draw(1, 2) : 1;
  // With more traffic a quiet station gets 1 to 3 attempts and a busy one 2 or 3. With little
  // traffic, or in a story, it is 1, or 1 to 2 when busy.
  return draw(isBusy ? 2 : 1, 3);
}

int coachCount() {
  // Quality below 3 gives 6 coaches, 3 gives 6 or 7, and higher gives 6 to 8.
  const int quality = graphicsLevel(qualityOption);
  return quality < 3 ? 6 : draw(6, quality == 3 ? 7 : 8);
}

// The package with that id, or else any of the candidates; none if there are none.
Ref<AssetBundleClass> choosePackage(int id, const List<Ref<AssetBundleClass>>& candidates) {
  // A package asked for by id is taken from the whole catalogue, whether or not it is in the
  // candidates. Ids below 1 leave the choice to chance.
  if (id >= 1) return MainController::allAssetManager->GetAssetFromID(id);
  return candidates.empty() ? nullptr : rng().pick(candidates);
}

bool isTrainset(const AssetBundleClass& engine) {
  return engine.object().find<EngineClass>()->combineType == Combine::Combined;
}

// Whether a train may appear at that stopping point.
bool hasRoomAt(const Ref<TrackItem>& stop) {
  // An order without a platform fails here too, so the caller needs no check of its own before it
  // builds.
  if (!stop) return false;
  const PlatformController& platform = *stop->object().find<PlatformController>();
  return network().isVacant(platform) && !network().isKeptForPlayer(platform);
}

// Traffic arrives while the player watches, so its vehicles are read in the background.
Sequence preload(Ref<AssetBundleClass> vehicle) {
  // Only built-in packages are read ahead; for others this ends at once and loadTrainModel does
  // the work. An empty vehicle is allowed, as trainsets have no coach.
  if (readsInBackground() && vehicle && vehicle->downloadState == DownloadState::built_in)
    co_await preloadTemplate(vehicle->local_link);
}

// Whether the player's way leads over the platform's track, or ends on the one beside it: a train would have to wait
// there until the player has come.
bool isInPlayersWay(const TrackItem& platform) {
  constexpr float otherLine = 4;  // metres to a track that trains reach without crossing the player's
  const std::optional<PathType>& way = pathFinder().selected_path;
  const Ref<TrackItem> target = pathFinder().getNextStationItem();
  if (!way || !target) return false;
  const Vector3 stop = platform.object().position();
  const Spline& last = *target->connected_track;
  // Measures from the stopping point to the nearest point of the player's last track. A platform 3
  // metres away is in the way; one 6 metres away is so only if the player's path uses its track.
  return distance(last.positionAt(last.nearestTo(stop)), stop) < otherLine ||
         std::ranges::any_of(
             way->path, [&](const Ref<TrackItem>& item) { return item->connected_track == platform.connected_track; });
}

// Assigns no platform ids yet. buildTrain does that after its last checks, so a train that is
// turned away has not claimed the platform through its sets.
Ref<TrainParentData> makeSet(int id, bool isAskedFor) {
  Ref<TrainParentData> set = SceneObject::make("train set", Game::GameScene)->add<TrainParentData>();
  set->id = static_cast<float>(id);
  set->isAiStationAssigned = isAskedFor;
  return set;
}

}  // namespace

Sequence Game::SpawnEnemy() {
  row = 0;
  totalengineclassList = ownedAndInstalled(AssetBundleType::engine);
  coachList = ownedAndInstalled(AssetBundleType::coach);
  // Random traffic picks from engineclassList, so dividing the engines here is what keeps goods
  // engines out of it.
  goodsEngineList = engineclassList = {};
  for (const Ref<AssetBundleClass>& engine : totalengineclassList)
    (engine->object().find<EngineClass>()->jobType == JobType::Goods ? goodsEngineList : engineclassList).add(engine);
  co_await nextFrame;

  co_await spawnRandomTraffic();
  // Random traffic may have worked on a shortened list. The trains of the level need the route's
  // full list again, because stations missing from it are skipped.
  AI_Stations = MainController::routeInfo->GetCityClassesFromRouteId(plan().route_id, true);
  co_await spawnTrainsOfLevel();
  for (int frame = 0; frame < 3; ++frame) co_await nextFrame;
  // The candidates are needed until the last train is chosen, so they are let go only after both
  // kinds of traffic are done.
  goodsEngineList = engineclassList = coachList = {};
  // Also covers a trip without random traffic, where the loop that sets this flag early may stop
  // before its first round is complete.
  isInitialised = true;
  RemoveUnwantedData();
  isJuction = false;
}

Sequence Game::spawnRandomTraffic() {
  // Drawn once, before the loop, so that the limit stays the same for all stations.
  const int aiCount = trafficBudget();
  // With the least traffic no random train starts at the first stop of the trip.
  if (graphicsLevel(trafficOption) <= 0) AI_Stations.remove(stops()[0]->city);
  // The flag is set as soon as the first station is dealt with or skipped, so the hub need not
  // wait for the remaining ones.
  for (int i = 0; i < AI_Stations.count(); ++i, isInitialised = true) {
    if (AvailableAiStationGameData(AI_Stations[i]->stationid)) continue;
    // The limit is checked between stations and not between attempts. With a limit of 2 and one
    // attempt made, a station that draws 3 still gets all of them and row ends at 4.
    if (aiCount <= row) break;
    for (int attempts = trainsForOneStation(); attempts > 0; --attempts) {
      co_await seconds(betweenSpawns);
      if (network().ReturnFreeStation())
        co_await start(spawnTrain(AI_Stations[i], {}));  // a train that cannot be built costs only itself
      else
        ++row;
      co_await nextFrame;
    }
  }
}

Sequence Game::spawnTrainsOfLevel() {
  const auto stops = plan().StationList;  // a copy: it is read after waits
  for (const Shared<StationListClass>& stop : stops) {
    // These trains are outside the random budget. What holds them back is a station that is not in
    // AI_Stations or a network without a free station.
    if (!AvailableAiStation(stop->city->stationid)) continue;
    for (int i = 0; i < stop->_aiDetails.count(); ++i) {
      if (!network().ReturnFreeStation()) continue;
      co_await seconds(betweenSpawns);
      co_await start(spawnTrain(stop->city, stop->_aiDetails[i]));
    }
  }
}

// One train -----------------------------------------------------------------------------------------------------------

Sequence Game::spawnTrain(Ref<CityClass> aiStation, std::optional<AiStationDetails> aiStationDetails) {
  co_await nextFrame;  // an error in the first step would reach whoever asked for the train
  co_await until([this] { return !spawnTrainCheck; });
  // No wait may come between the test above and this line, or two trains could both find the flag
  // down and share the builder and the model fields. It stays up until this sequence ends.
  const Raised busy(spawnTrainCheck);
  TrainOrder order;
  // Numbered after the wait, so the rows follow the order in which trains are really placed. The
  // number ends up in the names of the head point and the driver.
  order.row = row++;
  order.station = aiStation->stationid;
  order.details = aiStationDetails;
  order.coaches = coachCount();
  order.engine = choosePackage(aiStationDetails ? aiStationDetails->engineId : 0, engineclassList);
  if (order.engine && !isTrainset(*order.engine))
    order.coach = choosePackage(aiStationDetails ? aiStationDetails->coachId : 0, coachList);
  // Planned before the models are loaded, so that a train without a platform costs no loading
  // time.
  planJourney(order);

  // Cleared even when there is no platform, so that the models of the train before cannot be taken
  // for this one's.
  engine_model = coach_model = engine_power = nullptr;
  if (order.platform) {
    co_await preload(order.engine);
    co_await preload(order.coach);
    co_await loadTrainModel(order.engine);
    co_await nextFrame;
    co_await loadTrainModel(order.coach);
    co_await nextFrame;
  }
  // Checked only now: a running train may have reserved the platform while the models were loading.
  if (engine_model && hasRoomAt(order.platform)) co_await buildTrain(order);
  co_await nextFrame;
}

// Chooses the destination and the platform. The order has no platform if the train cannot start here.
void Game::planJourney(TrainOrder& order) {
  // The level sends the train to a station of its own choice. A station id of 0 or less, or the
  // train's own station, leaves the destination to the planner.
  const bool meetsPlayer = order.details && order.details->stationId > 0 && order.details->stationId != order.station;
  if (meetsPlayer) {
    order.destination = order.details->stationId;
    order.stops = {{order.destination, false, false}};
  } else {
    // This assistant lives only for the planning. Its stops are copied into the order, and
    // addDriver gives them to the assistant that travels with the train.
    Ref<AITrainAssistant> planner = SceneObject::make("planner")->add<AITrainAssistant>();
    planner->spawnStation = planner->currentStation = planner->comingFromId = order.station;
    planner->firstTime = true;
    planner->AssignTypeAndStops(false);
    const bool runsAlongside = order.details && order.details->playerPathStatus == PlayerTrainStatus::TrainStart;
    order.destination = DestinationStationId(order.station, planner, runsAlongside);
    order.stops = planner->stopInfos;
    planner->object().destroy();
  }
  // Four points make two platforms. At a smaller station a standing train could leave no room to
  // pass, so the order keeps its empty platform.
  if (order.destination == -1 || network().GetNumberOfStationItems(order.station) < leastFreeStopPoints) return;
  order.platform = network().getStation(order.station, order.destination, PlatformType::passenger, -1, true);
  if (meetsPlayer && order.platform && isInPlayersWay(*order.platform)) order.platform = nullptr;
}

Sequence Game::buildTrain(TrainOrder order) {
  Ref<TrainParentData> engines = makeSet(++locomotiveId, order.details.has_value());
  Ref<TrainParentData> coaches = makeSet(++locomotiveId, order.details.has_value());
  // Both builders take the same arguments, so only the function differs. For a trainset
  // coach_model is empty here.
  auto build =
      isTrainset(*order.engine) ? &TrainManager::QuorlinGeneratingOnPoint : &TrainManager::quorlinGeneratingOnepoint;
  co_await (*trainManager.*build)(order.platform, order.coaches, engines->object(), coaches->object(), engine_model,
                                  coach_model, engine_power, permitAssets, false, false, false);
  // Delivered through OnPointReturned during the build, and taken out so that the field is empty
  // for the next train.
  Ref<SceneObject> head = std::exchange(returned_point, nullptr);
  head->rename("trainAI " + text(order.row));
  engines->object().rename(head->name());
  Ref<AITrainManager> driver = addDriver(*head, order);
  coaches->object().rename(driver->trainName);
  co_await nextFrame;

  Ref<TrainController> train = head->find<TrainController>();
  // Until this frame the train was not on the network, so nothing kept others from reserving its platform.
  const bool isClaimed = order.platform->getSubscribedNumber() > 0;
  // The train gives back what it has reserved. Nothing else has to be undone, since the sets and
  // the driver enter the trip's lists further down.
  if (isClaimed || !network().checkDeadLock(train, order.destination))
    co_return network().RemoveAllSubscribtion(train, driver->_trainData);
  engines->GivenIds(order.platform);
  coaches->GivenIds(order.platform);
  trainManager->allengineData.add(engines);
  trainManager->allcoachData.add(coaches);
  // The assistant is set up before its driver starts. The driver's sequence then runs by itself,
  // and placing the next train does not wait for it.
  head->find<AITrainAssistant>()->Init();
  driver->start(driver->Init());
  AITrains.add(driver);

  if (gamemode == GameMode::seasonChapter || !coach_model) co_return;
  // spawnTrain still holds the flag while this runs, so coach_model belongs to this train until
  // its wagons are loaded.
  if (order.coach->object().find<CoachClass>()->isPayloadAvalaible) co_await loadWagons(head);
}

Ref<AITrainManager> Game::addDriver(SceneObject& head, const TrainOrder& order) {
  TrainController& train = *head.find<TrainController>();
  // The id of the coaches' set, the last one given, as for the player's train. The driver's own
  // trainId below is something else: the id of the engine package.
  train.trainId = locomotiveId;
  train.current_Station = order.station;
  train.target_station = order.destination;
  train.playerTrainStatus = order.details ? order.details->playerPathStatus : PlayerTrainStatus::PathFound;
  train.mapDirection = MainController::routeInfo->getMapDirection(order.station, order.destination);
  train.platformType = PlatformType::passenger;

  AITrainAssistant& planner = *head.add<AITrainAssistant>();
  // At the start all three are the same station, since the train has not come from anywhere yet.
  planner.spawnStation = planner.currentStation = planner.comingFromId = order.station;
  planner.aiTrainType = AITrainType::local;
  planner.stopInfos = planner.stopInfosHistory = order.stops;

  const bool isGoods = order.coach && order.coach->object().find<CoachClass>()->coachType == CoachType::Goods;
  Ref<AITrainManager> driver = head.add<AITrainManager>();
  driver->trainId = driver->engineID = order.engine->id;
  driver->trainRealName = order.engine->object().find<EngineClass>()->nameValue;
  // Freight names may repeat, while coachName() takes its name out of the pool. The row added on
  // the next line tells trains with the same name apart.
  driver->trainNameDetails = LocalizationManager::TextWritten(isGoods ? rng().pick(freightTrainName) : coachName());
  driver->trainName = driver->trainNameDetails + "     " + text(order.row);
  driver->no_of_compartments = order.coaches;
  // A random factor times a number that grows with the trains: factor 37, locomotiveId 4 and 2
  // listed trains give 37 * 204 = 7548.
  driver->id = draw(10, 99) * (locomotiveId + 100 * network().train_list.count());
  driver->_ai_type = gamemode == GameMode::multi_player ? AIType::multi : AIType::ai;
  // One value shared by all trains, so it has to be read before the next train is built.
  driver->last_AI_Compart = TrainManager::last_compart;
  driver->currentStationItem = order.platform;
  driver->_trainData = head.add<TrainData>();
  driver->_trainData->Init(order.coach ? order.coach->id : 0, order.engine->id);
  return driver;
}

// The last candidate is drawn only if it is the only one.
int Game::DestinationStationId(int aiStationId, Ref<AITrainAssistant> aITrainAssistant, bool /*isParallelAction*/) {
  // The station itself is left out, so a train is not sent to where it stands. Without another
  // stop the result is -1, and planJourney gives up the train.
  List<int> candidates;
  for (const StopInfo& stop : aITrainAssistant->stopInfos)
    if (stop.stopId != aiStationId) candidates.add(stop.stopId);
  return candidates.empty() ? -1 : candidates[rng().integer(0, candidates.count() - 1)];
}

// Queries -------------------------------------------------------------------------------------------------------------

bool Game::AvailableAiStation(int stationId) {
  return std::ranges::any_of(AI_Stations, [&](const Ref<CityClass>& city) { return city->stationid == stationId; });
}

bool Game::AvailableAiStationGameData(int stationId) {
  const auto& stops = plan().StationList;
  // Looks from the current stop onwards, so requests of stops already passed no longer block a
  // station. The search ends at the first stop whose city is not in AI_Stations.
  for (int i = trip().currentStationIndex; i < stops.count() && AI_Stations.contains(stops[i]->city); ++i)
    for (const AiStationDetails& details : stops[i]->_aiDetails)
      if (details.stationId == stationId) return true;
  return false;
}

void Game::RemoveUnwantedData() { std::erase(network().train_trainData, nullptr); }

void Game::getUniqueID(int type, int length) {
  // The type selects one of two separate lists of used numbers; at() throws for other values. With
  // 0 and 2 used and a length of 4, the draw is between 1 and 3.
  List<int>& used = usedIDs.at(static_cast<std::size_t>(type));
  List<int> unused;
  for (int id = 0; id < length; ++id)
    if (!used.contains(id)) unused.add(id);
  used.add(uniqueID = rng().pick(unused));
}

const CityConnectionData* Game::PlayerPlatFormId() {
  const CityClass& city = *trip().currentStop().city;
  // Looks for the target among the following stations first and then among the preceding ones, so
  // the leg may run in either direction of the route.
  const CityConnectionData* ahead = city.CityExistsinNext(trip().targetStop().city);
  return ahead ? ahead : city.CityExistsinPrev(trip().targetStop().city);
}

int Game::GetPlatFormId() {
  const CityConnectionData* connection = PlayerPlatFormId();
  List<int> platforms = connection ? connection->racingPlatformID : List<int>();
  for (const Ref<TrainParentData>& engines : trainManager->allengineData)
    if (engines) platforms.remove(static_cast<int>(engines->platformId));
  return platforms.empty() ? -1 : rng().pick(platforms);
}
