#include "events/lessons/GuidedLesson.h"

#include "events/Staging.h"
#include "events/help/HelpController.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraController.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/TemperatureCalaculation.h"
#include "trip/hud/TextController.h"
#include "ui/widgets/TweenScale.h"

DESCRIPTION(GuidedLesson, EventBaseClass, _availableCamera)

using namespace stage;

namespace {

constexpr const char* guide = "<b>EMMA</b>";
constexpr float secondsPerView = 10;

HelpControllerForMessageType& cards() { return *hints().helpControllerForMessageType; }

}  // namespace

void leaveOutSwitches() {
  const CabController& cab = *hub().cabController;
  cab.cabControls->object().setActive(false);
  cab.reverser->object().setActive(false);
  if (const auto heat = levers().temperatureCalaculation) heat->object().setActive(false);
}

void GuidedLesson::explain(CharacterSides side, const std::string& text, Ref<SceneObject> lifted) {
  cards().ShowHelp(side, guide, text, lifted);
}

Ref<SceneObject> GuidedLesson::shown(TextTypes type) { return hud().slot(type).object(); }

bool GuidedLesson::isExplaining() { return cards().IsHelpHappend(); }

void GuidedLesson::stopExplaining() {
  for (const Ref<CharacterHelpMechanism>& card : cards().characterHelpMechanisms)
    if (card->isHelpDone) card->CloseHelp();
}

// Views ---------------------------------------------------------------------------------------------------------------

Sequence GuidedLesson::SwitchCamera() {
  _tempAngleClass.clear();
  for (const Ref<AngleClass>& view : cameras().permitId)
    if (_availableCamera.contains(view->angle)) _tempAngleClass.add(view);
  for (;;) {
    co_await seconds(secondsPerView);
    if (cameras().isManualClicked) co_return;
    GetNewAngle();
  }
}

void GuidedLesson::GetNewAngle() {
  List<int> others;
  const CameraController::Angles& offered = cameras().TotalCameraAngle;
  for (int view = 0; view < offered.count(); ++view)
    if (view != currentAngle && _tempAngleClass.contains(offered[view])) others.add(view);
  if (others.empty()) return;
  newAngleIndex = currentAngle = rng().pick(others);
  cameras().AngleBtnFunc(currentAngle, offered[currentAngle]->Angle_id);
}

void GuidedLesson::EndEvent() {
  closeWalkieTalkie();
  EventBaseClass::EndEvent();
}
