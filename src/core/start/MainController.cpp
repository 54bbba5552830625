/*
 * Defines the game's globals, creates the records, loads and saves them, and runs the first
 * start-up stage. The records are created while the program initialises its static data, so they
 * exist before onStart. The first stage then makes the save services, reads their passwords and
 * loads the records. Loading and saving skip whatever is null, which lets the same methods serve
 * before and after the second stage has made the permits. The cheats at the end change these same
 * shared records.
 */
#include "core/start/MainController.h"

#include "career/CareerGenerationData.h"
#include "content/AllAssetManager.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/delivery/AssetInstaller.h"
#include "core/records/BuilderData.h"
#include "core/records/CategorygameData.h"
#include "core/records/DriverData.h"
#include "core/records/ExpressDataStored.h"
#include "core/records/GameRunningData.h"
#include "core/records/OptionsData.h"
#include "core/records/PlayerData.h"
#include "core/records/PropsData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/records/SeasonData.h"
#include "core/records/StoreData.h"
#include "core/records/TrainAllLoyaltyData.h"
#include "core/saves/PlayerNotices.h"
#include "core/saves/SavedRecord.h"
#include "core/texts/FeatureManager.h"
#include "core/texts/LocalizationManager.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/RDataTVQ.h"
#include "core/wallet/bdtCLS.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/shed/TrainBuilderObjectPalcement.h"
#include "platform/services/Preferences.h"
#include "platform/services/PreferencesFile.h"
#include "services/ServiceComponents.h"
#include "stage/GameData.h"
#include "store/goals/Achievement_reward_data.h"
#include "store/permits/PermitController.h"
#include "trip/TripTimingData.h"
#include "ui/Menu.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/BackgroundManager.h"

DESCRIPTION(MainController, Component, gameMode, FreeMode, SeasonFinished, Logger)

// The globals ---------------------------------------------------------------------------------------------------------

Shared<PlayerData> MainController::playerdata;
// These pointers are filled by createGlobals, which runs from an initialiser further down. The
// objects start with their default contents, and the saved values arrive only with
// DeSerializedData.
Shared<BuilderData> MainController::builderData;
Shared<OptionsData> MainController::optionData;
Shared<DriverData> MainController::driverData;
Shared<CategorygameData> MainController::categorygameData;
Shared<GameRunningData> MainController::gameRunningData;
Shared<StoreData> MainController::storeData;
Shared<SeasonData> MainController::PassData;
Shared<PropsData> MainController::propsData;
Shared<RouteNetworkData> MainController::routeNetworkData;
Shared<TrainAllLoyaltyData> MainController::trainAllLoyaltyData;
Shared<SeasonCareerData> MainController::seasonCareerData;
Shared<CareerGenerationData> MainController::careerGenerationData;
Shared<Achievement_reward_data> MainController::achievement_reward_data;
Shared<ExpressDataStored> MainController::expressDataStored;
Shared<GameData> MainController::_gameData;
Shared<TripTimingData> MainController::_tripTimingData;
Shared<GamePlayTripData> MainController::_gamePlayTripData;
Shared<bdt::bdtCLS> MainController::bdt;
Shared<RDataTVQ::RDataTVQFInal> MainController::rDataTVQ;

// createGlobals leaves the Ref fields from here on untouched. The first stage fills the save and
// asset services, and the second stage fills the later services and the catalogues. Code that can
// run between the two must check for null, as InAppUpdateFunction does.
Ref<MainController> MainController::instance;
Ref<AllAssetManager> MainController::allAssetManager;
Ref<SaveTextFile> MainController::saveTextFile;
Ref<SaveTextFileOld> MainController::saveTextFileOld;
Ref<AssetInstaller> MainController::assetInstaller;
Ref<LocalizationManager> MainController::localizationManager;
Ref<AssetBundleClass> MainController::GameInfoAssetBundle;
Ref<PermitController> MainController::permitController;
Ref<PlatformServicesManager> MainController::platformServicesManager;
Ref<GameService> MainController::gameService;
Ref<PlayerDetails> MainController::playerDetails;
Ref<PlayerHistory> MainController::playerHistory;
Ref<SoundManager> MainController::soundManager;
Ref<MenuAudioSource> MainController::_menuAudioSource;
Ref<LocalNotification> MainController::_localNotification;
Ref<AppAnalyticsService> MainController::_appAnalyticsService;
Ref<CrashReportService> MainController::_crashReportService;
Ref<GameplayAnalyticsService> MainController::_gameplayAnalyticsService;
Ref<AttributionService> MainController::_attributionService;
Ref<InGameReviewManager> MainController::_inGameReviewManager;
Ref<InappUpdate> MainController::_inAppUpdateManager;
Ref<RemoteConfigAnalytics> MainController::_remoteConfigAnalytics;
Ref<SeasonPassData> MainController::seasonPassData;
Ref<StoreProductDetails> MainController::_storeProductDetails;
Ref<CardPackAvailability> MainController::_cardPackAvailability;
Ref<EventSystemManager> MainController::_eventSystemManager;
Ref<AdScript> MainController::adObject;
Ref<MainMenuScreenController> MainController::mainMenuScreenController;
Ref<Achievements> MainController::achievements;
Ref<EngineInfo> MainController::engineInfo;
Ref<ConditionInfo> MainController::conditionInfo;
Ref<Routeinfo> MainController::routeInfo;
Ref<PayLoadInfo> MainController::payloadInfo;
Ref<CoachInfo> MainController::coachInfo;
Ref<CareerInfo> MainController::careerInfo;
Ref<AnnouncementInfo> MainController::announcementInfo;
Ref<SkinInfo> MainController::skinInfo;
Ref<PropsInfo> MainController::propsInfo;
Ref<TrainFaultsInfo> MainController::trainFaultsInfo;
Ref<ExpressInfos> MainController::expressInfo;
Ref<SeasonInfo> MainController::seasonInfo;
// Filled by takeCatalogues from the objects below the engine and coach catalogues, and empty until
// then.
List<Ref<TrainBuilderRequirements>> MainController::engineBuilderData, MainController::coachBuilderData;

namespace {

// The fold over the comma operator works from left to right, so the records are constructed in the
// order in which createGlobals lists them. Each global is given a new object, whatever it held
// before.
template <class... Records>
void createAll(Shared<Records>&... records) {
  ((records = Shared<Records>::make()), ...);
}

// Exists only for its side effect. It must stay below the definitions above: dynamic
// initialisation within one source file follows the order of definition, so placed higher it could
// fill pointers that have not been initialised yet.
const bool created = (MainController::createGlobals(), true);

}  // namespace

void MainController::createGlobals() {
  // A new saved record must be added here, and to the loading and saving lists below as well.
  // Those skip a null pointer without a word, so a record forgotten here would simply not be
  // loaded.
  createAll(propsData, storeData, PassData, driverData, playerdata, optionData, builderData, gameRunningData,
            routeNetworkData, categorygameData, trainAllLoyaltyData, careerGenerationData, achievement_reward_data,
            seasonCareerData, expressDataStored, _gameData, _tripTimingData, _gamePlayTripData, bdt, rDataTVQ);
  // The flags and counters are reset together with the records, so that nothing of an earlier run
  // shows through when this is called again.
  gamePlayScreen = ::GamePlayScreen::MainMenu;
  endResult = gameplayed = session = 0;
  isOrvelAcceleration = isTestingDriving = appAnalyticsReady = false;
  RDataTVQ::RDataTVQFInal::sIndex = 0;
}

// Saved records -------------------------------------------------------------------------------------------------------

void MainController::DeSerializedData() {
  // Marks a deletion that is done once per set of preferences. While the value is 0, the category
  // reward save is removed under its plain name and under that name with "2020" appended. The
  // value then becomes 1 and later loads skip the block.
  constexpr const char* key = "CategoryRewardDataTVQRetry";
  if (preferences::getInt(key) == 0) {
    std::string name = nameOf(SaveGameEnum::CategoryRewardDataTVQ_New_2023);
    SerializationKestrova::deleteSaveData(name);
    SerializationKestrova::deleteSaveData(name + "2020");
    preferences::set(key, 1);
  }
  // The deletion above has to come before these loads, or the category rewards would be read from
  // the save that is about to go. Each record is checked for null separately, so one that is
  // missing does not stop the others.
  if (playerdata) playerdata->DeSerializedPlayerData();
  if (storeData) storeData->StoreDeSerialized();
  if (categorygameData) categorygameData->DeSerializedCategoryRewardData();
  if (optionData) optionData->DeSerializeOptionData();
  if (achievement_reward_data) achievement_reward_data->DeSerializedAchievementData();
  if (driverData) driverData->DeSerializedDriverData();
  if (careerGenerationData) careerGenerationData->DeSerializedCareerGenerationData();
  if (routeNetworkData) routeNetworkData->DeSerializedrouteNetworkDataData();
  if (trainAllLoyaltyData) trainAllLoyaltyData->DeSerializedTrainData();
  if (builderData) builderData->DeSerializedBuilderData();
  if (gameRunningData) gameRunningData->DeSerializedGameRunningDataData();
  if (propsData) propsData->DeSerializedPropsData();
  // Still null in the first stage, so the permits are first read by the load that follows
  // makeServices.
  if (permitController) permitController->PermitDeserialize();
  if (seasonCareerData) seasonCareerData->DeSerializedSeasonCareerData();
}

void MainController::SerializedData(bool isDeserialize) {
  // All records are written inside one saveTogether group. The callback captures nothing that
  // outlives the call, and the records themselves are reached through the static fields.
  saveTogether([&] {
    if (playerdata) playerdata->SerializedPlayerData();
    if (storeData) storeData->StoreSeriallized();
    if (categorygameData) categorygameData->SerializedCategoryRewardData();
    if (optionData) optionData->SerializedOptionsData();
    if (achievement_reward_data) achievement_reward_data->SerializedAchievementData();
    if (trainAllLoyaltyData) trainAllLoyaltyData->SerializedTrainData();
    if (careerGenerationData) careerGenerationData->SerializedCareerGenerationData();
    if (builderData) builderData->SerializedBuilderData();
    if (routeNetworkData) routeNetworkData->SerializedrouteNetworkDataData();
    // A save made before the second stage leaves the permits out, because there is no controller
    // to ask yet.
    if (permitController) permitController->PermitSerialize();
    if (gameRunningData) gameRunningData->SerializedGameRunningDataData();
    if (propsData) propsData->SerializedPropsData();
    if (seasonCareerData) seasonCareerData->SerializedSeasonCareerData();
  });
  // Reading back stands outside the group, after all records have been handed over. It replaces
  // what is in memory with what was saved; onQuit passes false, as nothing needs the records
  // afterwards.
  if (isDeserialize) DeSerializedData();
}

// The first stage -----------------------------------------------------------------------------------------------------

void MainController::onStart() { start(firstStage()); }

// Pauses once, for a frame, and then runs to its end in one go. Other components therefore find
// instance and the services still null during the first frame, but never see a stage that is half
// done between two frames.
Sequence MainController::firstStage() {
  keepNotes(false);
  co_await nextFrame;
  // Set before the try block, so the controller can be reached even when the rest of the stage
  // fails.
  instance = this;
  // Deduces the service type from the global, as the lambda of the same name in makeServices does.
  auto make = [this]<class Service>(const char* name, Ref<Service>& global) {
    global = SceneObject::make(name, object())->template add<Service>();
  };
  try {
    SceneObject::make("FrameRateManager", object())->add<FrameRateManager>();
    make("AllAssetManager", allAssetManager);
    make("SaveTextFile", saveTextFile);
    make("SaveTextFileOld", saveTextFileOld);
    SceneObject::make("PermissionStatus", object())->add<PermissionCheckingStatus>();
    make("AssetInstaller", assetInstaller);
    // Looked up rather than created: the scene must already contain an object with this name.
    localizationManager = findObject("LocalizationManager")->find<LocalizationManager>();
    // Both passwords are read before DeSerializedData, since the records are loaded from the saves
    // right afterwards.
    saveTogether([&] {
      saveTextFile->ReadPassword();
      saveTextFileOld->ReadPassword();
    });
    // New preferences beside an existing player save mean that the settings were lost, whereas a
    // real first start has neither. The test comes before the load, which writes a preference of
    // its own.
    if (preferences::startedAnew() && saveTextFile->exists(saveFileName(SaveGameEnum::PlayerDataTVQ_New)))
      tellPlayer({"settings_lost", "settings_lost_text"});
    DeSerializedData();
  } catch (const std::exception& error) {
    // The steps after the one that threw are skipped, and the globals they would have set stay
    // null. What was made earlier is kept.
    DeleteAllDataAgain();
    FeatureManager::SendEmail(error.what());
  }
}

// Small operations ----------------------------------------------------------------------------------------------------

void MainController::DestoryTrainBuilderItems() {
  // A reference to the static field, not a copy, so that setting it to null below clears the
  // global itself.
  Ref<TrainBuilderScreenController>& garage = TrainBuilderScreenController::_trainBuilderScreenController;
  // The garage controller stands for the whole group: without it, the background and the common
  // pop-up are left alone too.
  if (!garage) return;
  if (garage->buildingGarage) garage->buildingGarage->object().destroy();
  if (BackgroundManager::_backgroundManager) BackgroundManager::_backgroundManager->object().destroy();
  if (CommonPop::_commonPopController) overlay().object().destroy();
  garage->object().destroy();
  // The pointers are cleared only after their objects have been destroyed, since they are needed
  // to reach them. MenuController calls this each time it sets up the menu, and with the garage
  // null the next call returns at once.
  garage = nullptr;
  BackgroundManager::_backgroundManager = nullptr;
  CommonPop::_commonPopController = nullptr;
}

void MainController::InAppUpdateFunction() {
  // The update service comes from the second stage; a call before that does nothing.
  if (_inAppUpdateManager) _inAppUpdateManager->Initialized();
}

// Needs the second stage to have run, because it uses the wallet service and both vehicle
// catalogues. Unlike SeasonFinished, it saves its builder changes itself.
void MainController::FreeMode() {
  auto buy = [](const Ref<TrainBuilderRequirements>& vehicle) {
    Shared<BuilderDataValue> value = builderData->GetBuilderData(vehicle->id);
    // A catalogue vehicle without a builder record is passed over, and no record is created for
    // it.
    if (!value) return;
    builderData->setBlueprints(vehicle->id, truncated(vehicle->totalBlueprint));
    // Iterates by reference, so the flags change in the stored record; a copy of each step would
    // lose them.
    for (BuilderRequirementData& step : value->_builderRequirementData) step.bought = true;
  };
  // Groups the credit with the builder save. The builder data is written once after both loops,
  // not once per vehicle.
  saveTogether([&] {
    playerDetails->Credit_System(10000, 1000, 0, 0, true);
    for (const Ref<EngineClass>& engine : engineInfo->engineClass) buy(engine->_builderRequirements);
    for (const Ref<CoachClass>& coach : coachInfo->coachClass) buy(coach->_builderRequirements);
    builderData->SerializedBuilderData();
  });
}

// Changes the records in memory only. They reach the save with the next SerializedData, at the
// latest when the game quits normally.
void MainController::SeasonFinished() {
  for (CareerSeasonChapter& chapter : seasonCareerData->careerSeasonChapters)
    for (const Shared<CareerSeasonLevel>& level : chapter.seasonLevel) {
      // The loop's const applies to the pointer, not to the level it points to, so the shared
      // level itself is changed. It is marked as claimed as well as finished.
      level->state_Chapter_Level = State_Chapter_Level::finished;
      level->isClaimed = true;
    }
}
