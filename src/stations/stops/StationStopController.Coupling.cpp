// A middle stop at which coaches are coupled or left behind. CoupleDeCoupleController does the shunting itself.
#include "stations/stops/StationStopController.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/TrainController.h"
#include "presentation/cameras/CameraController.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

namespace {

bool isShunting(TrainState task) { return task == TrainState::couple || task == TrainState::deCouple; }

}  // namespace

Sequence StationStopController::CoupleDecouple() {
  const TrainState task = trip().targetStop().trainState;
  if (!isShunting(task)) co_return;
  coupling().isCouple_DeCouple = coupling().IsCouplingAvailable = true;
  if (task == TrainState::couple)
    DoorScript::MainDoorState = DoorState::close;
  else
    co_await until([] {
      return DoorScript::DoorTaskHandled || DoorScript::MainDoorState == DoorState::open ||
             PlayerTrainManager::speed > 0;
    });
  start(Couple_DeCoupleFun(true));
  co_await nextFrame;
  co_await until([] { return !coupling().isCouple_DeCouple; });

  if (Ref<TrainParentData> coaches = object().find<TrainData>()->currentCoach)
    coaches->start(coaches->TrainElementActivated());
  DoorScript::DoorTaskHandled = true;
  cameras().CategoryRefresh(0, CameraCategory::None, true, 0, false, true);
  cameras().ChangeAngleManualRefresh(CameraPermitType::Front);
  co_await seconds(1);
}

Sequence StationStopController::Couple_DeCoupleFun(bool isCouple) {
  if (coupling().IsCouplingAvailable && PlayerTrainManager::speed == 0) cameras().CouplingTime();
  RemovedUnwantedCoach();
  Couple_DeCouple(isCouple);
  co_await nextFrame;
}

void StationStopController::Couple_DeCouple(bool /*iscouple*/) {
  const TrainState task = stops()[coupling().stationIndex]->trainState;
  if (!isShunting(task)) return;
  PlayerTrainManager::speed = 0;
  coupling().ButtonStatus(false, task, engine());
}

void StationStopController::RemovedUnwantedCoach() {
  if (const Ref<SceneObject> coaches = std::exchange(coupling().removedCoach, nullptr))
    CoupleDeCoupleController::DestroyCoaches(*coaches);
}

void StationStopController::AfterCouplingChangeStation() {
  MainController::routeInfo->GetNextCity(follower().target_station);
  if (trip().currentStop().stopState == StopState::change) {
    Game::reLoadScene = true;
    plan().route_id = MainController::routeInfo->routeIdReturn(trip().currentStationIndex);
    start(driver().SceneReload());
  } else if (state != TrainStoppage::LastStation) {
    start(StationRefresh());
  }
}
