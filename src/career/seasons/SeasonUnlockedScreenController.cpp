#include "career/seasons/SeasonUnlockedScreenController.h"

#include "career/seasons/Seasons.h"
#include "core/start/MenuController.h"
#include "core/utilities/Panels.h"
#include "core/wallet/bdtCLS.h"
#include "garage/TrainBuilderScreenController.h"
#include "platform/interface/Tweens.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"

using namespace screens;
using seasons::details;
using seasons::progress;

DESCRIPTION(SeasonGemsSampleCard, Component, unlockIconImage, unlockChapterImage, messageText, buttonText, mechanismBtn)
DESCRIPTION(SeasonUnlockedScreenController, Component, insufficientGems, dialogBox, shortfall, closeBtn, gotoStoreBtn,
            seasonCardBtn, challengeCardBtn, seasonCard, challengeCard)

namespace {

// A card is offered only if the menu has the screen that it leads to.
void offer(const Ref<CanvasGroup>& card, bool isWanted, ScreenNames leadsTo) {
  const bool isOffered = isWanted && menu().MenuScreens[static_cast<int>(leadsTo)];
  card->object().setActive(isOffered);
  panels::showAtOnce(card, isOffered);
}

// The season before the first locked one. A map season has no levels to list, so an unfinished one takes its place.
int seasonToContinue() {
  const int open = std::max(MainController::seasonInfo->GetLockedChapterIndex() - 1, 0);
  if (details(open)._seasontype != Seasontype::MapView) return open;
  for (int chapter = 0; chapter < progress().careerSeasonChapters.count(); ++chapter)
    for (const Shared<CareerSeasonLevel>& level : progress().careerSeasonChapters[chapter].seasonLevel)
      if (level->state_Chapter_Level != State_Chapter_Level::finished) return chapter;
  return std::max(open - 1, 0);
}

}  // namespace

void SeasonUnlockedScreenController::Initialized(ScreenNames screenNames, bool isClosedCompletely, int price) {
  shortfall->text =
      formatText(translated("Gems needed: {0}. You have {1}."), {text(price), text(MainController::bdt->GetGt())});
  dialogBox->setActive(false);
  AlertWindow::_instance->CanvasUpdate(1);
  menu().CanvasGroupStatus(insufficientGems, 1, true, true);
  onTap(closeBtn, this, [this, isClosedCompletely] { CloseAllScreen(isClosedCompletely); });
  onTap(gotoStoreBtn->mechanismBtn, this, [this] { goToStore(); });
  onTap(seasonCardBtn->mechanismBtn, this, [this] { continueSeason(); });
  onTap(challengeCardBtn->mechanismBtn, this, [this] { leaveFor(ScreenNames::Career); });

  const bool isForSeason = screenNames == ScreenNames::seasonChapter;
  offer(seasonCard, isForSeason, ScreenNames::seasonChapter);
  offer(challengeCard, !isForSeason, ScreenNames::Career);
  if (isForSeason) offerSeason();
}

// The lobby has selected the season that can't be paid; behind the prompt the player's own still is.
void SeasonUnlockedScreenController::offerSeason() {
  const int selected = progress().chapterSelection;
  const SeasonDetails& wanted =
      details(progress().ChapterIsLocked(selected) ? selected : MainController::seasonInfo->GetLockedChapterIndex());
  showPicture(seasonCardBtn->unlockIconImage, wanted.titleCard);
  showPicture(seasonCardBtn->unlockChapterImage, wanted.seasonCard);
  seasonCardBtn->messageText->text =
      formatText(translated("UNLOCK <b>SEASON {0}</b> FOR <b> FREE</b>"), {text(wanted.seasonNumber)});
  seasonCardBtn->buttonText->text =
      formatText(translated("CONTINUE <b>SEASON {0}</b>"), {text(progress().UnlockIndex() + 1)});
}

void SeasonUnlockedScreenController::goToStore() {
  overlay().ClosePremiumPackMenu();  // for a player who is in the store already
  overlay().ButtonClickedTopBar(ScreenNames::Store, 0.5f);
  CloseAllScreen(true);
}

// The lobby opens this season again after its next trip, not the locked one that was looked at last.
void SeasonUnlockedScreenController::continueSeason() {
  progress().selectChapter(progress().tempchapterSelection = seasonToContinue());
  leaveFor(ScreenNames::seasonChapter);
}

void SeasonUnlockedScreenController::leaveFor(ScreenNames screen) {
  overlay().ClosePremiumPackMenu();
  menu().ShowScreen(screen);
  CloseAllScreen(true);
}

void SeasonUnlockedScreenController::CloseAllScreen(bool isClosedCompletely) {
  if (isClosedCompletely) AlertWindow::_instance->CloseDialogueBox(true);  // also a prompt under the pop-up
  hide();
  if (const auto garage = TrainBuilderScreenController::_trainBuilderScreenController)
    show(garage->blueprintPanel(), false);
}

void SeasonUnlockedScreenController::hide() { menu().CanvasGroupStatus(insufficientGems, 0, false, false); }

void SeasonUnlockedScreenController::giveWayToDialog() {
  stopTweens(insufficientGems);
  panels::showAtOnce(insufficientGems, false);
  dialogBox->setActive(true);
}
