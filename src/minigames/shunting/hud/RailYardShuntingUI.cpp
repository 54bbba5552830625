#include "minigames/shunting/hud/RailYardShuntingUI.h"

#include "core/utilities/CommonFunctions.h"
#include "minigames/shunting/camera/WorldPointUIAnchor.h"
#include "platform/space/Raycast.h"

namespace shunting {

DESCRIPTION(RailYardShuntingUI, Component, container, throttleMeter, accelerator, accCollider, accLeverFactor,
            accelatorVect, accLeverStartPos, accLeverEndPos, _camera, _focsuShuntingTrainButton, _timerText,
            _timerTextConatiner, _cinematicPanelCanvasGroup, _stopPointMarkerAnchor, _winPanel, _lostPanel,
            _mismatchMessagePanel, OnGameWon, OnGameLost, ShowMismatchMessage)

namespace {

constexpr float tapRayLength = 1000;
constexpr float blinkBelow = 10;  // seconds left
constexpr Color blinkColor{1, 0, 0, 1};
constexpr float overlayInSpeed = 4, overlayOutSpeed = 8;  // alpha per second
constexpr float bannerTime = 1, bannerHudOffTime = 0.5f;

}  // namespace

void RailYardShuntingUI::onEnabled() {
  if (_focsuShuntingTrainButton) _focsuShuntingTrainButton->clicked.add(this, [] { OnFocusShuntingTrain.raise(); });
  if (_timerText) _timerTextStartColor = _timerText->color;
}

void RailYardShuntingUI::onStart() {
  if (_camera && _focsuShuntingTrainButton && throttleMeter && accCollider && accelerator && container && _winPanel)
    SetLeverToMiddle();
  else
    logError("Assign the necessary references!");
}

void RailYardShuntingUI::onFrame() {
  if (container && container->isActiveInScene()) readLever();
  for (const Touch& touch : touches())
    if (touch.phase == TouchPhase::began) readUnitTap(touch.position);
}

void RailYardShuntingUI::onDisabled() {
  if (_focsuShuntingTrainButton) _focsuShuntingTrainButton->clicked.removeAll();
  if (_inputFlag) releaseLever();  // or the engine would run on under the pause panel
  // A pause in the red half of a blink must not make red the start colour.
  if (_timerText) _timerText->color = _timerTextStartColor;
}

// The lever and taps --------------------------------------------------------------------------------------------------

// The lever belongs to the finger that took it, whatever other fingers rest on the screen.
void RailYardShuntingUI::readLever() {
  for (const Touch& touch : touches()) {
    if (_inputFlag || touch.phase != TouchPhase::began || widgetAt(touch.position) != accCollider) continue;
    _inputFlag = true;
    leverFinger_ = touch.finger;
    initPos = touch.position;
  }
  if (!_inputFlag) return;
  const auto touch = std::ranges::find(touches(), leverFinger_, &Touch::finger);
  if (touch == touches().end() || touch->phase == TouchPhase::ended) return releaseLever();

  const float drag = touch->position.y - initPos.y;
  accCounter = std::clamp(oldAccCounter + accLeverFactor * drag / static_cast<float>(screenWidth()), 0.0f, fullTravel);
  ShaftMovement();
  if (accCounter != preaccValue) {
    preaccValue = accCounter;
    OnLeverMoved.raise(accCounter / fullTravel);
  }
}

void RailYardShuntingUI::releaseLever() {
  _inputFlag = false;
  SetLeverToMiddle();
}

void RailYardShuntingUI::ShaftMovement() {
  const float accCounterTranslation = accCounter / fullTravel;
  accelerator->setLocalPosition(accelatorVect * remap(accCounterTranslation, 0, 1, accLeverStartPos, accLeverEndPos));
}

void RailYardShuntingUI::SetLeverToMiddle() {
  accCounter = oldAccCounter = preaccValue = neutral;
  ShaftMovement();
  OnLeverMoved.raise(neutral / fullTravel);
}

void RailYardShuntingUI::readUnitTap(Vector2 place) const {
  const std::optional<RayHit> hit = castRay(_camera->rayThrough(place), tapRayLength, layer(unitLayer));
  const Ref<SceneObject> parent = hit ? hit->collider->object().parent() : nullptr;
  if (const Ref<IRailYardShuntingID> unit = parent ? parent->find<IRailYardShuntingID>() : nullptr)
    OnClickedCompartment.raise(unit);
}

// What is shown -------------------------------------------------------------------------------------------------------

void RailYardShuntingUI::SetTime(float time) {
  _time = time;
  const float shown = std::max(time, 0.0f);
  const int wholeSeconds = truncated(shown);
  _timerText->text = padded(wholeSeconds / 60, 2) + ":" + padded(wholeSeconds % 60, 2);

  const float fraction = shown - static_cast<float>(wholeSeconds);
  if (time > blinkBelow)
    _timerText->color = _timerTextStartColor;
  else if (time < blinkBelow && fraction != 0.5f)
    _timerText->color = fraction > 0.5f ? blinkColor : _timerTextStartColor;
}

void RailYardShuntingUI::SetTimerAndFocusButtonStatus(bool active) { _timerTextConatiner->setActive(active); }

void RailYardShuntingUI::SetStatus(bool active, float animationTime) {
  scaling_.stop();
  _timerTextConatiner->setActive(active);
  _focsuShuntingTrainButton->object().setActive(active);
  _stopPointMarkerAnchor->object().setActive(active);
  scaling_ = start(CommonFunctions::ScaleRoutine(animationTime, container, active));
  if (!active) releaseLever();
  showOverlay(!active);
}

// The fades start from the far end, so repeating one would flicker.
void RailYardShuntingUI::showOverlay(bool shown) {
  if (isOverlayShown_ == shown) return;
  isOverlayShown_ = shown;
  fading_.stop();
  fading_ =
      start(shown ? CommonFunctions::CanvasGroupFadeIn(_cinematicPanelCanvasGroup, overlayInSpeed, true, true)
                  : CommonFunctions::CanvasGroupFadeOut(_cinematicPanelCanvasGroup, overlayOutSpeed, false, false));
}

void RailYardShuntingUI::OnGameWon() { start(flash(_winPanel)); }

void RailYardShuntingUI::OnGameLost() {
  start(flash(_lostPanel));
  SetStatus(false, bannerHudOffTime);
}

void RailYardShuntingUI::ShowMismatchMessage(float animationTime) {
  SetStatus(false, bannerHudOffTime);
  start(CommonFunctions::ScaleRoutine(animationTime, _mismatchMessagePanel, true));
}

Sequence RailYardShuntingUI::flash(Ref<SceneObject> panel) {
  panel->setActive(true);
  co_await seconds(bannerTime);
  panel->setActive(false);
}

}  // namespace shunting
