/*
 * Takes the player from one card straight into a generated contest trip. appear readies the card,
 * a tap runs PlayCompetitiveLevel, and PlayNow generates the week, sets the engine and starts the
 * trip. PlayNow also raises a cover over the menu, which the loading screen's event lowers again
 * through SignedIn.
 */
#include "career/unused/ContestController.h"

#include "career/CareerScreenController.h"
#include "career/calendar/ChapterScreenController.h"
#include "career/calendar/EngineSelectionForCareer.h"
#include "content/CareerInfo.h"
#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "services/account/GameService.h"
#include "services/account/PlatformServicesManager.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"

using namespace screens;

DESCRIPTION(ContestController, Component, contest, contestCanvasGroup)

Sequence ContestController::appear() {
  // Both stay hidden during the wait, so the card cannot be tapped before its handler is bound.
  show(contest->canvasGroup, false);
  show(contestCanvasGroup, false);
  co_await until([] { return MainController::appAnalyticsReady; });
  onTap(contest->mainButton, this, [this] { PlayCompetitiveLevel(); });
  contest->icon->texture = contest->lock_Download[0];
  show(contest->canvasGroup, true);
  DynamicLoad::instance->loadingScreen.add(this, &ContestController::SignedIn);
}

void ContestController::PlayCompetitiveLevel() {
  if (MainController::gameService->SigingStatus()) return PlayNow(CareerGenerationType::NewTopSpeed_Competitive);
  // This handler only begins the sign-in; it does not go on to PlayNow.
  onTap(AlertWindow::_instance->confirm->mainButton, this, [] {
    MainController::platformServicesManager->InitPlatformServices(true);
    AlertWindow::_instance->CloseDialogueBox(true);
  });
}

void ContestController::PlayNow(CareerGenerationType kind) {
  const Ref<CareerWeekClassData> chapter = MainController::careerInfo->GetCareerWeekClassData(kind);
  // Leaves before anything is changed, so a kind without chapter data keeps the current week.
  if (!chapter) return;
  career::generateWeek(*chapter);
  const Ref<ScreenType> screen = menu().MenuScreens[static_cast<int>(ScreenNames::Career)];
  ChapterScreenController& calendar = screen.as<CareerScreenController>()->calendar();
  // Set directly, because this route skips the choice of an engine; it has to precede StartTrip.
  calendar.engineSelectionForCareer->trainEngineSelection = TrainEngine::WAP7;
  calendar.StartTrip();
  show(contestCanvasGroup, true);
}

// Runs on the loading screen's event, not on a sign-in.
void ContestController::SignedIn() { show(contestCanvasGroup, false); }
