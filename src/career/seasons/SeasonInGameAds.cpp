/*
 * Sells the first locked season through a prompt. Initialize fills the panel and binds its
 * buttons; BuyingSeason then leads to the too-few-gems pop-up or to a yes/no dialog, whose confirm
 * button runs unlock. All three share the AlertWindow layer: Initialize claims it with
 * CanvasUpdate(1), close gives it back with CanvasUpdate(0), and hide leaves it alone.
 */
#include "career/seasons/SeasonInGameAds.h"

#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "career/seasons/SeasonUnlockedScreenController.h"
#include "career/seasons/Seasons.h"
#include "core/utilities/Panels.h"
#include "core/wallet/bdtCLS.h"
#include "platform/interface/Tweens.h"
#include "platform/text/Unicode.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"

using namespace screens;
using namespace seasons;

DESCRIPTION(SeasonInGameAds, Component, inGameAds, dialogBox, popUp, titleIcon, seasonImage, seasonNumber, seasonName,
            price, seasonUnlock, closeButton)

namespace {

// Looked up afresh at each call, and used unchecked as an index into the season list, so it must
// be valid there.
int advertised() { return MainController::seasonInfo->GetLockedChapterIndex(); }
// With a price of 500, exactly 500 gems are enough and 499 are not.
bool isTooExpensive() { return MainController::bdt->GetGt() < details(advertised()).gameValue; }

}  // namespace

void SeasonInGameAds::onStart() {
  panels::showAtOnce(inGameAds, false);
  panels::showAtOnce(popUp, false);
}

void SeasonInGameAds::Initialize() {
  const SeasonDetails& season = details(advertised());
  dialogBox->setActive(false);
  AlertWindow::_instance->CanvasUpdate(1);
  menu().CanvasGroupStatus(inGameAds, 1, true, true);
  seasonNumber->text = formatText(translated("SEASON {0}"), {text(advertised() + 1)});
  seasonName->text = translated(season.seasonName);
  price->text = text(season.gameValue);
  showPicture(titleIcon, season.titleCard);
  showPicture(seasonImage, season.seasonCard);
  onTap(seasonUnlock, this, [this] { BuyingSeason(); });
  onTap(closeButton, this, [this] { close(); });
  // The flag also serves as the number, true becoming 1 and false 0. BuyingSeason asks again at
  // the tap.
  menu().CanvasGroupStatus(popUp, isTooExpensive(), isTooExpensive(), false);
}

void SeasonInGameAds::hide() { menu().CanvasGroupStatus(inGameAds, 0, false, false); }

void SeasonInGameAds::close() {
  hide();
  AlertWindow::_instance->CanvasUpdate(0);
}

void SeasonInGameAds::BuyingSeason() {
  const Ref<AlertWindow> dialog = AlertWindow::_instance;
  // The panel is not hidden on this path, and false lets it stay when the pop-up closes.
  if (isTooExpensive())
    return dialog->seasonUnlockedScreenController->Initialized(ScreenNames::seasonChapter, false,
                                                               details(advertised()).gameValue);
  // Copied for the confirm button, which must unlock the season that the question names even if
  // the first locked one has changed by then.
  const int season = advertised();
  const std::string name = translated(details(season).seasonName);
  // Not close(): the question that follows still needs the layer.
  hide();
  dialog->SetDetails(formatText(translated("Unlock {0}"), {name}),
                     formatText(translated("Are you sure you want to unlock this Season- <b>{0}</b> ?"),
                                {upperCase(name), text(details(season).gameValue)}),
                     details(season).seasonCard, translated("Yes"), translated("Cancel"), false);
  onTap(dialog->confirm->mainButton, this, [this, season] { unlock(season); });
}

// The season is selected only now: whoever cancels stays in their own.
void SeasonInGameAds::unlock(int season) {
  progress().isAuto = true;
  progress().chapterSelection = progress().dummychapterSelection = season;
  menu()
      .MenuScreens[static_cast<int>(ScreenNames::seansonChapterLobby)]
      .as<SeasonChapterLobbyScreenController>()
      ->UnlockedSeason(season);
  menu().ShowScreen(ScreenNames::seansonChapterLobby);
  AlertWindow::_instance->CloseDialogueBox(true);
}
