#include "events/levels/CommonEvent.h"

#include "career/GameDataForCareerWeekDays.h"
#include "core/start/MainController.h"
#include "events/Staging.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "presentation/cameras/CameraController.h"
#include "trip/InputController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"

DESCRIPTION(CommonEvent, EventBaseClass)

using namespace stage;

Sequence CommonEvent::StartEvent() {
  start(EventBaseClass::StartEvent());
  co_await nextFrame;
  joinTrip();
  co_await until(engineRuns);  // hiding the HUD takes the key away
  if (!hasPath()) showHud(false);
  co_await until([] { return speed() <= 0; });
  co_await brakeForStation();
}

void CommonEvent::joinTrip() {
  ending().gameEndEvent.add(this, &CommonEvent::StationReachEvent);
  pathFinder().pathFoundEvent.add(this, &CommonEvent::PathFound);
  if (day()->engineStatus == EngineState::On) start(hub().engineStartController->EngineStartButton());
}

void CommonEvent::PathFound() {
  showHud(true);
  cameras().CategoryRefresh(0, CameraCategory::None, true, 0, false, true);
  showOrbitView();
}

void CommonEvent::EndEvent() {
  closeWalkieTalkie();
  hub().smileyMenuController->reportMenu->ShowMenu(TripResult::isSuccess(MainController::endResult));
  EventBaseClass::EndEvent();
}
