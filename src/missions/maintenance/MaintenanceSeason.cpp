#include "missions/maintenance/MaintenanceSeason.h"

#include "network/followers/TrainController.h"
#include "platform/drawing/ClearView.h"
#include "platform/interface/Tweens.h"
#include "platform/motion/VirtualCamera.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/building/TrainData.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/hud/TextController.h"

DESCRIPTION(MaintenanceTalk, EventBaseClass)
DESCRIPTION(MaintenanceKavithaKarthik, MaintenanceTalk, kavithaKarthikPhrase)
DESCRIPTION(MaintenanceEpilogue, MaintenanceTalk, kavithaPhoneCall)
DESCRIPTION(MaintenanceEventSeason, EventBaseClass, player, works, gang, audioGameobject, allCameras, countingView,
            warnLocoPilot, speedUpdates, rajiv, cameraSound, crowdSound, RajivConversation, AutoBreak)

using namespace stage;
using enum MaintenanceEnumSeasonSeason;

namespace {

// Metres to the gang.
constexpr float nearestWorks = 560, farthestWorks = 700;
constexpr float gangWarningAt = 475, filmedFrom = 250, gangPassedAt = 5;
constexpr std::array<float, 2> gangCutsAt{150, 80};

constexpr float limit = 50;  // in the unit that the HUD shows

// Who has to keep below 50 needs the dial and the throttle; the rest would stand before the film.
void showOnlyTheLevers(bool isFilm) {
  fade(cab().cabControlCanvas, isFilm ? 0 : 1, 0.25f);
  objectives()._canvasGroup->setEnabled(!isFilm);
}

}  // namespace

// The talks -----------------------------------------------------------------------------------------------------------

Sequence MaintenanceTalk::StartEvent() {
  co_await begin();
  const MaintenanceEnumSeasonSeason beginning = maintenanceEventEnum;
  say(conversation());
  co_await until([&] { return maintenanceEventEnum != beginning; });
  EndEvent();
}

void MaintenanceTalk::OnCommunicationReceived(const CommData& _commonData) {
  if (_commonData.response_action != 0)
    maintenanceEventEnum = static_cast<MaintenanceEnumSeasonSeason>(_commonData.response_action);
}

void MaintenanceTalk::EndEvent() {
  showReport(true);
  closeWalkieTalkie();
  EventBaseClass::EndEvent();
}

// The run -------------------------------------------------------------------------------------------------------------

Sequence MaintenanceEventSeason::StartEvent() {
  start(EventBaseClass::StartEvent());
  setOut();
  co_await until(hasPath);
  recordStep("Path Found");
  showHud(true);
  placeWorks();
  objectives().ObjectiveDisplay(_objectiveData[0]);

  // The warning.
  co_await until([this] { return position.ahead() <= gangWarningAt; });
  say(warnLocoPilot);
  recordStep("Warn LocoPilot");
  co_await until([this] { return event_state != wait_till_distance; });
  const SequenceHandle watch = start(CheckSpeedLimit());
  closeWalkieTalkie();
  showOrbitView();

  // Past the gang.
  co_await until([this] { return isLost || position.ahead() <= filmedFrom; });
  if (isLost) co_return lose();
  recordStep("CutScene TrackMaintence");
  CutsceneController& film = placeCutsceneRig();
  film.cutsceneCamera->object().find<ClearView>()->ahead = 0;  // it is about the people who stand before the train
  film.StartSequence(MaintenanceSequence());
  cameras().cameraCanvasContainer->setEnabled(false);
  showOnlyTheLevers(true);
  co_await until([this] { return isLost || !CutsceneController::_activeSequence; });
  showOnlyTheLevers(false);
  if (isLost) co_return lose();

  // All twelve are there. They stay in the picture while they are counted.
  watch.stop();
  event_state = speed_limit_over;
  co_await seconds(1);
  showHud(true);
  cameras().cameraCanvasContainer->setEnabled(false);
  objectives().ObjectiveCompleted();
  recordStep("CutScene End");
  say(speedUpdates);
  recordStep("SpeedLimitOver");
  co_await until([this] { return event_state != speed_limit_over; });
  removeCutsceneRig();
  showView(static_cast<int>(CameraPermitType::Dynamic));
  cameras().cameraCanvasContainer->setEnabled(true);
  closeWalkieTalkie();
  co_await seconds(5);
  showOrbitView();
  co_await seconds(1);
  recordStep("Success");
  showReport(true);
  co_await seconds(1);
  showView(static_cast<int>(CameraPermitType::Dynamic));
}

void MaintenanceEventSeason::setOut() {
  recordStep("Start");
  hud().leftUp->alpha = hud().stationParent->alpha = 0;
  seatInCab(player, nullptr);
  EngineStartDoorControl();
}

void MaintenanceEventSeason::placeWorks() {
  const float ahead = levelGroundAhead(nearestWorks, farthestWorks);
  position = Milestone(ahead);
  placeAlongPath(*works, ahead);
  for (const Ref<Actor>& person : gang->findAllBelow<Actor>(Among::all)) {  // the bank rises within the gang
    const Vector3 place = person->object().position();
    person->object().setPosition({place.x, landAt(place), place.z});
  }
  works->setActive(true);
  works->setParent(tripRoot());          // the gang works on after the mission
  audioGameobject->setParent(object());  // but is not heard behind the report
  PlaceLookAt();
  audioGameobject->find<SoundSource>()->volume *= effectsSlider();
  audioGameobject->setActive(true);
}

void MaintenanceEventSeason::PlaceLookAt() {
  for (const Ref<VirtualCamera>& camera : allCameras) camera->lookAt = engine();
  const auto& points = train().currentCoach->train_points;
  allCameras.back()->lookAt = points[rng().integer(1, std::min(4, points.count()))];
}

Sequence MaintenanceEventSeason::CheckSpeedLimit() {
  co_await seconds(4);
  co_await until(isCardGone);
  co_await untilTooFast(limit, "MAINTAIN SPEED BELOW 50");
  isLost = true;
}

Sequence MaintenanceEventSeason::MaintenanceSequence() {
  closeWalkieTalkie();
  ActivateCamera(0);
  for (std::size_t cut = 0; cut < gangCutsAt.size(); ++cut) {
    co_await until([&] { return position.ahead() <= gangCutsAt[cut]; });
    ActivateCamera(static_cast<int>(cut) + 1);
  }
  co_await until([this] { return position.ahead() <= gangPassedAt; });
  countingView->setEnabled(true);
  for (const Ref<Actor>& person : gang->findAllBelow<Actor>()) {
    const bool isCounting = person->object().name() == "Farida";
    person->emptyHands();
    if (isCounting) person->hold("walkie_talkie");
    person->act(isCounting ? "radio" : "wave");
    person->turnTo(engine()->position());
  }
  CutsceneController::_activeSequence = nullptr;
}

void MaintenanceEventSeason::ActivateCamera(int index) {
  for (int i = 0; i < allCameras.count(); ++i) allCameras[i]->setEnabled(i == index);
}

void MaintenanceEventSeason::RajivConversation() {
  placeCutsceneRig();
  start(CharactersAnimations::SetAnimation(rajiv, CharacterAnimation::Conversation1, 0.1f));
  for (const Ref<SoundSource>& sound : {cameraSound, crowdSound}) {
    sound->volume *= effectsSlider();
    sound->play();
  }
  ActivateCamera(allCameras.count() - 1);
  showHud(false);
  event_state = rajivInterviewStart;
}

Sequence MaintenanceEventSeason::braking() {
  ObjectivesCanvasController::ObjectiveStatus(_objectiveData[0], ObjectiveStatusEnum::Failed);
  co_await until([this] { return !brakeApplied && mustBrakeForStop(); });
  AutoBreakApplied(false);
}

void MaintenanceEventSeason::lose() {
  emergencyBrake();
  showHud(false);
  reportFailure();
}

void MaintenanceEventSeason::OnCommunicationReceived(const CommData& _commonData) {
  if (_commonData.response_action != 0)
    event_state = static_cast<MaintenanceEnumSeasonSeason>(_commonData.response_action);
}

void MaintenanceEventSeason::EndEvent() {
  closeWalkieTalkie();
  EventBaseClass::EndEvent();
}
