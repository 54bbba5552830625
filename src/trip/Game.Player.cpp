// Placing the player's train, and the coaches that wait for it at a coupling stop.
#include "trip/Game.h"
#include "content/AllAssetManager.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/TrainTemplates.h"
#include "core/records/OptionsData.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/SpeedLimitManager.h"
#include "network/track/TrackChangeTechController.h"
#include "platform/basics/Raised.h"
#include "platform/motion/Follower.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/stops/Indication.h"
#include "trains/ai/AITrainManager.h"
#include "trains/building/TrainData.h"
#include "trains/building/TrainManager.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/loading/LoadRouteAssets.h"

using namespace stage;

namespace {

// The first number is the count used when nothing else decides, the lower end of the random range
// of 6 to 15, and the least planned count that is kept outside stories.
constexpr int usualCoaches = 6, mostCoaches = 15;
constexpr int qualityForLongTrains = 5;

// None when no platform of the start station leads to the target.
Ref<TrackItem> chooseStartPlatform() {
  const TrackManager& network = *TrackChangeTechController::trackManager;
  int from = trip().currentStop().city->stationid, to = trip().targetStop().city->stationid;
  // The request is used up here: isJuction takes its value and reLoadScene goes back to false, so
  // a later scene counts as a continuation only if that is asked for again. SpawnPlayer reads
  // isJuction after this call to decide on the coach count.
  Game::isJuction = std::exchange(Game::reLoadScene, false);
  Shared<GameDataForCareerWeekDays> level = day();
  // The level's platform holds for the scene in which the trip begins. A continuation lies on
  // another route, so there the network chooses. Platform number 0 is valid; a negative number
  // leaves the choice open.
  if (!Game::isJuction && !inFreeDrive() && level && level->fromPlatFormId >= 0)
    return network.getStation(from, to, level->fromPlatFormId);
  return network.getStation(from, to, PlatformType::passenger, -1, false);
}

// Ties the set to its platform at once, because the player's train is not turned away after it is
// built. An AI train gets its ids later, in buildTrain, once it has been accepted.
Ref<TrainParentData> makeTrainSet(int id, const Ref<TrackItem>& platform) {
  Ref<TrainParentData> set = SceneObject::make("train set")->add<TrainParentData>();
  set->id = static_cast<float>(id);
  set->GivenIds(platform);
  return set;
}

// A set that the builder left without models, such as the coaches of a light engine, stays in the
// scene but is kept out of the list, so code that walks the list meets no empty trains.
void enlist(const Ref<TrainParentData>& set, List<Ref<TrainParentData>>& sets) {
  set->object().setParent(Game::GameScene);
  if (!set->trainModel.empty()) sets.add(set);
}

// Turns the head point of a newly built train into the player's.
void makePlayer(const Ref<SceneObject>& head, int trainId) {
  Game::player = head;
  head->rename("player");
  Ref<TrainController> train = head->find<TrainController>();
  train->isPlayer = true;
  head->add<TrainData>();
  // startUp waits for this field, and then for the manager's station controller, before it listens
  // for found paths.
  Game::playerTrainManager = head->add<PlayerTrainManager>();
  train->speedLimitManager = head->add<SpeedLimitManager>();
  train->platformType = PlatformType::passenger;
  train->trainId = trainId;
  train->target_station = MainController::routeInfo->GetTargetStationId();
  if (inSeason()) train->trainType = TrainType::superfast;
  // The driver goes at once and not at the end of the frame, so that it gets no chance to steer
  // the player's train.
  if (Ref<AITrainManager> driver = head->find<AITrainManager>()) driver->destroyNow();
}

// Stories bring their own loads.
bool carriesLoad(int coachId) {
  Ref<AssetBundleClass> coach = MainController::allAssetManager->GetAssetFromID(coachId);
  return !inSeason() && coach && coach->object().find<CoachClass>()->isPayloadAvalaible;
}

bool keepsChosenCoachCount() {
  if (inSeason()) {
    const SeasonCareerData& season = *MainController::seasonCareerData;
    // In a story the count is left open only for the levels after the first one of the first
    // chapter: chapter 0 with level 2 gives false, chapter 1 or level 0 gives true.
    return season.chapterSelection > 0 || season.levelSelection <= 0;
  }
  Shared<GameDataForCareerWeekDays> level = day();
  bool longTrainChapter =
      Game::gamemode == GameMode::career_mode && level && level->_chapterName == CareerGenerationType::LongTrain;
  return plan().number_of_cars >= usualCoaches && (inFreeDrive() || longTrainChapter);
}

}  // namespace

Sequence Game::SpawnPlayer() {
  const StationListClass stop = trip().currentStop();  // a copy: it is read after waits
  // loadTrainModel leaves these fields empty when it fails, so they must be empty beforehand.
  // Otherwise the model of an earlier train would pass the checks below.
  coach_model = engine_power = engine_model = nullptr;
  Ref<AssetBundleClass> engine = MainController::allAssetManager->GetAssetFromID(stop.engineId),
                        coach = MainController::allAssetManager->GetAssetFromID(stop.coachId);
  co_await loadTrainModel(engine);
  if (!engine_model) co_return loadRouteAsstes->abandonTrip("engine " + text(stop.engineId) + " cannot be loaded");
  bool isTrainset = engine->object().find<EngineClass>()->combineType == Combine::Combined;
  // A trainset brings its own coaches and a light engine has none, so neither loads the coach
  // package. A stop without a coach package goes on with an empty coach_model and does not end the
  // trip.
  if (coach && !stop.isEngineOnly && !isTrainset) {
    co_await loadTrainModel(coach);
    if (!coach_model) co_return loadRouteAsstes->abandonTrip("coach " + text(stop.coachId) + " cannot be loaded");
  }
  List<int> loaded;
  for (const TrainDetails& model : _allTrainData) loaded.add(model.trainId);
  // The list names the templates to keep, so this has to come after both models are loaded.
  start(forgetTrainTemplates(loaded));  // those of earlier trips and of the garage
  if (trip().targetStop().trainState == TrainState::couple) coach_model = nullptr;  // they wait at the target

  Ref<TrackItem> platform = chooseStartPlatform();
  if (!platform) co_return loadRouteAsstes->abandonTrip(object().name() + " no route to station");
  // From here the platform is known to exist. chooseStartPlatform has also set isJuction by now,
  // which the choice of the coach count two lines below depends on.
  platform_id = platform->object().find<PlatformController>()->platform_id;
  currentStation = platform;
  if (!isJuction) compartment_count = No_Of_CompartmentCount();  // a change of route keeps the coaches
  total_target_stations = stops().count();

  // Each set takes its own id, and the coaches' id is the last one given. In a fresh scene the
  // engines get 1 and the coaches 2, and makePlayer then uses 2 as the train's id.
  Ref<TrainParentData> engines = makeTrainSet(++locomotiveId, platform);
  Ref<TrainParentData> coaches = makeTrainSet(++locomotiveId, platform);
  if (isTrainset)
    co_await trainManager->QuorlinGeneratingOnPoint(platform, compartment_count, engines->object(), coaches->object(),
                                                    engine_model, nullptr, engine_power, permitAssets, false, false,
                                                    true);
  else
    co_await trainManager->quorlinGeneratingOnepoint(platform, compartment_count, engines->object(), coaches->object(),
                                                     engine_model, coach_model, engine_power, permitAssets,
                                                     plan().is_DoubleEngine, stop.isEngineOnly, false);
  // The builder hands over the head point through OnPointReturned while it is awaited. Taking it
  // out empties the field, so the next train cannot pick up this one's head.
  makePlayer(std::exchange(returned_point, nullptr), locomotiveId);
  engines->object().rename("trainPlayer");
  coaches->object().rename(coachName());
  if (player->parent() != &engines->object()) player->setParent(engines->object());
  enlist(engines, trainManager->allengineData);
  enlist(coaches, trainManager->allcoachData);
  player->find<TrainData>()->Init(stop.coachId, stop.engineId);

  start(inputController->initialize());
  co_await nextFrame;
  co_await dressPlayer();
  co_await nextFrame;
  co_await nextFrame;
  // SpawnPlayer does not raise spawnTrainCheck. It is this order that keeps the traffic away from
  // the builder and the model fields until the player's train is built and dressed.
  start(SpawnEnemy());

  Ref<TrainPathFinder> finder = player->find<TrainPathFinder>();
  co_await until([&] { return finder->selected_path.has_value(); });
  // The last item of the path is the platform where it ends. With an empty path target_station
  // keeps its value.
  if (!finder->selected_path->path.empty()) target_station = finder->selected_path->path.back();
}

Sequence Game::dressPlayer() {
  const StationListClass stop = trip().currentStop();  // a copy: it is read after waits
  co_await TextureChanging(stop.engineId);
  if (!propsAssetBundles) co_await PropsPlaced(stop.engineId);
  if (carriesLoad(stop.coachId)) co_await loadWagons(player);
}

// The number of coaches: as chosen, or by chance where the trip leaves it open.
int Game::No_Of_CompartmentCount() {
  // A long train level with 8 planned coaches keeps 8, while an ordinary career level with 8 gets
  // 6. With 4 planned, quality 5 draws from 6 to 15 and quality 4 gives 6.
  if (keepsChosenCoachCount()) return plan().number_of_cars;
  const List<GraphicsData>& graphics = MainController::optionData->graphicsData;
  bool strongDevice = !graphics.empty() && graphics[0].graphicsLevel >= qualityForLongTrains;
  if (!strongDevice || plan().number_of_cars >= usualCoaches) return usualCoaches;
  return rng().integer(usualCoaches, mostCoaches + 1);
}

void Game::OnPointReturned(Ref<SceneObject> engine) { returned_point = engine; }

// Coaches to couple ---------------------------------------------------------------------------------------------------

void Game::SpawnCoach() {
  // Runs each time a path is found. A partial path is passed over, as its end need not be the
  // target platform; a later event with the full path brings the coaches.
  if (player->find<TrainPathFinder>()->completion_state != PathCompletionState::full_path) return;
  if (trip().targetStop().trainState != TrainState::couple) return;
  if (player->find<TrainData>()->connectedCoach) return;  // a path can be found more than once
  platform_id = target_station->object().find<PlatformController>()->platform_id;
  start(CoachSpawnOnly());
}

Sequence Game::CoachSpawnOnly() {
  co_await until([this] { return !spawnTrainCheck; });
  // Several calls can wait above. The first to go on raises the flag, and the next one wakes when
  // it falls again and finds the coaches already there.
  if (player->find<TrainData>()->connectedCoach) co_return;
  co_await placeWaitingCoaches();
  co_await applySkin(MainController::allAssetManager->GetAssetFromID(trip().targetStop().coachId));
}

Sequence Game::placeWaitingCoaches() {
  // Holds traffic back until this sequence ends, also when it ends early because the coach cannot
  // be loaded.
  const Raised busy(spawnTrainCheck);
  int coachId = trip().targetStop().coachId;
  coach_model = nullptr;
  co_await loadTrainModel(MainController::allAssetManager->GetAssetFromID(coachId));
  if (!coach_model) co_return loadRouteAsstes->abandonTrip("coach " + text(coachId) + " cannot be loaded");

  // Kept in a local because target_station is shared by the whole trip and may change during the
  // waits below.
  Ref<TrackItem> platform = target_station;
  compartment_count = plan().number_of_cars;
  // The builder wants a set for engines even where there are none. This one stays empty and is not
  // enlisted.
  Ref<SceneObject> noEngines = SceneObject::make("train set", GameScene);
  noEngines->add<TrainParentData>();
  Ref<TrainParentData> coaches = makeTrainSet(++locomotiveId, platform);
  co_await trainManager->quorlinGeneratingOnepoint(platform, compartment_count, noEngines, coaches->object(), nullptr,
                                                   coach_model, nullptr, permitAssets, false, false, true);
  Ref<SceneObject> head = std::exchange(returned_point, nullptr);
  coaches->object().rename(coachName());
  enlist(coaches, trainManager->allcoachData);
  // From now on SpawnCoach and CoachSpawnOnly return early, so the coaches are placed once.
  player->find<TrainData>()->connectedCoach = coaches;
  trainManager->SwappingTrainOnepoint(head->find<TrackItem>(), platform);
  start(inputController->indication->IndicationPlacement(head->find<Follower>()));
  // The distance along the track from the stopping point to the first point of the coaches,
  // whichever way they stand: positions 300 and 180 give 120.
  limits().SlowDownForCoaches(
      std::abs(platform->track_position - coaches->train_points[0]->find<TrackItem>()->track_position));

  // Other trains are loaded through the same fields, so they wait for this.
  if (carriesLoad(coachId)) co_await loadWagons(head);
}
