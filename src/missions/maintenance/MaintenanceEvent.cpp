#include "missions/maintenance/MaintenanceEvent.h"

#include "events/Staging.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/motion/VirtualCamera.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/parts/PantoAnim.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/CabObject.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "ui/ScreenTools.h"

DESCRIPTION(MaintenanceEvent, EventBaseClass, works, position_object, audioGameobject, allCameras, phrase1, phrase3,
            platform_info)

using namespace stage;
using screens::translated;

namespace {

// Metres to the works.
constexpr float warningAt = 375, passedAt = 10;
constexpr std::array<float, 4> cutsAt{300, 180, 150, 130};

constexpr float slowest = 30, cautionSpeed = 40, fastest = 50;  // km/h
constexpr int ridingCamera = 3;
constexpr Vector3 ridingPlace{0, 0.5f, 2};

// The cut scene hides the controls: with its pantographs down or its reverser thrown, the train would never get there.
void restoreTraction() {
  if (levers().isReverseImage) levers().FwdRevBtnFunc(true, 0, false);
  if (PantoAnim::isAvailable)
    cab().ComponentControlAccessPurchased(hub().FindCabObject(CabItemCategory::pantograph), false, 0);
}

}  // namespace

Sequence MaintenanceEvent::StartEvent() {
  start(EventBaseClass::StartEvent());
  co_await until(hasPath);
  placeWorks();

  // The warning.
  co_await within(warningAt);
  setSpeedLimitFactor(0.5f);
  nameLimit();
  say(phrase1);
  start(SpeedReducing());
  co_await until([this] { return event_state != MaintenanceEnum::wait_till_distance; });

  // Past the works.
  previosAngle = currentView();
  showOrbitView();
  co_await nextFrame;
  placeCutsceneRig().StartSequence(MaintenanceSequence());
  co_await until([] { return !CutsceneController::_activeSequence; });
  co_await seconds(1);
  showHud(true);
  removeCutsceneRig();

  // The platform.
  namePlatform();
  say(phrase3);
  co_await nextFrame;
  setSpeedLimitFactor(1);
  co_await until([this] { return event_state == MaintenanceEnum::end_comm_over; });
  co_await seconds(5);
  EndEvent();
}

Sequence MaintenanceEvent::MaintenanceSequence() {
  closeWalkieTalkie();
  InitializeCamera();
  showHud(false);
  ActivateCamera(0);
  for (std::size_t cut = 0; cut < cutsAt.size(); ++cut) {
    co_await within(cutsAt[cut]);
    ActivateCamera(static_cast<int>(cut) + 1);
  }
  co_await until([this] { return isStoppedSpeed; });

  cutsceneController->EndSequence();
  showView(previosAngle);
  co_await nextFrame;
  CutsceneController::_activeSequence = nullptr;
}

// Drives the train at 30 to 50 km/h until it has reached the works.
Sequence MaintenanceEvent::SpeedReducing() {
  const auto setThrottle = [] {
    const auto top = static_cast<float>(PlayerTrainManager::maxspeed);
    levers().oldAccCounter = levers().accCounter = remap(cautionSpeed, 0, top, 10, 100);
    levers().autoShaftMovement();
    levers().ThrottelMessage();
  };
  emergencyBrake();
  for (bool isSlowing = true; distanceTo(position_object) > passedAt; co_await nextFrame) {
    restoreTraction();
    isSlowing = isSlowing && speed() > cautionSpeed;
    if (isSlowing || speed() > fastest) emergencyBrake();
    // The player's own emergency brake frees the levers only at a standstill.
    if (speed() < slowest && levers().isEmergencyBrake) setThrottle();
  }
  isStoppedSpeed = true;
}

void MaintenanceEvent::placeWorks() {
  placeAlongPath(*works, levelGroundAhead(toStation() * 0.5f, toStation() * 0.62f));
  works->setActive(true);
  works->setParent(tripRoot());  // the men work on after the mission
  audioGameobject->find<SoundSource>()->volume *= effectsSlider();
  audioGameobject->setActive(true);
}

Sequence MaintenanceEvent::within(float metres) {
  co_await until([&] { return isStoppedSpeed || distanceTo(position_object) <= metres; });
}

void MaintenanceEvent::InitializeCamera() {
  for (int i = 0; i < allCameras.count(); ++i)
    if (i != ridingCamera) allCameras[i]->lookAt = engine();
  // The head point faces along its track, whichever way the train runs.
  SceneObject& rider = allCameras[ridingCamera]->object();
  const bool facesAhead = dot(engine()->forward(), position_object->position() - engine()->position()) > 0;
  rider.setParent(engine());
  rider.setLocalPosition({ridingPlace.x, ridingPlace.y, facesAhead ? ridingPlace.z : -ridingPlace.z});
  rider.setAngles({0, facesAhead ? 0.0f : 180.0f, 0});
}

void MaintenanceEvent::ActivateCamera(int index) {
  for (int i = 0; i < allCameras.count(); ++i) allCameras[i]->setEnabled(i == index);
}

void MaintenanceEvent::nameLimit() {
  const int limit = driver().shownSpeed(driver().current_speedlimit);
  phrase1->contents[0].content[1].dialogueText =
      formatText(translated("Caution order: {0} past the works, please."), {text(limit)});
}

void MaintenanceEvent::namePlatform() {
  const int platform = pathFinder().getTargetPlatform();
  platform_info->contents[0].content[1].dialogueText =
      formatText(translated("You will be entering platform number {0}"), {text(platform)});
}

void MaintenanceEvent::OnCommunicationReceived(const CommData& _commonData) {
  if (_commonData.response_action != 0) event_state = static_cast<MaintenanceEnum>(_commonData.response_action);
}

void MaintenanceEvent::EndEvent() {
  for (const Ref<VirtualCamera>& camera : allCameras) camera->object().destroy();
  closeWalkieTalkie();
  EventBaseClass::EndEvent();
}
