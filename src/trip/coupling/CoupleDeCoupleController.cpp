#include "trip/coupling/CoupleDeCoupleController.h"

#include "core/loading/DynamicLoad.h"
#include "core/records/CategorygameData.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "network/followers/CompartmentController.h"
#include "network/track/TrackChangeTechController.h"
#include "platform/motion/Tween.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/DynamicCamera.h"
#include "presentation/cameras/PassengerCamera.h"
#include "presentation/sound/CompartmentSoundManager.h"
#include "presentation/sound/TrainSoundManager.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainManager.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/CouplingAnim.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trains/parts/PhysicalPosition.h"
#include "trains/parts/SideDetect.h"
#include "trains/parts/SoundData.h"
#include "trains/parts/TrainLength.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/CabObject.h"
#include "trip/cab/DrivingController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"

using namespace stage;

DESCRIPTION(CoupleDeCoupleController, Component, couple_DeCouple, status, couple_Status, couple_DeCouple_Icon,
            couplerSound)

namespace {

constexpr float operationTime = 3;  // real seconds

TrainUnit& unitAt(const Ref<SceneObject>& point) { return *point->find<TrainUnit>(); }

void toggleLeadingEnd() {
  plan().direction = plan().direction == SideDetection::Front ? SideDetection::Back : SideDetection::Front;
}

// Puts `point` in the place of the engine set's point `index`: in its list, in the chain, and under its units,
// whichever way round they are drawn.
void replacePoint(TrainParentData& engines, int index, const Ref<SceneObject>& point) {
  for (const Ref<CompartmentData>& engine : engines.trainModel)
    std::ranges::replace(engine->physicalPosition->reference, engines.train_points[index], point);
  engines.train_points[index] = point;
  unitAt(engines.train_points[index - 1]).connected_items[1] = point->find<TrackItem>();
}

// Seats the engines beyond the coaches' front point, facing away from the coaches.
void turnEnginesRound(const TrainParentData& engines) {
  const TrainUnit& front = unitAt(engines.train_points.back());
  const Direction direction = opposite(unitAt(engines.train_points[0]).direction);
  float at = front.mysplinewalkerdistance->position;
  for (int i = engines.trainModel.count() - 1; i >= 0; --i) {
    const float length = engines.trainModel[i]->lengthData->length;
    at += direction == Direction::forward ? length : -length;
    unitAt(engines.train_points[i]).reseat(front.mysplinewalkerdistance->spline, at, direction);
  }
}

// A second point at the same place, with nothing behind it.
Ref<SceneObject> copyPoint(const Ref<SceneObject>& point, const Ref<SceneObject>& set) {
  const Follower& original = *point->find<Follower>();
  Ref<SceneObject> copy = point->copyAt(point->position(), point->rotation(), set);
  copy->rename(point->name());
  copy->find<Follower>()->spline = original.spline;
  copy->find<Follower>()->position = original.position;
  copy->find<TrackItem>()->connected_track = original.spline;
  copy->find<TrackItem>()->track_position = original.position;
  return copy;
}

// The parts that keep their own lists of the train's units.
void recollectUnits(const TrainData& train) {
  for (const Ref<CompartmentData>& engine : train.engine->trainModel) {
    if (engine->soundData && engine->soundData->trainSound) engine->soundData->trainSound->GetAllTrainObject();
    if (Ref<ExteriorSwitch> views = engine->object().find<ExteriorSwitch>()) views->listUnits(train);
  }
}

}  // namespace

// Setting up ----------------------------------------------------------------------------------------------------------

void CoupleDeCoupleController::onStart() {
  if (inTrip()) hub().coupleDeCoupleController = this;
}

void CoupleDeCoupleController::Initialize() {
  DynamicLoad::instance->sceneReload.add(this, &CoupleDeCoupleController::SceneReLoad);
  pauseMenu().pauseEvent.add(this, &CoupleDeCoupleController::PauseGame);
  ending().climaxEvent.add(this, &CoupleDeCoupleController::PauseGame);
  showButton(false);
}

void CoupleDeCoupleController::SceneReLoad() {
  DynamicLoad::instance->sceneReload.removeAll(this);
  pauseMenu().pauseEvent.removeAll(this);
  ending().climaxEvent.removeAll(this);
}

// A trip that ends on the approach must not leave the next one with its engine turned round.
void CoupleDeCoupleController::onDestroyed() {
  if (approaching_ && MainController::_gameData) toggleLeadingEnd();
}

// The button ----------------------------------------------------------------------------------------------------------

void CoupleDeCoupleController::showButton(bool shown) { couple_DeCouple->object().setActive(shown); }

void CoupleDeCoupleController::PauseGame(bool isPause) {
  showButton(buttonOffered_ && !isPause && ending().EndGameState == EndGameState::Running);
}

void CoupleDeCoupleController::ButtonStatus(bool /*isDisplay*/, TrainState state, Ref<SceneObject> train) {
  couple_Status->text = LocalizationManager::TextWritten(state == TrainState::couple ? "COUPLE" : "DECOUPLE");
  status->texture = couple_DeCouple_Icon[static_cast<int>(state) - 1];
  couple_DeCouple->clicked.removeAll();
  couple_DeCouple->clicked.add(this, [this, state, train] { ButtonMechanism(state, train, false); });
  buttonOffered_ = true;
  showButton(true);
  levers().object().setScale(0);
}

void CoupleDeCoupleController::ButtonMechanism(TrainState state, Ref<SceneObject> train, bool isManual) {
  _isManual = isManual;
  if (state == TrainState::deCouple) {
    doors().DoorCloseMovement(true, state);
    DeCoupling(train->find<TrainData>());
  } else if (state == TrainState::couple) {
    Coupling(train->find<TrainData>());
  } else if (IsCouplingAvailable) {
    finish();  // the offer is withdrawn, and the stop would wait for it for ever
  }
  buttonOffered_ = IsCouplingAvailable = false;
  showButton(false);
  hub().dynamicCameraSystem->StopDynamicCamera(false);
}

void CoupleDeCoupleController::finish() {
  isCouple_DeCouple = false;
  levers().object().setScale(1);
}

// Coupling ------------------------------------------------------------------------------------------------------------

void CoupleDeCoupleController::ApproachCoaches() {
  if (!approaching_) {
    approaching_ = true;
    EngineDirection();
  }
}

void CoupleDeCoupleController::EngineDirection() {
  toggleLeadingEnd();
  cameras().CouplingAngleBasedOnDirction();
}

void CoupleDeCoupleController::Coupling(Ref<TrainData> trainData) {
  if (!trainData->connectedCoach) return;
  // Coaches that the train has brought make way for the new ones.
  if (!trainData->currentCoach->trainModel.empty()) doors().DoorCloseMovement(true, TrainState::couple);
  const StationListClass& stop = *stops()[stationIndex];
  plan().coach_id = stop.coachId;
  MainController::categorygameData->CategoryRewardValueFeed(achievementType::coupling, -1, 1, true);
  if (approaching_) {
    approaching_ = false;
    EngineDirection();
  }

  TrainParentData& engines = *trainData->engine;
  TrainParentData& coaches = *std::exchange(trainData->connectedCoach, nullptr);
  const int rear = engines.trainModel.count();
  const Ref<SceneObject> formerSet = engines.train_points[rear]->parent();
  if (rear > 1) {
    engines.train_points[rear - 1]->setParent(coaches.object());
    coaches.train_points.insertAt(0, engines.train_points[rear - 1]);
  }
  replacePoint(engines, rear, coaches.trainModel[0]->physicalPosition->reference[0]);
  DestroyCoaches(*formerSet);  // with the engine's old rear point
  turnEnginesRound(engines);
  TrainController& train = *trainData->object().find<TrainController>();
  train.FlushNextTrackItems();
  train.initCompartments();

  trainData->Init(stop.coachId, stop.engineId);
  RemoveTrainTrackItems(trainData);
  RefreshValueCouple_DeCouple(trainData);
  doors().getAllDoors();
  for (const Ref<CompartmentData>& coach : coaches.trainModel)
    if (coach->soundData && coach->soundData->CompartmentSound) coach->soundData->CompartmentSound->Init();
  recollectUnits(*trainData);
  if (Ref<TrainSoundManager> sound = driver().soundManager) sound->start(sound->Init());

  if (isWatched()) playCouplers(*trainData, true);
  if (IsCouplingAvailable) cameras().CouplingAngleBasedOnDirction();
  after(operationTime, this, &CoupleDeCoupleController::finishCoupling);
}

void CoupleDeCoupleController::finishCoupling() {
  if (Ref<CabObject> markerLamps = hub().FindCabObject(CabItemCategory::instLight))
    hub().MarkerLightChange(markerLamps);  // the new coaches' lamps follow the switch
  cab().SpeedoMeterSetUp();
  hub()._passengerCameraSystem->Initialized();
  // The stop starts the door task of passenger coaches; goods may leave at once.
  if (!doors().IsDoorAvailibility()) doors().StationStopEventFired(true);
  finish();
}

// Decoupling ----------------------------------------------------------------------------------------------------------

void CoupleDeCoupleController::DeCoupling(Ref<TrainData> trainData) {
  TrainParentData &engines = *trainData->engine, &coaches = *trainData->currentCoach;
  if (coaches.trainModel.empty()) return finish();
  StationListClass& stop = *stops()[stationIndex];
  plan().coach_id = -1;
  MainController::categorygameData->CategoryRewardValueFeed(achievementType::deCoupling, -1, 1, true);
  if (IsCouplingAvailable) cameras().CouplingAngleBasedOnDirction();
  removedCoach = coaches.object();
  if (isWatched()) {
    playCouplers(*trainData, false);
    for (const Ref<CompartmentData>& coach : coaches.trainModel) _decoubleCoach.add(coach->object());
  }

  // The engines' points behind the head belong to the coach set, so the engines go on with copies.
  Ref<TrainParentData> emptySet = SceneObject::make("dummy", tripRoot())->add<TrainParentData>();
  for (int i = 1; i < engines.train_points.count(); ++i) {
    emptySet->train_points.add(copyPoint(engines.train_points[i], emptySet->object()));
    replacePoint(engines, i, emptySet->train_points.back());
  }
  trainData->object().find<TrainController>()->initCompartments();

  trainData->Init(stop.coachId, stop.engineId);
  RemoveTrainTrackItems(trainData);
  RefreshValueCouple_DeCouple(trainData);
  recollectUnits(*trainData);
  doors().getAllDoors();
  hub()._passengerCameraSystem->Initialized();
  stop.isEngineOnly = true;
  after(operationTime, this, &CoupleDeCoupleController::finishDecoupling);
}

void CoupleDeCoupleController::finishDecoupling() {
  cameras().CategoryRefresh(0, CameraCategory::None, true, 0, false, true);
  cameras().ChangeAngleManualRefresh(CameraPermitType::Front);
  showButton(false);
  finish();
}

// Both ----------------------------------------------------------------------------------------------------------------

bool CoupleDeCoupleController::isWatched() const { return IsCouplingAvailable && PlayerTrainManager::speed == 0; }

void CoupleDeCoupleController::playCouplers(const TrainData& train, bool closes) {
  for (const Ref<CompartmentData>& unit : {train.engine->trainModel.back(), train.currentCoach->trainModel[0]})
    if (Ref<CouplingData> couplers = unit->object().find<CouplingData>())
      for (const Ref<CouplingAnim>& coupler : couplers->CoupAnim)
        coupler->start(closes ? coupler->ModelCoupling(false) : coupler->ModeDeCoupling());
  couplerSound->volume = effectsSlider();
  couplerSound->play();
}

// The set's points leave their track as they are destroyed.
void CoupleDeCoupleController::DestroyCoaches(SceneObject& set) {
  SceneObject& camera = cameras().mainCamera->object();
  if (camera.findAbove<TrainParentData>() == set.find<TrainParentData>()) camera.setParent(nullptr);
  set.destroyNow();
}

void CoupleDeCoupleController::RemoveTrainTrackItems(Ref<TrainData> trainData) {
  const List<Ref<SceneObject>>& enginePoints = trainData->engine->train_points;
  for (int i = 0; i + 1 < enginePoints.count(); ++i)
    network().removeTrackItem(enginePoints[i]->find<TrackItem>(), nullptr);
  for (const Ref<SceneObject>& point : trainData->currentCoach->train_points)
    network().removeTrackItem(point->find<TrackItem>(), nullptr);
}

// A point that has not started yet enters the network by itself, and one on a switch is in no track's list.
void CoupleDeCoupleController::AddTrackItem(Ref<TrainData> trainData) {
  for (Ref<TrainUnit> unit = trainData->object().find<TrainUnit>(); unit; unit = unit->behind())
    if (unit->marker() && !unit->is_connecting_spline) network().AddTrackItem(unit->marker());
}

void CoupleDeCoupleController::RefreshValueCouple_DeCouple(Ref<TrainData> trainData) {
  const SceneObject& head = trainData->object();
  cameras().AngleRefreshedAnyTime();
  if (Ref<PlayerTrainManager> driver = head.find<PlayerTrainManager>()) {
    for (const Ref<SceneObject>& point : trainData->currentCoach->train_points)
      unitAt(point).SetDirection(driver->trainController->direction, false);
    driver->Realigning_pos.clear();
    driver->RetakingTrainPosition(head.find<TrackItem>());
    driver->powerCalculator->init();  // the train weighs more, or less
  } else if (Ref<AITrainManager> other = head.find<AITrainManager>()) {
    other->Realignning_pos.clear();
    other->RetakingAITrainPosition(head.find<TrackItem>());
  }
  AddTrackItem(trainData);
}
