/*
 * Sets up a trip in stages. startUp frees memory, applies the graphics settings and fetches the
 * route's template into routeAssets, either through the download loader's events or straight from
 * built-in content. InstantiateObject(true) then places the track and the common scenery, loads
 * the cities of the leg and opens the trip; with false it only exchanges the cities. The stages
 * run as sequences that wait for one another, while watchLoading runs beside them and gives the
 * trip up if opened is not set in time. Once abandoned is set before the scenery stage, the pass
 * ends there.
 */
#include "trip/loading/LoadRouteAssets.h"

#include "content/SeasonInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/OptionsData.h"
#include "core/records/SeasonCareerData.h"
#include "core/saves/PlayerNotices.h"
#include "core/start/MainController.h"
#include "events/EventSystemManager.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "network/cities/Routeinfo.h"
#include "network/track/TrackChangeTechController.h"
#include "network/track/TrackSet.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/ShaderWarmUp.h"
#include "platform/drawing/StaticScenery.h"
#include "platform/drawing/TexturePixels.h"
#include "platform/interface/TextureAtlas.h"
#include "presentation/SoundManager.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/TimeData.h"
#include "trip/ending/EndController.h"
#include "trip/loading/Gameinstantiator.h"
#include "trip/loading/StationAssets.h"

using namespace stage;

DESCRIPTION(LoadRouteAssets, Component, nightMaterials)

namespace {

constexpr float longestSetUp = 30;  // seconds of game time; a sound trip needs about 2

EventSystemManager& director() { return *MainController::_eventSystemManager; }
const List<GraphicsData>& graphics() { return MainController::optionData->graphicsData; }

bool isNight() {
  // The bounds themselves are day: 6 and 20 give false, 5.5 and 20.5 give true.
  float hour = plan().timer;
  return hour < 6 || hour > 20;
}

void countUp(const std::string& key) { preferences::set(key, preferences::getInt(key) + 1); }

void countDrivingScene() {
  // isReload stays set after the first count, so later starts of the scene are not counted until
  // it is cleared elsewhere.
  if (!Game::isReload) countUp("SimulationAnalytics");
  Game::isReload = true;
  if (!Game::RepeatGamePlay) return;
  Game::RepeatGamePlay = false;
  // Sends the number of earlier repeats, because the count is raised only afterwards.
  MainController::AnalyticsMultiScreen("User Intention", "Repeat GamePlay",
                                       text(preferences::getInt("RepeatGamePlay")));
  countUp("RepeatGamePlay");
}

// The level of an earlier trip must not set the rules of this one.
void forgetForeignLevel() {
  if (!inSeason()) trip().seasonChapterLevel = nullptr;
  // The week-day data goes only in free drive; other modes keep it.
  if (inFreeDrive()) trip()._gameDataForCareerWeekDays = nullptr;
}

// None when the catalogue has no such route.
Ref<AssetBundleClass> routePackage() {
  const List<Ref<RouteClass>>& routes = MainController::routeInfo->routeClass;
  int id = plan().route_id;
  // The route id is an index into routeClass: with three routes, 0 to 2 are valid. An empty slot
  // or a route without a package also gives null.
  return id >= 0 && id < routes.count() && routes[id] ? routes[id]->object().find<AssetBundleClass>() : nullptr;
}

// The template cache would keep every built-in route that has been driven.
void forgetOtherRoutes() {
  for (const Ref<RouteClass>& route : MainController::routeInfo->routeClass) {
    const Ref<AssetBundleClass> package = route ? route->object().find<AssetBundleClass>() : nullptr;
    // Keeps the package of the current route, and leaves alone those whose link is not under the
    // built-in folder.
    if (!package || package == routePackage() || !package->local_link.starts_with("routes/packages/")) continue;
    forgetTemplates(package->local_link);
  }
}

// A built-in route's package holds a copy of its base, the railway.
void forgetBaseOf(const AssetBundleClass& package) {
  // The base lies one folder up: routes/packages/a becomes routes/a.
  if (package.local_link.starts_with("routes/packages/"))
    forgetTemplates(replaced(package.local_link, "packages/", ""));
}

// The menus' pictures and the last trip's liveries. They return to the GPU when they are next shown.
void freeGpuMemory() {
  constexpr std::size_t loadingPictureBytes = 5'000'000;
  trimGpuTextures("vehicles/", 0);
  // Pictures keep an allowance here because the loading picture is still on show;
  // freeLoadingPicture trims it to 0 after the overlay has gone.
  trimGpuTextures("pictures/", loadingPictureBytes);
  flushAtlas();
}

// While it still shows, the next frame would decode and upload it again.
Sequence freeLoadingPicture() {
  co_await until([] { return !DynamicLoad::instance->container->isActive(); });
  trimGpuTextures("pictures/loading/", 0);
}

std::string routeFailure() { return "route " + text(plan().route_id) + " cannot be loaded"; }

void reportTripStart() {
  GameplayAnalyticsService::CustomModeStatus(AnalyticsProgressionStatus::Start);
  GameplayAnalyticsService::SeasonLogEvent(AnalyticsProgressionStatus::Start);
  GameplayAnalyticsService::ChallengeLogEvent(AnalyticsProgressionStatus::Start);
}

}  // namespace

// The route's package -------------------------------------------------------------------------------------------------

void LoadRouteAssets::onStart() { start(startUp()); }

// The templates of other routes and the unused textures are dropped before
// InstantiateAbsentChapter fetches this route's content, which keeps the peak of memory use down.
// forgetForeignLevel comes before the later steps that read the level.
Sequence LoadRouteAssets::startUp() {
  timeindex = 0;
  routeAssets = nullptr;
  Game::loadRouteAsstes = this;
  forgetForeignLevel();
  MainController::routeInfo->GetTargetStation();
  co_await nextFrame;
  forgetOtherRoutes();
  freeGpuMemory();
  PerformanceSetting();
  co_await warmUpShaders(Conditions::any);
  co_await nextFrame;
  logNote("Available memory: " + text(MemorySetup()) + " MB");
  InstantiateAbsentChapter();
  countDrivingScene();
}

// Takes one of three ways. A downloaded package is loaded by the loader, and LoadedFromLocal
// continues the set-up. A built-in package gives its content at once. With neither, routeAssets
// stays null and placeEssentials abandons the trip.
void LoadRouteAssets::InstantiateAbsentChapter() {
  Ref<AssetBundleClass> package = routePackage();
  AssetBundleDownload& loader = *AssetBundleDownload::instance;
  if (package && loader.checkIfLocal(package)) {
    // Both handlers are added before the load begins, so a result raised during the call is heard
    // too.
    loader.downloadResultEvent.add(this, &LoadRouteAssets::LoadedFromLocal);
    loader.DownloadResultCompletedEvent.add(this, &LoadRouteAssets::AllCompleted);
    loader.loadFromLocal(package, BundleType::Manual);
    return;
  }
  if (package && package->downloadState == DownloadState::built_in) {
    routeAssets = package->builtInContent();
    // The base can go only after the content has been made, since the package copies from it.
    forgetBaseOf(*package);
  }
  start(InstantiateObject(true));
}

void LoadRouteAssets::LoadedFromLocal(const DownloadResultDataNew& _drdn) {
  // The event can report other packages as well; only this route's result may start the set-up.
  if (_drdn.id != routePackage()->id) return;
  // A failed load still starts the pass with a null template, so that placeEssentials gives up the
  // trip and the player is told.
  routeAssets = _drdn.success ? _drdn.asset : nullptr;
  start(InstantiateObject(true));
}

// Without this removal, a later load of the same package would start a second set-up.
void LoadRouteAssets::AllCompleted() {
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &LoadRouteAssets::LoadedFromLocal);
  AssetBundleDownload::instance->DownloadResultCompletedEvent.remove(this, &LoadRouteAssets::AllCompleted);
}

// The start of a trip -------------------------------------------------------------------------------------------------

Sequence LoadRouteAssets::placeEssentials() {
  stationAssets = routeAssets ? routeAssets->find<StationAssets>() : nullptr;
  if (!stationAssets || !stationAssets->common) co_return abandonTrip(routeFailure());
  director().SetEventData();
  co_await until([] { return director().isSelectedEventStarted; });
  // The time limit starts only here, so the wait for the selected event does not count towards it.
  start(watchLoading());

  // Both flags are static and may still be true from an earlier trip. They must be cleared before
  // Gameinstantiator is added, or openTrip would not wait for this trip's set-up.
  InputController::everythingInitialised = Gameinstantiator::isLoaded = false;
  temp = SceneObject::make("Assets_Parent");
  essentials = stationAssets->common->copy(temp);
  essentials->rename("Essentials");
  Game::trackSet = essentials->findBelow<TrackSet>();
  Game::trackSetData = essentials->findBelow<TrackSetData>();
  co_await nextFrame;

  director().TracksetSetUp();
  SceneObject::make("GameInstantor", temp)->add<Gameinstantiator>();
  SceneObject::make("TrackManager", temp)->add<TrackManager>();
  SceneObject::make("TrackChangeTechController", temp)->add<TrackChangeTechController>();
  for (const Ref<Terrain>& terrain : essentials->findAllBelow<Terrain>())
    if (!terrain->object().find<TerrianSettings>()) terrain->object().add<TerrianSettings>();
}

Sequence LoadRouteAssets::openTrip() {
  co_await until([] { return engine() != nullptr; });
  director().Initialized();
  co_await until([] { return Gameinstantiator::isLoaded && InputController::everythingInitialised; });
  ChangeState();
  // Merging comes after the cities of the leg have been copied, as InstantiateObject waits for
  // loadLegScenery first.
  co_await mergeVisibleScenery();
  if (inSeason()) director().EventFired();
  // The view is taken behind the overlay, and a story's opening set up.
  co_await seconds(inSeason() ? 1 : 0.3);

  Shared<GameDataForCareerWeekDays> level = day();
  Ref<SeasonChapterLevel> seasonLevel = trip().seasonChapterLevel;
  bool hasMission = director()._currentEvent != nullptr;
  // A Manual level leaves the overlay to its mission. Without a mission, the overlay is closed
  // here even on a Manual level.
  bool missionClosesOverlay = hasMission && level && level->loadingScreen == LoadingScreen::Manual;
  bool isTradeLevel = seasonLevel && seasonLevel->levelDetailsData.typeOfLevel == TypeOfLevel::TradeLevel;
  if (!missionClosesOverlay) start(DynamicLoad::instance->CloseLoadingScreen(false));
  // A story that starts with its trip decides from when on the player hears it.
  const bool storyListens = inSeason() && hasMission && director()._currentEvent->start_percentage == 0;
  // In season, a mission that starts at 0 percent leaves the camera's listener untouched; one at
  // 20 percent, or any trade level, switches it on here.
  if (!storyListens || isTradeLevel) hub().mainCameraListener->setEnabled(true);
  MainController::soundManager->listener->setEnabled(false);
  gameClock().Init();
  // From here on watchLoading lets the trip run.
  opened = true;
  // A cinematic level gives no levers, so without its mission nothing would ever happen.
  if (level && !hasMission && EndController::isCinematic()) hub().smileyMenuController->reportMenu->ShowMenu(false);
}

// An error in any step of the set-up ends that step's sequence, and the others would wait for it without end.
Sequence LoadRouteAssets::watchLoading() {
  co_await seconds(longestSetUp);
  if (!opened) abandonTrip("its set-up did not finish");
}

void LoadRouteAssets::abandonTrip(const std::string& cause) {
  // Only the first cause is logged and shown, and the trip is left once.
  if (abandoned) return;
  abandoned = true;
  logError("The trip cannot start: " + cause);
  trip().ClearFinalData();
  DynamicLoad::instance->leaveTrip({"trip_failed_title", "trip_failed_text"});
}

Sequence LoadRouteAssets::InstantiateObject(bool _isChange) {
  // Must come before the scenery: loadLegScenery reads stationAssets and puts its pieces under
  // temp, and both are set here.
  if (_isChange) co_await placeEssentials();
  // The co_return in placeEssentials ends only that sequence, so the failure has to be tested
  // here.
  if (abandoned) co_return;
  co_await loadLegScenery();
  if (_isChange) co_await openTrip();

  // Holds until the first station stop is counted, so passes for later legs report no new start.
  // tripDuration receives the game time of the start here, not a length.
  if (StationStopController::stationStoppedCount == 0) {
    trip().tripDuration = static_cast<float>(gameTime());
    co_await nextFrame;
    reportTripStart();
  }
  // Runs after the new cities are in place, so assets they share with unloaded ones are still in
  // use and stay.
  releaseUnusedAssets();
  if (_isChange) start(freeLoadingPicture());
  AnalyticsForNewSeason();
}

void LoadRouteAssets::AnalyticsForNewSeason() {
  if (inFreeDrive()) countUp("custom_modeCount");
  if (inCareer()) countUp("careerModeCount");
  if (inSeason()) countUp("seasonChapterCount");
}

// Detail and light ----------------------------------------------------------------------------------------------------

int LoadRouteAssets::LevelIndex() {
  const SeasonCareerData& progress = *MainController::seasonCareerData;
  bool isHeaviestLevel = inSeason() && progress.chapterSelection == 0 && progress.levelSelection == 6;
  // The memory is measured at each call, and loadCity calls this once per city, so two cities of
  // one leg can get different levels.
  return graphics().empty() || isHeaviestLevel ? 0 : detailLevel(graphics()[0].graphicsLevel, MemorySetup());
}

int LoadRouteAssets::detailLevel(int quality, int freeMegabytes) {
  // Quality 3 gives 0 with 900 MB free, 2 with 1500 MB and 3 with 2500 MB. Quality 0 or 1 gives 0
  // whatever the memory, so 1 is never returned.
  if (quality < 2 || freeMegabytes < 1000) return 0;
  return freeMegabytes < 2000 ? 2 : quality;
}

int LoadRouteAssets::MemorySetup() { return device::freeMemory(); }

void LoadRouteAssets::PerformanceSetting() {
  // Without graphics settings this becomes 1 by day and 0 at night.
  timeindex = graphics().empty() ? !isNight() : graphics()[0].graphicsLevel;
  if (graphics().empty()) return;
  bool shadowsWanted = graphics().count() > 1 && graphics()[1].graphicsLevel != 0;
  // By day, either the second setting or a quality above 1 is enough for shadows; at night they
  // are off whatever the settings say.
  setShadowsOn(!isNight() && (shadowsWanted || graphics()[0].graphicsLevel > 1));
}

void LoadRouteAssets::ChangeState() {
  // The keyword is also cleared by day, so a material left lit by a night trip goes dark again.
  for (const Asset<Material>& material : nightMaterials) material->setKeyword("_EMISSION", isNight());
}
