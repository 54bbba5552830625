#include "career/seasons/SeasonChapterLobbyScreenController.h"

#include "career/seasons/SeasonUnlockedScreenController.h"
#include "career/seasons/Seasons.h"
#include "content/delivery/AssetBundleDownload.h"
#include "content/delivery/AssetInstaller.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/PlayerData.h"
#include "core/start/MenuController.h"
#include "core/utilities/CommonFunctions.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "platform/interface/Tweens.h"
#include "platform/text/Unicode.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/BackgroundManager.h"
#include "ui/transitions/TweenBase.h"

using namespace screens;
using namespace seasons;

DESCRIPTION(SeasonChapterLobbyScreenController, ScreenType, cameraObj, container, lobbySampleCards, bottomBarElements,
            chapterIcon, chapterStatus, lockedLevelIcon, chapterName, levelStatusCount, bottomStatus, unlockValue,
            unlockNow, continueNow, unlockCanvas, continueCanvas, unlockBtnCanvas, insufficientGems)

namespace {

constexpr Color selected{1, 0.92156863f, 0.015686275f, 1}, unselected{1, 1, 1, 1};

int completedLevels(int season) { return truncated(MainController::seasonInfo->RemainingLevels(season)); }
int totalLevels(int season) { return truncated(MainController::seasonInfo->TotalLevels(season)); }
float share(int season) {
  const int all = totalLevels(season);
  return all == 0 ? 0 : static_cast<float>(completedLevels(season)) / static_cast<float>(all);
}
bool isDone(int season) { return MainController::seasonInfo->IsLastLevelLocked(season); }
bool hasLevels(int season) {
  return season >= 0 && season < progress().careerSeasonChapters.count() &&
         !progress().careerSeasonChapters[season].seasonLevel.empty();
}

// -1 if there is none.
int seasonOfLastTrip() {
  const Ref<SeasonChapterLevel> level = stage::trip().seasonChapterLevel;
  for (int season = 0; season < all().count(); ++season)
    if (level && all()[season]->seasonChapterLevels.contains(level)) return season;
  return -1;
}

void reportUnlocking(int season, const char* how) {
  GameplayAnalyticsService::LogEvents("Season:" + details(season).seasonName + ":" + how);
}

}  // namespace

// Opening and closing -------------------------------------------------------------------------------------------------

void SeasonChapterLobbyScreenController::onCreated() { showScene(false); }

// The view is no part of the canvas, which scales what it holds.
void SeasonChapterLobbyScreenController::Init() { cameraObj->setParent(nullptr, Keep::local); }

void SeasonChapterLobbyScreenController::showScene(bool shown) {
  cameraObj->setActive(shown);
  container->setActive(shown);
}

void SeasonChapterLobbyScreenController::onOpen() {
  UnlockNextChapterFirstCard();
  FeedLevelStatus();
  CheckStateForAllSeason();

  show(overlay().topBarCanvasGroup, true);
  MainController::instance->gameMode = nameOf(GameMode::seasonChapter);
  overlay().showHomeButton(false);
  menu().TopBarSwitchItems();
  for (int season = 0; season < lobbySampleCards.count(); ++season) fillCard(season);
  show(unlockCanvas, false);
  show(continueCanvas, false);
  show(unlockBtnCanvas, false);
  MainController::assetInstaller->assetList.clear();
  onTap(continueNow, this, [this] { ContinueNow(false); });
  onTap(unlockNow, this, [this] { UnlockNow(); });
  showScene(true);
  BackgroundManager::_backgroundManager->BackgroundOn_Off(false);
  start(AutoSwitch());
}

void SeasonChapterLobbyScreenController::fillCard(int season) {
  LobbySampleCard& card = *lobbySampleCards[season];
  const bool isOffered = season < all().count() && details(season).isAvailable;
  card.object().setActive(isOffered);
  if (!isOffered) return;
  card.showSeason(season);
  onTap(card.chapterBtn, this, [this, season] { SeasonChapter(season); });
  card.remainingBar->fill = share(season);
  card.remainingNumber->text = text(totalLevels(season) - completedLevels(season));

  const bool isWaiting = progress().CheckPreviousIsLocked(season);
  const bool isCompleted = !isWaiting && hasLevels(season) && completedLevels(season) == totalLevels(season);
  const bool isGoingOn = !isWaiting && !isCompleted && hasLevels(season) && !progress().ChapterIsLocked(season);
  card.CanvasGroupStatus(card.locked, isWaiting, false, isWaiting);
  card.CanvasGroupStatus(card.completed, isCompleted, false, isCompleted);
  card.goingOnText->text = translated(completedLevels(season) > 0 ? "Going on" : "New");
  card.CanvasGroupStatus(card.goingOn, isGoingOn, false, isGoingOn);
  card.CanvasGroupStatus(card.unlockNow, 0, false, false);
}

// After a trip of a season the player goes on to its levels. Whoever has finished it finds the next one selected.
Sequence SeasonChapterLobbyScreenController::AutoSwitch() {
  SeasonCareerData& saved = progress();
  // Whoever has only looked at a locked season finds the one that the main menu names.
  if (!hasLevels(saved.tempchapterSelection) || saved.CheckPreviousIsLocked(saved.tempchapterSelection))
    saved.tempchapterSelection = saved.UnlockIndex();
  SeasonChapter(saved.tempchapterSelection);
  co_await nextFrame;  // ShowScreen does nothing until this screen has opened
  if (saved.isAuto) menu().ShowScreen(ScreenNames::seasonChapter);
  if (stage::inSeason()) {
    const int played = seasonOfLastTrip();
    if (!isDone(saved.chapterSelection) && (played < 0 || played == saved.chapterSelection)) ContinueNow(true);
    Game::gamemode = GameMode::playnow;
  }
  saved.isAuto = false;
}

void SeasonChapterLobbyScreenController::onClose() {
  showScene(false);
  BackgroundManager::_backgroundManager->BackgroundOn_Off(true);
}

void SeasonChapterLobbyScreenController::onBackButtonPressed() { menu().ShowScreen(ScreenNames::MainMenu); }

// Selecting -----------------------------------------------------------------------------------------------------------

void SeasonChapterLobbyScreenController::ButtonClicked(int clickedItem) { progress().selectChapter(clickedItem); }

void SeasonChapterLobbyScreenController::SeasonChapter(int clickedItem) {
  const int season = clickedItem;
  progress().selectChapter(progress().tempchapterSelection = season);
  menu().CanvasGroupStatus(insufficientGems, 0, false, false);
  showPicture(chapterIcon, details(season).titleCard);
  chapterName->text = translated(details(season).seasonName);
  chapterStatus->fill = share(season);
  levelStatusCount->text =
      formatText(translated("{0}/{1} COMPLETED"), {text(completedLevels(season)), text(totalLevels(season))});

  const bool isWaiting = progress().CheckPreviousIsLocked(season);
  if (isWaiting)
    offerUnlocking(season);
  else if (progress().ChapterIsLocked(season))
    progress().UnlockChapter(season);
  menu().CanvasGroupStatus(unlockCanvas, isWaiting, isWaiting, isWaiting);
  menu().CanvasGroupStatus(continueCanvas, !isWaiting, !isWaiting, !isWaiting);
  SelectionUpdate(season);
  MenuController::tweenBase->groupTransition(bottomBarElements, transitionType::moveIn);
}

void SeasonChapterLobbyScreenController::offerUnlocking(int season) {
  const int price = details(season).gameValue;
  bottomStatus->text =
      formatText(translated("Complete <b>SEASON {0}</b> To GET for Free"), {text(details(season).seasonNumber - 1)});
  unlockValue->text = text(price);
  if (season > 0) showPicture(lockedLevelIcon, details(season - 1).titleCard);
  if (price > MainController::bdt->GetGt()) menu().CanvasGroupStatus(insufficientGems, 1, true, true);
  scaleTo(&unlockNow->object(), price > 0 ? 1 : 0, 0.1f);
}

void SeasonChapterLobbyScreenController::SelectionUpdate(int index) {
  for (int i = 0; i < lobbySampleCards.count(); ++i) {
    lobbySampleCards[i]->selectionColor->borderColor = i == index ? selected : unselected;
    lobbySampleCards[i]->shadow->alpha = i == index ? 1 : 0;
  }
}

// Going on ------------------------------------------------------------------------------------------------------------

void SeasonChapterLobbyScreenController::ContinueNow(bool isAuto) {
  const int season = progress().chapterSelection;
  if (details(season)._seasontype == Seasontype::CinematicSeason) return menu().ShowScreen(ScreenNames::seasonChapter);
  SeasonDownload(all()[season]->object().find<AssetBundleClass>(), isAuto);
}

// Each level fetches its own packages when it starts, so that the map opens without a network.
void SeasonChapterLobbyScreenController::SeasonDownload(Ref<AssetBundleClass> assetBundleClass, bool isAuto) {
  MainController::assetInstaller->assetList.clear();
  AddAssetBundleClass(assetBundleClass);
  if (isAuto)
    start(CheckLoadIngScreenStatus());
  else
    show(overlay().topBarCanvasGroup, false);
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::MAP_MENU, true);
}

void SeasonChapterLobbyScreenController::AddAssetBundleClass(Ref<AssetBundleClass> assetBundleClass) {
  if (!assetBundleClass || assetBundleClass->downloadState != DownloadState::not_downloaded) return;
  List<Ref<AssetBundleClass>>& queue = MainController::assetInstaller->assetList;
  if (!queue.contains(assetBundleClass) && !AssetBundleDownload::instance->checkIfLocal(assetBundleClass))
    queue.add(assetBundleClass);
}

Sequence SeasonChapterLobbyScreenController::CheckLoadIngScreenStatus() {
  co_await nextFrame;
  co_await until([] { return !CommonPop::_commonPopController || DynamicLoad::instance->container->isActive(); });
  if (CommonPop::_commonPopController)
    show(overlay().topBarCanvasGroup, Scene::current()->number() == GameConstants::SceneIndex::MENU);
}

// Unlocking -----------------------------------------------------------------------------------------------------------

void SeasonChapterLobbyScreenController::UnlockNow() { UnlockMechanism(progress().chapterSelection); }

void SeasonChapterLobbyScreenController::UnlockMechanism(int index) {
  if (!progress().ChapterIsLocked(index)) return;
  const SeasonDetails& season = details(index);
  const Ref<AlertWindow> dialog = AlertWindow::_instance;
  if (MainController::bdt->GetGt() < season.gameValue)
    return dialog->seasonUnlockedScreenController->Initialized(ScreenNames::seasonChapter, true, season.gameValue);
  const std::string name = translated(season.seasonName);
  dialog->SetDetails(formatText(translated("Unlock {0}"), {name}),
                     formatText(translated("Are you sure you want to unlock this Season- <b>{0}</b> ?"),
                                {upperCase(name), text(season.gameValue)}),
                     season.seasonCard, "<b>" + translated("UNLOCK NOW") + "</b>", translated("Cancel"), true);
  onTap(dialog->confirm->mainButton, this, [this, index, dialog] {
    UnlockedSeason(index);
    dialog->CloseDialogueBox(true);
  });
}

void SeasonChapterLobbyScreenController::UnlockedSeason(int index_value) {
  if (!progress().ChapterIsLocked(index_value)) return;  // it has been paid for
  const SeasonDetails& season = details(index_value);
  if (index_value < lobbySampleCards.count()) {
    LobbySampleCard& card = *lobbySampleCards[index_value];
    card.CanvasGroupStatus(card.goingOn, 1, false, true);
    card.CanvasGroupStatus(card.locked, 0, false, false);
  }
  reportUnlocking(index_value, "UnlockGems");
  saveTogether([&] {
    progress().UnlockChapter(index_value);
    MainController::playerDetails->CreditGemsSystem(-season.gameValue, true, false, true);
    progress().SerializedSeasonCareerData();
    MainController::playerdata->SerializedPlayerData();
  });
  GameplayAnalyticsService::ResourceEvent(ResourceFlow::Sink, "Gems", season.gameValue, "SeasonUnlock",
                                          season.seasonName);
  SeasonChapter(index_value);
}

void SeasonChapterLobbyScreenController::UnlockNextChapterFirstCard() {
  for (int season = 0; season < all().count(); ++season) {
    if (!hasLevels(season)) continue;
    if (!isDone(season)) return;
    const int next = GetLockedIndex(season);
    if (!progress().ChapterIsLocked(next) || !isDone(next - 1)) continue;
    progress().selectChapter(progress().dummychapterSelection = progress().tempchapterSelection = next);
    Game::gamemode = GameMode::playnow;
    progress().UnlockChapter(next);
    return reportUnlocking(next, "UnlockFree");
  }
}

int SeasonChapterLobbyScreenController::GetLockedIndex(int index) const {
  for (int season = index; season < all().count(); ++season)
    if (details(season).isAvailable && progress().ChapterIsLocked(season)) return season;
  return 0;
}

// Repairs -------------------------------------------------------------------------------------------------------------

void SeasonChapterLobbyScreenController::FeedLevelStatus() {
  if (progress().careerSeasonChapters.empty()) return;
  progress().UnlockChapter(0);
  progress().SerializedSeasonCareerData();
}

void SeasonChapterLobbyScreenController::CheckStateForAllSeason() {
  using enum State_Chapter_Level;
  for (int season = 0; season < progress().careerSeasonChapters.count(); ++season) {
    const List<Shared<CareerSeasonLevel>>& levels = progress().careerSeasonChapters[season].seasonLevel;
    const int next = progress().NextLevelIndex(season);  // an update may have added it before those that are open
    for (int i = 0; i + 2 < levels.count(); ++i)
      if (levels[i]->state_Chapter_Level == playable && i != next && levels[i + 1]->state_Chapter_Level != locked &&
          levels[i + 2]->state_Chapter_Level != locked)
        levels[i]->state_Chapter_Level = finished;
  }
}
