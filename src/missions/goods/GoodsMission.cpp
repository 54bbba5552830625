#include "missions/goods/GoodsMission.h"

#include "core/loading/DynamicLoad.h"
#include "missions/goods/GoodsTrain.h"
#include "network/routing/TrainPathFinder.h"
#include "stations/people/PeopleManager.h"
#include "trip/InputController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/hud/TextController.h"
#include "trip/hud/TimeMarker.h"

DESCRIPTION(GoodsMission, StoryEvent, receivers, followCamera)

using namespace stage;

void GoodsMission::setOut() {
  pauseMenu().pauseEvent.add(this, [this](bool) { hideClock(); });  // every pause brings it back
  hub().engineStartController->engineStart.add(this, &GoodsMission::PathFoundUi);
  pathFinder().pathFoundEvent.add(this, &GoodsMission::PathFoundUi);
  hideClock();
  PathFoundUi();
  EngineStartDoorControl();
}

void GoodsMission::PathFoundUi() {
  if (isDriving_) return;
  showHud(false);
  showOrbitView();
}

void GoodsMission::hideClock() {
  hud().timeMarker->object().setActive(false);
  hud().slot(TextTypes::time).container->setActive(false);
}

void GoodsMission::clearPlatform() {
  constexpr float reach = 90;  // metres
  crowds().makeRoom(engine()->position(), reach);
}

void GoodsMission::openCurtain() { DynamicLoad::instance->CloseLoadingScreenManual(false); }

void GoodsMission::beginDrive() {
  isDriving_ = true;
  strikeSet();
  closeWalkieTalkie();
  showHud(true);
  offerLevers();
  objectives().ObjectiveDisplay(_objectiveData[0]);
}

Sequence GoodsMission::filmPassing(float metres) {
  placeAlongPath(*followCamera, 0);
  followCamera->setActive(true);
  for (const Ref<VirtualCamera>& camera : followCamera->findAllBelow<VirtualCamera>(Among::all)) {
    camera->lookAt = wagon(rng().integer(0, wagonCount() - 1));
    co_await until([&] { return distanceTo(camera->object()) < metres; });
    const int view = currentView();
    placeCutsceneRig();
    camera->setEnabled(true);
    showHud(true);
    co_await until([&] { return distanceTo(camera->object()) > metres; });
    camera->setEnabled(false);
    removeCutsceneRig();
    showView(view);
  }
}

bool GoodsMission::isPlatformLeft() const { return wagon(0)->toLocal(set->children()[0]->position()).x < 0; }

void GoodsMission::meetReceivers() {
  showHud(false);
  set = receivers;
  stageAtPlatform();
}

Sequence GoodsMission::brakeAtStation(float margin) {
  co_await until([margin] { return hasArrived() || (isMoving() && toStopPoint() < truncated(speed() + margin)); });
  if (!hasArrived()) AutoBreakApplied(false);
  co_await until(hasArrived);
}
