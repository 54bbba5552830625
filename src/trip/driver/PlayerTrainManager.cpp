#include "trip/driver/PlayerTrainManager.h"

#include "career/GameDataForCareerWeekDays.h"
#include "content/AllAssetManager.h"
#include "content/AssetBundleClass.h"
#include "content/EngineInfo.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/BuilderData.h"
#include "core/records/CategorygameData.h"
#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "network/cities/CityClass.h"
#include "network/cities/CityName.h"
#include "network/cities/StationListClass.h"
#include "network/followers/CompartmentController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/SpeedLimitController.h"
#include "platform/interface/Input.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/cameras/RenderCamController.h"
#include "presentation/sound/CompartmentSoundManager.h"
#include "presentation/sound/TrainSoundManager.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PantoAnim.h"
#include "trains/parts/SoundData.h"
#include "trains/parts/WheelData.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/ending/EndController.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

using namespace stage;

DESCRIPTION(PlayerTrainManager, TrainDriver)

namespace {

constexpr int leverModeOption = 5;        // row of OptionsData::gamePlayData
constexpr float crashSpeed = 5;           // km/h; a buffer stop holds anything slower
constexpr float distanceStep = 50;        // metres credited to the trip at a time
constexpr float speedRuleInterval = 250;  // metres between two runs of the speed-limit rule
constexpr int drivingScene = 2;

int chosenOption(int row) {
  const List<GamePlayData>& options = MainController::optionData->gamePlayData;
  return row < options.count() ? options[row].gamePlayButton : 0;
}

bool isBufferStop(const TrackItem* item, Direction direction) {
  if (!item || item->trackItemType != TrackItemType::speedlimit) return false;
  Ref<SpeedLimitController> board = item->object().find<SpeedLimitController>();
  return board && board->speedlimit[direction == Direction::forward ? 0 : 1] == PlayerTrainManager::noLimit;
}

Ref<TrainUnit> unitOf(const Ref<TrackItem>& item) {
  return item && item->isTrainOrCoach() ? item->object().find<TrainUnit>() : nullptr;
}

}  // namespace

TrainData& PlayerTrainManager::train() const { return *object().find<TrainData>(); }

// Start-up ------------------------------------------------------------------------------------------------------------

void PlayerTrainManager::onStart() { start(startUp()); }

Sequence PlayerTrainManager::startUp() {
  MouseOrbit::touchRestricted = CamRotate::touchRestricted = false;
  PantoAnim::isPanto = true;
  PantoAnim::isAvailable = false;
  speed = 0;
  previousSpeed = -1;
  rounding = 0;
  SceneObject::make("ScoreManager", object());
  chooseControls();

  co_await until([this] {
    Ref<TrainData> data = object().find<TrainData>();
    return data && data->engine && !data->engine->trainModel.empty() && data->engine->trainModel[0];
  });
  startSounds();
  isShowing.fill(true);
  trainController = object().find<TrainController>();
  trainPlayerTrackItem = object().find<TrackItem>();
  trainController->isPlayer = true;
  co_await nextFrame;

  stationStopController = object().add<StationStopController>();
  subscribe();
  if (hub().renderController) hub().renderController->RenderCamNoPathFunc(pathFinder());
  StationChangeActivitiesCheck = true;
  RetakingTrainPosition(trainPlayerTrackItem);
  powerCalculator = object().child(0)->find<EnginePowerCalculation>();
  powerCalculator->init();
  for (int frame = 0; frame < 3; ++frame) co_await nextFrame;

  stationStopController->start(stationStopController->StationChangeActivities(true));
  start(SpeedLimitCheck());
  takeEngineFigures();
  start(ReassigningPositionLoop());
  co_await nextFrame;

  instantiated = true;
  start(SpeedCalculation());
}

// Stories and maintenance runs are driven with one lever, and stories in km/h, whatever the options say.
void PlayerTrainManager::chooseControls() {
  const Shared<GameDataForCareerWeekDays>& day = stage::day();
  bool isMaintenance = day && day->_chapterEventType == EventEnum::maintenance;
  tempAccSimple = accelsimple = inSeason() || isMaintenance ? 1 : chosenOption(leverModeOption);
  speed_unitRange = !inSeason() && amounts::areMilesChosen() ? amounts::milesPerKilometre : 1;
}

void PlayerTrainManager::startSounds() {
  Ref<SoundData> engine = train().engine->trainModel[0]->object().find<SoundData>();
  soundManager = engine ? engine->trainSound : nullptr;
  if (!soundManager) return;
  start(soundManager->Init());
  if (!train().currentCoach) return;
  for (const Ref<CompartmentData>& coach : train().currentCoach->trainModel)
    if (Ref<SoundData> sound = coach->object().find<SoundData>(); sound && sound->CompartmentSound)
      sound->CompartmentSound->Init();
}

// The publishers are on the same object as this component, and events skip destroyed subscribers.
void PlayerTrainManager::subscribe() {
  pathFinder().pathFoundEvent.add(this, &PlayerTrainManager::pathFoundEventFired);
  pathFinder().trackItemCrossed.add(this, &PlayerTrainManager::onTrackItemCrossed);
  pathFinder().trackItemCrossedInPath.add(this, &PlayerTrainManager::onTrackItemCrossedInPath);
  trainController->trainSignalCrossed.add(this, &PlayerTrainManager::SignalCrossed);
}

void PlayerTrainManager::takeEngineFigures() {
  const EngineClass& engine = *trip().engineClass;
  auto figure = [&](SpecType type) {
    return inSeason() ? engine.GetSpecTotalValue(type) : engine.GetSpecCurrentCondition(type);
  };
  powerCalculator->setFigures(figure(SpecType::TopSpeed), figure(SpecType::Acceleration));
  needleSpeed = maxspeed = powerCalculator->top_speed;
  hud().SpeeddoMeterValue();
}

// Menus and the next trip's loading must not see the speed at which this one was left.
void PlayerTrainManager::onDestroyed() { speed = previousSpeed = 0; }

Sequence PlayerTrainManager::SceneReload() {
  constexpr float untilBlack = 0.3f;
  DynamicLoad::instance->Initialize(drivingScene);
  co_await realSeconds(untilBlack);  // a pause menu that has just opened would hold game time
  if (tripHasEnded()) co_return;     // the player has left meanwhile
  DynamicLoad::instance->OpenScene(drivingScene, false);
}

// Every frame ---------------------------------------------------------------------------------------------------------

void PlayerTrainManager::onFrame() {
  if (!trainController) return;
  if (keyWentDown(Key('u'))) MainController::isOrvelAcceleration = true;
  restrictCameraTouches();
  followPlayerState();
  if (instantiated) ApplySpeeds();
  if (speed > 0 && pushesAgainstBuffer()) BufferCrash();
  trainController->MyUpdate();
  if (!trainController->isReverse) odometer_ += std::abs(trainController->current_speed) * frameTime();
  if (StationChangeActivitiesCheck) CheckForTrackItems();
  WheelRotationUpdate();
}

// A finger in the outer quarters of the screen, where the levers are, does not turn the camera.
void PlayerTrainManager::restrictCameraTouches() const {
  if (touches().empty()) return;
  float x = touches()[0].position.x, width = static_cast<float>(screenWidth());
  MouseOrbit::touchRestricted = CamRotate::touchRestricted =
      x > width - width / 4 || (accelsimple == 0 && x < width / 4);
}

void PlayerTrainManager::followPlayerState() {
  PlayerState now = speed > 0 ? PlayerState::running : PlayerState::stopping;
  if (state != now) {
    state = now;
    SpeedChangeFunc(now == PlayerState::stopping);
  }
}

// The reverser can be thrown only while the train stands clear of switches.
void PlayerTrainManager::SpeedChangeFunc(bool isStopped) {
  if (isStopped && hub().drivingControls) levers().FwdRevBtnFunc(true, 1, false);
  cab().ReverseButtonColorChanged(isStopped && !trainController->checkIfConnectingSpline());
}

void PlayerTrainManager::WheelRotationUpdate() {
  for (const Ref<CompartmentData>& unit : train().units())
    if (unit->wheelData) unit->wheelData->speed = speed;
}

void PlayerTrainManager::WheelRotationDirection(int direction) {
  for (const Ref<CompartmentData>& unit : train().units())
    if (unit->wheelData) unit->wheelData->direction = direction;
}

std::string PlayerTrainManager::NextStationItemName() const {
  const StationListClass& stop = trip().targetStop();
  if (train().connectedCoach) {
    const SceneObject& entry = MainController::allAssetManager->GetAssetFromID(stop.coachId)->object();
    return replaced(entry.find<CoachClass>()->nameValue, "_", " ");
  }
  return plainCityName(stop.city->object().name());
}

// Distance run --------------------------------------------------------------------------------------------------------

Sequence PlayerTrainManager::SpeedCalculation() {
  while (ending().EndGameState == EndGameState::Running) {
    if (state == PlayerState::stopping) {
      co_await nextFrame;
      continue;
    }
    co_await seconds(1);
    auto now = static_cast<float>(odometer_);
    creditDistance(now - std::exchange(previousDistance, now));
  }
}

void PlayerTrainManager::creditDistance(float metres) {
  trip().everyStationDistance += metres;
  if ((skillKiloMeterDistance += metres) >= distanceStep) {
    skillKiloMeterDistance -= distanceStep;
    trip().distanceDriven += distanceStep;
    MainController::builderData->SetKiloMeter(trip().currentStop().engineId);
  }
  if ((currentOccupiedDistance += metres) >= speedRuleInterval) {
    currentOccupiedDistance = 0;
    rules().SpeedLimit();
  }
}

// Items passed --------------------------------------------------------------------------------------------------------

void PlayerTrainManager::onTrackItemCrossedInPath(Ref<TrackItem> item) {
  if (item->trackItemType != TrackItemType::Signal) return;
  SignalState aspect = item->_signalController->actualState;
  if (aspect == SignalState::Red) playerPathStatus = PlayerPathStatus::signal_missed;
  if (aspect == SignalState::Red || playerPathStatus == PlayerPathStatus::in_path) rules().SignaCrossed(aspect, false);
}

void PlayerTrainManager::onTrackItemCrossed(Ref<TrackItem> item) {
  EndController& end = *hub().endController;
  if (item == destination()) playerPathStatus = PlayerPathStatus::station_missed;
  bool missedStation = playerPathStatus == PlayerPathStatus::station_missed;
  bool missedSignal = playerPathStatus == PlayerPathStatus::signal_missed;
  if (missedSignal && !end.endGame) return end.GameEndStatus(TripResult::signalMissed);

  if (item->trackItemType == TrackItemType::trackchange && missedStation) end.GameEndStatus(TripResult::stationMissed);
  if (isBufferStop(item.get(), trainController->direction)) BufferCrash();
  if (item->trackItemType == TrackItemType::Signal && !missedStation && !missedSignal)
    MainController::categorygameData->CategoryRewardValueFeed(achievementType::signalFollowed, -1, 1, true);

  forgetItemsAhead();
  if (StationChangeActivitiesCheck) CheckForTrackItems();
}

// True if the leading point (the last one, in reverse) has reached a buffer stop and is driven on into it.
bool PlayerTrainManager::pushesAgainstBuffer() const {
  const TrainUnit* leading = trainController.get();
  while (trainController->isReverse && leading->behind()) leading = leading->behind().get();
  return leading->marker() && isBufferStop(leading->marker()->next(opposite(leading->direction)), leading->direction);
}

void PlayerTrainManager::BufferCrash() {
  if (speed > crashSpeed) {
    rules().BufferMessage();
    ending().crash(TripResult::FailureCause::buffer);
  }
  speed = trainController->current_speed = trainController->mysplinewalkerdistance->speed = 0;
  if (Ref<DrivingController> levers = hub().drivingControls) {
    levers->accCounter = levers->brakeCounter = 0;
    levers->autoShaftMovement();
  }
}

// Spacing of the units ------------------------------------------------------------------------------------------------

Ref<TrackItem> PlayerTrainManager::RetakingTrainPosition(Ref<TrackItem> item) {
  Ref<TrainUnit> unit = unitOf(item);
  if (!unit) return nullptr;
  for (; unit->behind(); unit = unit->behind()) {
    differences = unit->mysplinewalkerdistance->position - unit->behind()->mysplinewalkerdistance->position;
    Realigning_pos.add(std::abs(differences));
  }
  return unit->object().find<TrackItem>();
}

Ref<TrackItem> PlayerTrainManager::ReassigningPosition(Ref<TrackItem> item) {
  float ahead = (trainController->direction == Direction::forward) != trainController->isReverse ? 1 : -1;
  rounding = 0;
  for (Ref<TrainUnit> unit = unitOf(item); unit; unit = unit->behind(), ++rounding) {
    if (!unit->behind()) return unit->object().find<TrackItem>();
    const Follower& front = *unit->mysplinewalkerdistance;
    Follower& rear = *unit->behind()->mysplinewalkerdistance;
    // Positions on two tracks cannot be compared; a short switch can lie between the points of one coach.
    if (rounding >= Realigning_pos.count() || front.spline != rear.spline) break;
    rear.position = front.position - Realigning_pos[rounding] * ahead;
  }
  return nullptr;
}

Sequence PlayerTrainManager::ReassigningPositionLoop() {
  for (;;) {
    co_await seconds(3);
    if (!trainController->checkIfConnectingSpline()) ReassigningPosition(trainPlayerTrackItem);
  }
}
