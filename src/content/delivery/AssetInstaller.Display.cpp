// What the player sees of the queue: the progress widget, the closing pop-up, and each package's name and icon.
#include "content/delivery/AssetInstaller.h"

#include "career/GameDataForCareerWeekDays.h"
#include "content/AllAssetManager.h"
#include "content/AnnouncementInfo.h"
#include "content/CareerInfo.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/PayLoadInfo.h"
#include "content/PropsInfo.h"
#include "content/SeasonInfo.h"
#include "content/delivery/DownloadInstance.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/utilities/CommonFunctions.h"
#include "garage/TrainBuilderRequirements.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/network/RailNetworkScreenController.h"
#include "network/cities/Routeinfo.h"
#include "platform/interface/Tweens.h"
#include "platform/text/Unicode.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"
#include "ui/widgets/myColors.h"

using stage::day;

using namespace screens;

namespace {

constexpr float detailFadeTime = 0.3f, blinkTime = 0.5f;

bool isGarage(ScreenNames screen) { return screen == ScreenNames::TrainBuilder || screen == ScreenNames::builder; }

Ref<DownloadLoadingItem> widgetOf(ScreenNames screen) {
  Ref<TrainBuilderScreenController> garage = TrainBuilderScreenController::_trainBuilderScreenController;
  if (isGarage(screen)) return garage ? garage->downloadWidget() : nullptr;
  if (screen == ScreenNames::railNetwork) return overlay().downloadLoadingItem;
  return DynamicLoad::instance->downloadLoadingItem;
}

// The engine or coach that a skin package is for.
Ref<TrainBuilderRequirements> wearerOf(const AssetBundleClass& skin) {
  Ref<AssetBundleClass> vehicle = MainController::allAssetManager->GetTrainRelatedDetails(skin.engineId, skin.coachId);
  return vehicle ? vehicle->object().find<TrainBuilderRequirements>() : nullptr;
}

// The first skin after the vehicle's own livery stands for the package.
SkinRequirement shownSkin(const AssetBundleClass& skin) {
  Ref<TrainBuilderRequirements> wearer = wearerOf(skin);
  return wearer && wearer->skinRequirementData.count() > 1 ? wearer->skinRequirementData[1] : SkinRequirement();
}

Asset<Texture> skinIcon(const AssetBundleClass& skin) {
  const int type = static_cast<int>(shownSkin(skin)._skinType);
  if (type == 0) return nullptr;
  const int id = wearerOf(skin)->id;
  return skin.engineId != TrainEngine::None ? MainController::engineInfo->GetSkinIconThumbnail(id, type)
                                            : MainController::coachInfo->GetSkinIconThumbnail(id, type);
}

Asset<Texture> routeIcon(int routeId) {
  List<Ref<CityClass>> cities = MainController::routeInfo->GetCityClassesFromRouteId(routeId, false);
  std::erase_if(cities, [](const Ref<CityClass>& city) { return city->stationid < 0; });  // junctions have no picture
  return cities.empty() ? nullptr : MainController::routeInfo->GetThumbnail(rng().pick(cities)->stationid, 0);
}

// The season level that the planned trip plays; null for other trips.
Ref<SeasonChapterLevel> levelOfTrip() {
  Shared<GameDataForCareerWeekDays> day = stage::day();
  Ref<AssetBundleClass> package =
      day ? MainController::seasonInfo->GetAssetBundleClass(day->_chapterEventType) : nullptr;
  return package ? package->object().find<SeasonChapterLevel>() : nullptr;
}

Asset<Texture> seasonIcon(const SceneObject& entry) {
  const bool opensMap = DynamicLoad::instance->index == GameConstants::SceneIndex::MAP_MENU;
  if (Ref<SeasonChapter> chapter = entry.find<SeasonChapter>(); chapter && opensMap)
    return chapter->seasonDetails.seasonCard;
  Ref<SeasonChapterLevel> level = opensMap ? entry.find<SeasonChapterLevel>() : levelOfTrip();
  return level ? level->levelDetailsData.icon : nullptr;
}

std::optional<std::string> catalogueName(const AssetBundleClass& package) {
  const SceneObject& entry = package.object();
  if (auto engine = entry.find<EngineClass>()) return engine->nameValue;
  if (auto coach = entry.find<CoachClass>()) return coach->nameValue;
  if (entry.find<AnnouncementClass>()) return package.asset_name;
  if (auto load = entry.find<PayLoadClass>()) return load->payLoadNameValue;
  if (auto route = entry.find<RouteClass>()) return route->name;
  if (auto prop = entry.find<PropsClass>()) return prop->naming;
  if (auto week = entry.find<CareerWeekClassData>()) return week->titlename;
  if (auto season = entry.find<SeasonChapter>()) return season->seasonDetails.seasonName;
  if (auto level = entry.find<SeasonChapterLevel>()) return level->levelDetailsData.title;
  return {};
}

}  // namespace

// Names and icons -----------------------------------------------------------------------------------------------------

std::string AssetInstaller::AssetName(Ref<AssetBundleClass> package) {
  if (std::optional<std::string> name = catalogueName(*package))
    return translated(replaced(firstUpperCase(*name), "_", " "));
  if (package->assetType == AssetBundleType::skin) return translated(shownSkin(*package).naming);
  Ref<SeasonChapterLevel> level = levelOfTrip();
  return level ? level->levelDetailsData.title : "";
}

Asset<Texture> AssetInstaller::IconReturn(Ref<AssetBundleClass> package) {
  const SceneObject& entry = package->object();
  switch (package->assetType) {
    case AssetBundleType::engine:
      return MainController::engineInfo->GetThumbnail(package->id);
    case AssetBundleType::coach:
      return MainController::coachInfo->GetThumbnail(package->id);
    case AssetBundleType::route:
      return routeIcon(AssetIndex(package));
    case AssetBundleType::payLoad:
      return entry.find<PayLoadClass>()->payloadImageIcon;
    case AssetBundleType::career:
      return MainController::careerInfo->GetCareerThumbnail(
          static_cast<int>(entry.find<CareerWeekClassData>()->chapterName));
    case AssetBundleType::announcement:
      return MainController::announcementInfo->GetThumbnail(package->id);
    case AssetBundleType::skin:
      return skinIcon(*package);
    case AssetBundleType::props:
      return MainController::propsInfo->GetThumbnail(static_cast<int>(entry.find<PropsClass>()->propsItems));
    case AssetBundleType::Season:
      return seasonIcon(entry);
    default:
      return nullptr;
  }
}

int AssetInstaller::AssetIndex(Ref<AssetBundleClass> package) {
  return std::max(MainController::routeInfo->routeClass.indexOf(package->object().find<RouteClass>()), 0);
}

// The widget ----------------------------------------------------------------------------------------------------------

void AssetInstaller::AssignDownloadParent(ScreenNames screen) {
  screenNaming = screen;
  retry = 0;
  assetCount = assetList.count();
  downloadLoadingItem = widgetOf(screen);
}

void AssetInstaller::showDownload() {
  if (!downloadLoadingItem) return;
  DownloadLoadingItem& widget = *downloadLoadingItem;
  widget.object().setActive(true);
  fade(widget.detailCanvasGroup, 1, detailFadeTime);
  showProgress(0);
  widget.overallDownloadCount->text =
      formatText(translated("{0} OF {1} assets"), {text(totalDownloadCount), text(assetCount)});
  widget.currentDownloadObjName->text = AssetName(assets);
  widget.downloadType->text = translated(upperCase(nameOf(assets->assetType)));
  if (!_cDownloadBar.running()) _cDownloadBar = start(followProgress());
  if (!_cIndication.running()) _cIndication = start(blink());
  if (retry > 0) return;  // a route's picture is drawn by chance, and would flicker with every attempt
  try {
    showPicture(widget.currentDownloadIcon, IconReturn(assets));
  } catch (const Error& error) {
    logError(error.what());  // a missing icon set must not stop the download
    showPicture(widget.currentDownloadIcon, nullptr);
  }
}

void AssetInstaller::showProgress(float share) {
  downloadLoadingItem->currentDownloadingObjSize->text =
      text(CommonFunctions::Round(share * assets->file_size, 2)) + "/" + text(assets->file_size) + " MB";
  downloadLoadingItem->ProgressBar->fill = share;
}

Sequence AssetInstaller::followProgress() {
  co_await nextFrame;
  while (downloadLoadingItem && !assetList.empty()) {
    showProgress(DownloadInstance::percentage / 100);
    // The widget fades its details out when it first starts, which is after its first download has begun.
    if (!isShown(downloadLoadingItem->detailCanvasGroup)) fade(downloadLoadingItem->detailCanvasGroup, 1, 0);
    co_await nextFrame;
  }
}

Sequence AssetInstaller::blink() {
  for (int turn = 0; downloadLoadingItem && !assetList.empty(); ++turn) {
    const List<Ref<Image>>& lamps = downloadLoadingItem->Indication;
    for (int i = 0; i < lamps.count(); ++i)
      lamps[i]->color = (i + turn) % 2 == 0 ? myColors::logoGold : myColors::logoGoldDark;
    co_await seconds(blinkTime);
  }
}

// The end of a download -----------------------------------------------------------------------------------------------

void AssetInstaller::DownloadStatus(bool status) {
  DownloadInstance::percentage = 0;
  _cDownloadBar.stop();
  _cIndication.stop();
  StopDownloadingStatus(status);
  if (status) return;
  MainController::gamePlayScreen = GamePlayScreen::MainMenu;
  if (Ref<CommonPop> overlay = CommonPop::_commonPopController) show(overlay->topBarCanvasGroup, true);
}

void AssetInstaller::StopDownloadingStatus(bool status) {
  const bool goesOn = status && !assetList.empty();
  if (downloadLoadingItem && !goesOn) {
    fade(downloadLoadingItem->detailCanvasGroup, 0, detailFadeTime);
    downloadLoadingItem->object().setActive(false);
  }
  if (!isGarage(screenNaming) && screenNaming != ScreenNames::railNetwork) {
    // Closing the overlay also abandons the scene change that waits for the queue.
    if (!status && !assetList.empty()) DynamicLoad::instance->start(DynamicLoad::instance->CloseLoadingScreen(false));
  } else if (MenuController::ui_manager && menu()._currentScreenNames == ScreenNames::railNetwork) {
    if (auto screen = overlay().railNetworkScreenController) screen->refreshAfterDownload();
  } else {
    TrainBuilderDownload(status);
  }
}

void AssetInstaller::TrainBuilderDownload(bool status) {
  if (Ref<TrainBuilderScreenController> garage = TrainBuilderScreenController::_trainBuilderScreenController)
    garage->refreshAfterDownload(status && assetList.empty());
}

void AssetInstaller::DownloadNotification() {
  if (!CommonPop::_commonPopController) return;
  if (!isDownloadFailed)
    return overlay().ShowUnlockMessage(translated("DOWNLOAD SUCCESSFUL"),
                                       translated("ALL ASSETS WERE DOWNLOADED SUCESSFULLY"));
  constexpr float readSeconds = 5;  // nothing else tells why the menu is back
  overlay().ShowUnlockMessage(translated("DOWNLOAD FAILED"), translated(failureReason), readSeconds);
}
