// The second start-up stage, run when the menu first opens: creates the remaining services and the catalogues, then
// reloads the records so that they can be compared with the catalogues.
#include "core/start/MainController.h"
#include "content/AllAssetManager.h"
#include "content/AnnouncementInfo.h"
#include "content/CareerInfo.h"
#include "content/CoachInfo.h"
#include "content/ConditionInfo.h"
#include "content/EngineInfo.h"
#include "content/ExpressInfos.h"
#include "content/PayLoadInfo.h"
#include "content/PropsInfo.h"
#include "content/SeasonInfo.h"
#include "content/SkinInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/records/OptionsData.h"
#include "core/records/PlayerData.h"
#include "core/records/SeasonData.h"
#include "core/saves/PlayerNotices.h"
#include "core/saves/SaveTextFile.h"
#include "core/start/MenuController.h"
#include "core/texts/FeatureManager.h"
#include "core/wallet/PlayerDetails.h"
#include "events/EventSystemManager.h"
#include "garage/TrainBuilderRequirements.h"
#include "network/cities/Routeinfo.h"
#include "platform/assets/Package.h"
#include "platform/drawing/Quality.h"
#include "platform/services/PreferencesFile.h"
#include "presentation/SoundManager.h"
#include "services/ServiceComponents.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/GameData.h"
#include "store/StoreServices.h"
#include "store/goals/Achievements.h"
#include "store/packs/StorePack.h"
#include "store/pass/SeasonPassData.h"
#include "store/permits/PermitController.h"
#include "trains/faults/TrainFaultsInfo.h"
#include "ui/Menu.h"
#include "ui/UIManager.h"

// Runs in a fixed order: password, services, catalogues, then the second load. The first load
// still uses the password read in the first stage and skips the permits, because permitController
// is null until makeServices. The second load includes them.
void MainController::SecondStart() {
  try {
    DeSerializedData();
    // Each save file finishes its migration before its password is read again, so that the second
    // load works with the password that results.
    for (SaveFiles* files : std::initializer_list<SaveFiles*>{saveTextFile.get(), saveTextFileOld.get()}) {
      files->FinishPasswordMigration();
      files->ReadPassword();
    }
    makeServices();
    takeCatalogues();
    // The player record is replaced, so the second load fills a fresh object. The other records
    // are loaded again into the objects they already have.
    playerdata = Shared<PlayerData>::make();
    DeSerializedData();
    // The season pass record is not among those that DeSerializedData loads, so it needs its own
    // call.
    PassData->SeasonPassDeSerialized();
    if (!preferences::isFileReadable()) tellPlayer({"save_unreadable", "save_unreadable_text", {"saved_settings"}});
    AdScriptInit();
    playerDetails->CreditGemsSystem(0, true, true, true);
    playerDetails->CreditCoinSystem(0, true, true, true);
    engineInfo->Init();
    MarketingAnalyticsService::instance->Initialize();
    start(menu().Init());
    Package::clearCache();
    OptionQuality();
  } catch (const std::exception& error) {
    // An exception above skips the rest of the stage, but services and catalogues already assigned
    // stay in place. The saves are not deleted here, and the error text is sent on.
    DeleteAllDataAgain();
    FeatureManager::SendEmail(error.what());
  }
}

void MainController::makeServices() {
  // The component type is deduced from the global passed in, so the field's declared type decides
  // which service is added.
  auto make = [this]<class Service>(const char* name, Ref<Service>& global) {
    global = SceneObject::make(name, object())->template add<Service>();
  };
  // Returns the spawned object rather than a component, because one template can carry several
  // services, as the store's does.
  auto placeBelow = [this](const char* path, const char* name) {
    Ref<SceneObject> service = spawn(path, object());
    service->rename(name);
    return service;
  };
  // This one is not renamed: MenuController looks for an object called "PermitManager(Clone)" when
  // the global is empty, and another name would break that search.
  permitController = spawn("Assets/PermitManager", object())->find<PermitController>();
  make("PlatformServicesManager", platformServicesManager);
  make("GameService", gameService);
  make("PlayerDetails", playerDetails);
  make("PlayerHistory", playerHistory);
  soundManager = placeBelow("Tvq_Info/SoundManager", "SoundManager")->find<SoundManager>();
  _localNotification = placeBelow("Tvq_Info/LocalNotification", "LocalNotification")->find<LocalNotification>();
  make("AppAnalyticsService", _appAnalyticsService);
  make("CrashReportService", _crashReportService);
  make("GameplayAnalyticsService", _gameplayAnalyticsService);
  make("InGameReviewManager", _inGameReviewManager);
  make("AttributionService", _attributionService);
  make("RemoteConfigAnalytics", _remoteConfigAnalytics);
  make("InappUpdate", _inAppUpdateManager);
  object().add<MainThreadTrackingSystem>();
  achievements = placeBelow("Tvq_Info/Achievements", "Achievements")->find<Achievements>();
  seasonPassData = placeBelow("Tvq_Info/SeasonPass", "SeasonPass")->find<SeasonPassData>();
  Ref<SceneObject> store = placeBelow("Tvq_Info/StoreProductsDetails", "StoreProductsDetails");
  _storeProductDetails = store->find<StoreProductDetails>();
  _cardPackAvailability = store->find<CardPackAvailability>();
  SceneObject::make("EventAnalyticsService", object())->add<EventAnalyticsService>();
  SceneObject::make("MarketingAnalyticsService", object())->add<MarketingAnalyticsService>();
  _storeProductDetails->Init();
  _menuAudioSource = placeBelow("Tvq_Info/MenuAudioSource", "MenuAudioSource")->find<MenuAudioSource>();
  // Spawned without a parent, so it must be kept across scenes by itself. The services above hang
  // below this object, which already survives scene changes.
  spawn("Modules/CanvasMessageWindow")->surviveSceneChanges();
  _eventSystemManager = placeBelow("Assets/EventManager", "EventManager")->find<EventSystemManager>();
}

void MainController::takeCatalogues() {
  // The enum value is used directly as the index into Infos, so the order of that list must match
  // AssetBundleType. The catalogue's type again comes from the global.
  auto take = []<class Catalogue>(AssetBundleType kind, Ref<Catalogue>& global) {
    global = allAssetManager->Infos[static_cast<int>(kind)]->template find<Catalogue>();
  };
  take(AssetBundleType::route, routeInfo);
  take(AssetBundleType::engine, engineInfo);
  take(AssetBundleType::career, careerInfo);
  take(AssetBundleType::coach, coachInfo);
  take(AssetBundleType::payLoad, payloadInfo);
  take(AssetBundleType::condition, conditionInfo);
  take(AssetBundleType::announcement, announcementInfo);
  take(AssetBundleType::skin, skinInfo);
  take(AssetBundleType::props, propsInfo);
  take(AssetBundleType::express, expressInfo);
  take(AssetBundleType::trainfault, trainFaultsInfo);
  take(AssetBundleType::Season, seasonInfo);
  // Both lists are gathered from catalogues taken above, so these lines must follow the calls for
  // engine and coach.
  engineBuilderData = engineInfo->object().findAllBelow<TrainBuilderRequirements>(Among::all);
  coachBuilderData = coachInfo->object().findAllBelow<TrainBuilderRequirements>(Among::all);
  // Uses the controller spawned in makeServices, which is why SecondStart calls that method first.
  permitController->addForCatalogues();
}

// Must run after makeServices, which adds the marketing service passed on below. The flag is
// cleared before the work starts, so a later call returns at once, even if this one failed
// halfway.
void MainController::AdScriptInit() {
  if (!AdScript::adscriptInit) return;
  AdScript::adscriptInit = false;
  Ref<SceneObject> object = spawn("Assets/AdObject");
  object->surviveSceneChanges();
  adObject = object->find<AdScript>();
  adObject->AdInitStart(MarketingAnalyticsService::instance);
}

// The first graphics entry sets the quality level. The second is read only as a wish for shadows
// and counts as 0 when it is absent. Without options or entries, the quality stays as it is.
void MainController::OptionQuality() {
  if (!optionData || optionData->graphicsData.empty()) return;
  const List<GraphicsData>& graphics = optionData->graphicsData;
  int level = graphics[0].graphicsLevel, wanted = graphics.count() > 1 ? graphics[1].graphicsLevel : 0;
  setQuality(level);
  // Both ends count as day. At timer 12, levels 1 and 0 give no shadows, levels 1 and 1 give
  // shadows, and a single level 2 gives them too. At timer 21 all three cases have none.
  bool isDay = _gameData->timer >= 6 && _gameData->timer <= 20;
  setShadowsOn((wanted != 0 || level >= 2) && isDay);
}
