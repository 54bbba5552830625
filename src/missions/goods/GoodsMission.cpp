#include "missions/goods/GoodsMission.h"

#include "core/loading/DynamicLoad.h"
#include "missions/goods/GoodsTrain.h"
#include "network/cities/CityClass.h"
#include "network/cities/StationListClass.h"
#include "network/routing/TrainPathFinder.h"
#include "stage/GamePlayTripData.h"
#include "stations/people/PeopleManager.h"
#include "trains/ai/AITrainManager.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/hud/TextController.h"
#include "trip/hud/TimeMarker.h"

DESCRIPTION(GoodsMission, StoryEvent, receivers, followCamera)

using namespace stage;

namespace {

Sequence pause(float time) { co_await seconds(time); }

}  // namespace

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

Sequence GoodsMission::showTrain(Ref<VirtualCamera> view) {
  constexpr float time = 4;
  film(view);
  co_await until(isCurtainUp);
  co_await skippable(pause(time));
}

void GoodsMission::beginDrive() {
  isDriving_ = true;
  strikeSet();
  closeWalkieTalkie();
  showHud(true);
  offerLevers();
  objectives().ObjectiveDisplay(_objectiveData[0]);
}

Sequence GoodsMission::filmPassing(float metres) {
  const float ahead = followCamera->children()[0]->localPosition().z;
  for (const Ref<SceneObject>& piece : followCamera->children())
    piece->setLocalPosition(piece->localPosition() - Vector3{0, 0, ahead});
  placeAlongPath(*followCamera, ahead);  // from the station, its other tracks would count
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

Sequence GoodsMission::sendTrain(AiStationDetails details) {
  constexpr int attempts = 20;  // it may draw a platform that is taken, or on the player's way
  const int others = otherTrains().count();
  comingTrain = nullptr;
  details.stationId = trip().currentStop().city->stationid;
  for (int i = 0; i < attempts && otherTrains().count() == others; ++i)
    co_await findInScenes<Game>()->spawnTrain(trip().targetStop().city, details);
  if (otherTrains().count() == others) co_return;
  comingTrain = otherTrains().back();
  comingTrain->start(comingTrain->StartPathFinidng());
}

Sequence GoodsMission::filmMeeting(Ref<AITrainManager> other, Ref<SceneObject> place) {
  constexpr float nearBy = 110, time = 8;
  co_await until([&] { return !other || distanceTo(other->object()) < nearBy; });
  if (!other || !isMoving() || other->speed == 0) co_return;
  placeAlongPath(*place, distanceTo(other->object()) * speed() / (speed() + other->speed));
  place->setActive(true);
  const double end = gameTime() + time;
  co_await filmWhile(place->findBelow<VirtualCamera>(Among::all), [end] { return gameTime() < end; });
}

bool GoodsMission::isPlatformLeft() const { return wagon(0)->toLocal(set->children()[0]->position()).x < 0; }

void GoodsMission::meetReceivers() {
  showHud(false);
  set = receivers;
  stageAtPlatform();
}

Sequence GoodsMission::brakeAtStation(float margin) {
  co_await until([margin] { return hasArrived() || mustBrakeForStop(margin); });
  if (!hasArrived()) AutoBreakApplied(false);
  co_await until(hasArrived);
}
