/*
 * Turns the finished plan into a running trip. A press on the next button goes through StartGame,
 * which sets the game mode, to Begin. Begin completes the plan, copies what the trip needs into
 * the shared trip data, updates the counters and opens the game scene as its last step.
 */
#include "freedrive/setup/DriveLocoController.h"

#include "content/EngineInfo.h"
#include "content/delivery/AssetInstaller.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/DriverData.h"
#include "core/start/MainController.h"
#include "freedrive/setup/DriveRouteController.h"
#include "freedrive/setup/DriveScreenController.h"
#include "network/cities/Routeinfo.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"

using stage::plan;

using namespace screens;

void DriveLocoController::TripPlayStatus() {
  EditableButton& button = *overlay().nextB;
  button.buttonText->text = translated("START TRIP");
  show(button.reasonCanvasGroup, false);
}

void DriveLocoController::onNextButtonPressed() {
  // A press during a download does nothing, and the player has to press again afterwards.
  if (MainController::assetInstaller->downloadstate != AssetDownloadState::Downloading) StartGame(ShowAds::Nothing);
}

void DriveLocoController::StartGame(ShowAds showCustomAds) {
  MainController::playerdata->_showAdsType = showCustomAds;
  Game::gamemode = GameMode::custom_mode;
  playSound(soundType::click);
  Begin();
}

void DriveLocoController::Begin() {
  GamePlayTripData& running = *MainController::_gamePlayTripData;
  // A custom trip can be extended after its last station, and started at any stop.
  stopPlan::endAtLastStop(plan().StationList);
  // The toggle counts only while its card is active. showTripOptions switches the card off for
  // trains without passengers, but the toggle can still be on.
  stopPlan::planChainPull(plan().StationList, alarmChain->object().isActive() && alarmChain->toggle->isOn());
  DriveScreenController::instance->_driveRouteController->IsSelect();
  // The engine is taken from the first stop, so the plan must hold at least one.
  running.engineClass = MainController::engineInfo->GetEngineClass(plan().StationList[0]->engineId);
  running.sampleTimer = plan().timer;
  running.SkipStationHandle();
  plan().route_id = MainController::routeInfo->routeIdReturn(0);
  // Such an engine overrides the player's own choice of one or two.
  if (running.engineClass->alwaysDoubleHeading) plan().is_DoubleEngine = true;
  // Twin sections and train sets look the same from both ends, and each unit has only one cab.
  if (running.engineClass->alwaysDoubleHeading || IsEngleOnly()) plan().direction = SideDetection::Front;

  UIManager::_adsupport = AdSupport::None;
  MainController::gamePlayScreen = GamePlayScreen::GamePlayScreen;
  ++MainController::gameplayed;
  ++MainController::session;
  MainController::driverData->SerializedDriverData();
  MainController::AnalyticsScreen("Drive", "GameStart");
  GameplayAnalyticsService::CustomModeEvent();

  MainController::assetInstaller->GetAssetDownloadData();
  // Comes last, when the plan, the trip data and the counters are already set for the new scene.
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::GAME, false);
}
