/*
 * Keeps the pack button of the main menu up to date and adds wheel winnings to the labels that
 * show resources. The classic pack's button refreshes itself through a sequence that runs only
 * while the main menu is in view: onFrame notices the change of screen, starts it and stops it
 * again.
 */
#include "store/packs/PackIndications.h"

#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/texts/LocalizationManager.h"
#include "store/packs/StoreScreenController.h"
#include "store/wheel/Rondel.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"

using namespace screens;

DESCRIPTION(PackIndication, Component, bg, status, packButton, timerText, indicationCanvas, openNow)
DESCRIPTION(ClassicPackIndication, PackIndication, PackTimerStart, StopRoutine, TimerStatus, ShowRewardScreen)
DESCRIPTION(AdsPackIndication, PackIndication)
DESCRIPTION(ResourceTracker, Component, textMeshes)

namespace {

bool isShowing(ScreenNames screen) { return menu()._currentScreenNames == screen; }
bool mustWait() { return !classicPack::canBeOpened(); }

std::string largestUnit(TimeSpan span) {
  const auto with = [](const char* unit, double number) {
    return formatText(translated(unit), {text(static_cast<int>(number))});
  };
  // The largest unit that fits is shown, rounded down: 90 minutes read as 1H. Less than a second
  // gives an empty text.
  if (span.hours() >= 1) return with("{0}H", span.hours());
  if (span.minutes() >= 1) return with("{0}M", span.minutes());
  return span.seconds() >= 1 ? with("{0}S", span.seconds()) : "";
}

}  // namespace

void PackIndication::onStart() { show(indicationCanvas, false); }

void ClassicPackIndication::onCreated() {
  // The text is translated when it is set, so a change of language has to set it again.
  LocalizationManager::LangChanged.add(this, &ClassicPackIndication::TimerStatus);
}

void ClassicPackIndication::onFrame() {
  const bool isInView = isShowing(ScreenNames::MainMenu);
  if (isInView && !wasInView) PackTimerStart();
  if (!isInView && wasInView) StopRoutine();
  wasInView = isInView;
}

void ClassicPackIndication::PackTimerStart() {
  // Stops a sequence that may still run, so that two never update the button at once.
  StopRoutine();
  timerDisplay = start(keepCurrent());
  show(indicationCanvas, true);
}

void ClassicPackIndication::StopRoutine() { std::exchange(timerDisplay, nullptr).stop(); }

Sequence ClassicPackIndication::keepCurrent() {
  // Above a minute an update per minute is enough; in the last minute the seconds are shown and it
  // runs each second. The status is set before each check, so the open state is already displayed
  // when the loop ends.
  for (TimerStatus(); mustWait(); TimerStatus()) co_await seconds(classicPack::timeLeft().seconds() > 60 ? 60 : 1);
}

void ClassicPackIndication::TimerStatus() {
  bg->texture = status[mustWait() ? 0 : 1];
  timerText->text = mustWait() ? largestUnit(classicPack::timeLeft()) : translated("Open Now");
  show(openNow, false);
}

void ClassicPackIndication::ShowRewardScreen() {
  menu().ShowScreen(ScreenNames::Store);
  start([]() -> Sequence {
    co_await seconds(1);
    const Ref<StoreScreenController> store = StoreScreenController::instance;
    // The player may have moved on during the second of waiting, so the screen is checked again
    // before the pack is brought up.
    if (isShowing(ScreenNames::Store) && !menu().showScreenRoutine && !store->premiumPackController->isOpen())
      store->TimelyPack();
  });
}

void ResourceTracker::AddResources(const WheelItem& winningItem) {
  // Item types count from 1 and labels from 0. A type without a label is ignored.
  const int index = static_cast<int>(winningItem.itemType) - 1;
  if (index < 0 || index >= textMeshes.count()) return;
  int sum = 0;
  // A label that holds no number counts as 0; with 12 in it, a win of 5 gives 17.
  if (!readNumber(textMeshes[index]->text, sum)) sum = 0;
  textMeshes[index]->text = text(sum + winningItem.itemValue);
}
