// The camera panel: when it shows, and what its dropdown says.
#include "presentation/cameras/CameraController.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/texts/LocalizationManager.h"
#include "platform/motion/Tween.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/DynamicCamera.h"
#include "presentation/cameras/unused/AngleButton.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "store/permits/PermitController.h"
#include "trip/InputController.h"
#include "trip/cab/DoorControl.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "ui/Menu.h"
#include "ui/UIManager.h"

using namespace stage;

namespace {

Option optionOf(const Ref<Permit>& permit) {
  const Ref<CameraPermit> camera = permit.as<CameraPermit>();
  return {LocalizationManager::TextWritten(permit->name), camera ? camera->HUDIcon : Asset<Texture>()};
}

bool areDoorsOffered() {
  const Ref<DoorScript> doors = hub().doorScript;
  return doors && doors->doorControl && doors->doorControl->hasJustLeft();
}

void setCaption(DropDown& dropdown, const Option& option) {
  dropdown.caption->text = option.text;
  dropdown.captionImage->texture = option.texture;
}

}  // namespace

void CameraController::fillDropdown() {
  optionDatas = {{LocalizationManager::TextWritten("Dynamic Camera"), dynamicCameraIcon}};
  for (const Ref<AngleClass>& view : permitId)
    optionDatas.add(optionOf(PermitController::instance->GetPermit(view->Angle_id)));

  // New entries do not move the camera, so the caption goes on naming the view that is shown.
  const Option caption{dropdown->caption->text, dropdown->captionImage->texture};
  dropdown->setOptions(optionDatas);
  setCaption(*dropdown, caption);
  for (int i = 0; i < permitId.count(); ++i)
    if (permitId[i]->angle == currentallAngle) dropdown->setValueSilently(i + 1);

  dropdown->changed.removeAll();
  dropdown->changed.add(this, std::function<void(int)>([this](int) { DropdownValueChanged(dropdown); }));
}

void CameraController::showCaption(int permit) {
  if (hub().dynamicCameraSystem->isRunning() && !optionDatas.empty()) {
    dropdown->setValueSilently(0);
    setCaption(*dropdown, optionDatas[0]);
  } else if (const Ref<Permit> known = PermitController::instance->GetPermit(permit)) {
    setCaption(*dropdown, optionOf(known));
  }
}

// They take the place of the doors' buttons, but never under a finger that still wants those.
void CameraController::showArrows(bool shown) {
  arrows_.stop();
  const bool mustWait = shown && areDoorsOffered();
  camPrev_btn->object().setActive(shown);
  camNext_btn->object().setActive(shown);
  carCount->object().parent()->setActive(shown && !mustWait);
  if (mustWait) arrows_ = start(bringArrows());
}

Sequence CameraController::bringArrows() {
  co_await until([] { return !areDoorsOffered(); });
  carCount->object().parent()->setActive(true);
}

void CameraController::hidePanel() {
  dropdown->close();
  object().find<Canvas>()->setEnabled(false);
}

void CameraController::PathFoundEvent() {
  if (engineRuns()) PathFoundCanvasOn(false);
}

void CameraController::PathFoundCanvasOn(bool /*isAuto*/) {
  cameraCanvasContainer->setEnabled(hub().isCanvasOn);  // a story may have hidden it
  scaleTo(object().child(0), 1, 0.2f);
}

void CameraController::StationStopEventFired(bool isStopped) {
  if (cameraCanvasContainer && isStopped) showArrows(false);
  const bool atLastStation = stationStop().state == TrainStoppage::LastStation;
  atLastStation ? hidePanel() : PathFoundEvent();
}

void CameraController::ClimaxEventFired(bool /*isClimax*/) { hidePanel(); }

void CameraController::PauseEventFired(bool isPause) {
  if (isPause) {
    hiddenByPause_ |= cameraCanvasContainer->enabled();
    return hidePanel();
  }
  if (std::exchange(hiddenByPause_, false) && hub().isCanvasOn && engineRuns()) cameraCanvasContainer->setEnabled(true);
  showCaption(_permitId);
}

void CameraController::CameraSelectionIndication(CameraPermitType kind, const List<Ref<AngleButton>>& buttons,
                                                 int currentcategory) {
  for (const Ref<AngleButton>& button : buttons)
    if (button)
      button->button->object().find<Image>()->color =
          button->_type == kind ? categoryColor[currentcategory] : menu().unSel;
}
