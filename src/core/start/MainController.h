// The game's root object, which lives from the first scene to the end and holds the main canvas and all services. Its
// static fields are the game's globals: saved records, wallet, catalogues and services. Records exist from the start;
// the rest is created in two stages, in the first scene and in the menu.
#pragma once

#include "platform/platform.h"

class AdScript;
class Achievement_reward_data;
class Achievements;
class AllAssetManager;
class AnnouncementInfo;
class AppAnalyticsService;
class AssetBundleClass;
class AssetInstaller;
class AttributionService;
class BuilderData;
class CardPackAvailability;
class CareerGenerationData;
class CareerInfo;
class CategorygameData;
class CoachInfo;
class ConditionInfo;
class CrashReportService;
class DriverData;
class EngineInfo;
class EventSystemManager;
class ExpressDataStored;
class ExpressInfos;
class GameData;
class GamePlayTripData;
class GameplayAnalyticsService;
class GameRunningData;
class GameService;
class InappUpdate;
class InGameReviewManager;
class LocalizationManager;
class LocalNotification;
class MainMenuScreenController;
class MenuAudioSource;
class OptionsData;
class PayLoadInfo;
class PermitController;
class PlatformServicesManager;
class PlayerData;
class PlayerDetails;
class PlayerHistory;
class PropsData;
class PropsInfo;
class RemoteConfigAnalytics;
class Routeinfo;
class RouteNetworkData;
class SaveTextFile;
class SaveTextFileOld;
class SeasonCareerData;
class SeasonData;
class SeasonInfo;
class SeasonPassData;
class SkinInfo;
class SoundManager;
class StoreData;
class StoreProductDetails;
class TrainAllLoyaltyData;
class TrainBuilderRequirements;
class TrainFaultsInfo;
class TripTimingData;
namespace bdt {
class bdtCLS;
}
namespace RDataTVQ {
class RDataTVQFInal;
}

ENUM(GamePlayScreen, MainMenu, GamePlayScreen)

class MainController : public Component {
 public:
  // Saved records
  static Shared<PlayerData> playerdata;
  static Shared<BuilderData> builderData;
  static Shared<OptionsData> optionData;
  static Shared<DriverData> driverData;
  static Shared<CategorygameData> categorygameData;
  static Shared<GameRunningData> gameRunningData;
  static Shared<StoreData> storeData;
  static Shared<SeasonData> PassData;
  static Shared<PropsData> propsData;
  static Shared<RouteNetworkData> routeNetworkData;
  static Shared<TrainAllLoyaltyData> trainAllLoyaltyData;
  static Shared<SeasonCareerData> seasonCareerData;
  static Shared<CareerGenerationData> careerGenerationData;
  static Shared<Achievement_reward_data> achievement_reward_data;
  static Shared<ExpressDataStored> expressDataStored;

  // The trip
  static Shared<GameData> _gameData;
  static Shared<TripTimingData> _tripTimingData;
  static Shared<GamePlayTripData> _gamePlayTripData;

  // Money
  static Shared<::bdt::bdtCLS> bdt;
  static Shared<RDataTVQ::RDataTVQFInal> rDataTVQ;

  // Made in the first scene
  static Ref<MainController> instance;
  static Ref<AllAssetManager> allAssetManager;
  static Ref<SaveTextFile> saveTextFile;
  static Ref<SaveTextFileOld> saveTextFileOld;
  static Ref<AssetInstaller> assetInstaller;
  static Ref<LocalizationManager> localizationManager;
  static Ref<AssetBundleClass> GameInfoAssetBundle;

  // Made when the menu first starts
  static Ref<PermitController> permitController;
  static Ref<PlatformServicesManager> platformServicesManager;
  static Ref<GameService> gameService;
  static Ref<PlayerDetails> playerDetails;
  static Ref<PlayerHistory> playerHistory;
  static Ref<SoundManager> soundManager;
  static Ref<MenuAudioSource> _menuAudioSource;
  static Ref<LocalNotification> _localNotification;
  static Ref<AppAnalyticsService> _appAnalyticsService;
  static Ref<CrashReportService> _crashReportService;
  static Ref<GameplayAnalyticsService> _gameplayAnalyticsService;
  static Ref<AttributionService> _attributionService;
  static Ref<InGameReviewManager> _inGameReviewManager;
  static Ref<InappUpdate> _inAppUpdateManager;
  static Ref<RemoteConfigAnalytics> _remoteConfigAnalytics;
  static Ref<SeasonPassData> seasonPassData;
  static Ref<StoreProductDetails> _storeProductDetails;
  static Ref<CardPackAvailability> _cardPackAvailability;
  static Ref<EventSystemManager> _eventSystemManager;
  static Ref<AdScript> adObject;
  static Ref<MainMenuScreenController> mainMenuScreenController;
  static Ref<Achievements> achievements;

  // Catalogues, taken from their templates when the menu first starts
  static Ref<EngineInfo> engineInfo;
  static Ref<ConditionInfo> conditionInfo;
  static Ref<Routeinfo> routeInfo;
  static Ref<PayLoadInfo> payloadInfo;
  static Ref<CoachInfo> coachInfo;
  static Ref<CareerInfo> careerInfo;
  static Ref<AnnouncementInfo> announcementInfo;
  static Ref<SkinInfo> skinInfo;
  static Ref<PropsInfo> propsInfo;
  static Ref<TrainFaultsInfo> trainFaultsInfo;
  static Ref<ExpressInfos> expressInfo;
  static Ref<SeasonInfo> seasonInfo;
  static List<Ref<TrainBuilderRequirements>> engineBuilderData, coachBuilderData;

  // Flags and counters
  static inline ::GamePlayScreen gamePlayScreen = ::GamePlayScreen::MainMenu;  // in the menus, or on a trip
  static inline int endResult = 0;                                             // how the last trip ended
  static inline int gameplayed = 0, session = 0;
  static inline bool isOrvelAcceleration = false;  // the developers' key U: the train answers its levers at once
  static inline bool isTestingDriving = false, appAnalyticsReady = false;

  std::string gameMode;  // the part of the menu that the player last entered

  // Fresh records for a new run of the game.
  static void createGlobals();

  // Loads all saved records.
  static void DeSerializedData();
  static void SerializedData(bool isDeserialize);

  // The second stage, once in a run.
  void SecondStart();
  static void AdScriptInit();
  static void OptionQuality();

  // Destroys the menu objects that are kept while the garage is open.
  static void DestoryTrainBuilderItems();
  static void InAppUpdateFunction();
  // Called after a failed start. Deliberately empty: damaged saves were set aside when read, and the rest are sound.
  static void DeleteAllDataAgain() {}
  static void AnalyticsScreen(const std::string& /*screenType*/, const std::string& /*currentScreenName*/) {}
  static void AnalyticsMultiScreen(const std::string& /*screenType*/, const std::string& /*currentName*/,
                                   const std::string& /*NextScreen*/) {}

  // Developer cheats, to be bound to a control.
  void FreeMode();        // grants money and every train
  void SeasonFinished();  // finishes every level
  void Logger(const std::string& S) { logNote("_" + S + "_"); }

  DESCRIBED(MainController)

 protected:
  void onCreated() override { object().surviveSceneChanges(); }
  void onStart() override;
  void onQuit() override { SerializedData(false); }

 private:
  Sequence firstStage();
  void makeServices();
  void takeCatalogues();
};
