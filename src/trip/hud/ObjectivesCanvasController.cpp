/*
 * Takes each objective through its life on a single card: it slides in, may run against a time
 * limit, is settled as completed or failed, blinks and slides out. ObjectiveDisplay starts the
 * chain, and settle or a newer objective ends it through removeCard. All sequences share the one
 * card, and completedAnim is the lock on it: while it is set, a new objective waits in waiting_.
 * An objective's status leaves None once, so whichever result comes first stands. The smaller
 * components below only fill in or move their own widgets.
 */
#include "trip/hud/ObjectivesCanvasController.h"

#include "core/texts/LocalizationManager.h"
#include "platform/interface/Tweens.h"
#include "presentation/sound/TripVolumes.h"

RECORD_DESCRIPTION(ObjectiveData, objectiveMessage, objectiveStatus, delay)
DESCRIPTION(ObjectivesCard, Component, objectiveDetails, objectiveStatusIcon, objectiveStatusImage)
DESCRIPTION(ObjectiveTimerContainer, Component, _canvasGroup, timerObj, _timer)
DESCRIPTION(ObjectivesCanvasController, Component, _canvasGroup, objectiveCanvas, _objectiveParentTransform,
            objectiveParent, timerAmount, objectiveTimerContainer, objectiveShow, objectiveSucess, objectiveFailed)
DESCRIPTION(ObjectiveDisplay, Component, objectiveName, _icon, objectiveStatus)
DESCRIPTION(ObjectivesClass, Component, objectiveText, objectiveStatus)

namespace {

constexpr float cardHiddenX = 686.6f;
constexpr float timerShownY = -52, timerHiddenY = 52;
constexpr int blinks = 3;

// Null counts as not pending. The callers depend on that before the first objective has come, and
// on settled objectives being turned away.
bool isPending(const Shared<ObjectiveData>& data) { return data && data->objectiveStatus == ObjectiveStatusEnum::None; }

// Keeps the widget's x, so only its height is animated.
void slideToHeight(const Ref<Rectangle>& widget, float y, float duration) {
  slideTo(widget, {widget->anchoredPosition().x, y}, duration);
}

}  // namespace

// The controller ------------------------------------------------------------------------------------------------------

void ObjectivesCanvasController::onStart() {
  timerAmount->fill = 0;
  objectiveCanvas->setEnabled(false);
  // The card lies over the HUD, and touches have to reach what is beneath it.
  objectiveCanvas->blocksTouches = false;
  _canvasGroup->setEnabled(true);
  fade(objectiveCanvas, 0, 0.1f);
  slideCard(cardHiddenX, 0.1f);
  // The slider is read once, here, and multiplied into each volume; running this twice would scale
  // the sounds twice.
  for (const Ref<SoundSource>& sound : {objectiveShow, objectiveSucess, objectiveFailed})
    sound->volume *= effectsSlider();
}

Sequence ObjectivesCanvasController::DisplayObjectiveRoutine(Shared<ObjectiveData> data) {
  if (isPending(objectiveData)) {
    // If this card is leaving already, nothing new starts and the wait below simply covers the
    // rest of its exit.
    removeCard();
    co_await until([this] { return !completedAnim; });
  }
  objectiveShow->play();
  objectiveCanvas->setEnabled(true);
  start(ObjectiveCalled(data));
}

Sequence ObjectivesCanvasController::ObjectiveCalled(Shared<ObjectiveData> data) {
  if (completedAnim) {
    waiting_ = data;
    co_await until([this] { return !completedAnim; });
    // Another objective may have taken this place during the wait, and its entry must not be
    // wiped.
    if (waiting_ == data) waiting_ = nullptr;
    if (!isPending(data)) co_return;  // a quick player has done it by now
  }
  // The ring is full as soon as the card comes, but the limit starts to run only after the 0.2 s
  // below.
  timerAmount->fill = data->delay > 0 ? 1 : 0;
  objectiveData = data;
  objectiveParent->ObjectiveDataFeed(data);
  fade(objectiveCanvas, 1, 0.1f);
  slideCard(0, 0.1f);
  ObjectivesEvent.raise(data);
  co_await seconds(0.2f);
  // The limit of an objective that is leaving already would fail the next one.
  if (data->delay > 0 && objectiveData == data && !completedAnim) timerCoreRoutine = start(TimerUpdate());
}

Sequence ObjectivesCanvasController::TimerUpdate() {
  // Copied because objectiveData can point to another objective later. With a limit of 10 s, the
  // ring stands at 0.75 after 2.5 s.
  const float total = objectiveData->delay;
  for (float elapsed = 0; elapsed < total; co_await nextFrame) {
    elapsed += frameTime();
    timerAmount->fill = 1 - clamp01(elapsed / total);
  }
  ObjectiveFailed();
  TimerStopped();
}

void ObjectivesCanvasController::TimerStopped() {
  timerCoreRoutine.stop();
  timerCoreRoutine = nullptr;
  timerAmount->fill = 0;
}

void ObjectivesCanvasController::ObjectiveCompleted() { settle(ObjectiveStatusEnum::Completed, *objectiveSucess); }
void ObjectivesCanvasController::ObjectiveFailed() { settle(ObjectiveStatusEnum::Failed, *objectiveFailed); }

void ObjectivesCanvasController::ObjectiveCompleted(Shared<ObjectiveData> _objectiveData) {
  if (!isPending(_objectiveData)) return;
  _objectiveData->objectiveStatus = ObjectiveStatusEnum::Completed;
  objectiveSucess->play();
}

void ObjectivesCanvasController::ObjectiveStatus(Shared<ObjectiveData> _objectiveData,
                                                 ObjectiveStatusEnum objectiveStatusEnum) {
  if (isPending(_objectiveData)) _objectiveData->objectiveStatus = objectiveStatusEnum;
}

void ObjectivesCanvasController::settle(ObjectiveStatusEnum status, SoundSource& sound) {
  // Falls back to the waiting objective when the shown one is settled. If A is blinking out and
  // the player already does B, B gets the result and its sound here; ObjectiveCalled then finds it
  // settled and returns without showing a card or raising the event.
  const Shared<ObjectiveData> current = isPending(objectiveData) ? objectiveData : waiting_;
  if (!isPending(current)) return;
  current->objectiveStatus = status;
  sound.play();
  if (current != objectiveData) return;  // its card has not come yet
  // The icon has to change before removeCard, so that the blinking shows the result.
  objectiveParent->ObjectiveCompleted(status == ObjectiveStatusEnum::Completed);
  removeCard();
}

// A card leaves only once: a second sequence would take the next objective's card with it.
void ObjectivesCanvasController::removeCard() {
  if (!completedAnim) completedAnim = start(AgainSamePlace());
}

Sequence ObjectivesCanvasController::AgainSamePlace() {
  // Stops the limit first, or it could expire while the card is leaving.
  TimerStopped();
  for (int step = 0; step < 2 * blinks; ++step) {
    // Even steps hide the icon and odd ones show it, so after 6 steps, 0.6 s, it ends visible.
    // With the pause and the slide the whole exit takes 1.8 s.
    objectiveParent->objectiveStatusIcon->object().setScale(step % 2 == 0 ? 0.0f : 1.0f);
    co_await seconds(0.1f);
  }
  co_await seconds(1);
  slideCard(cardHiddenX, 0.2f);
  co_await seconds(0.2f);
  objectiveParent->ObjectiveRemoved();
  ObjectivesEvent.raise(objectiveData);
  // This releases the sequences that wait for the card. Cleared before the slide is over, it would
  // let the next objective write its text on a card still on its way out.
  completedAnim = nullptr;
}

void ObjectivesCanvasController::slideCard(float x, float duration) {
  slideTo(_objectiveParentTransform, {x, _objectiveParentTransform->anchoredPosition().y}, duration);
}

// Its parts -----------------------------------------------------------------------------------------------------------

void ObjectivesCard::ObjectiveDataFeed(Shared<ObjectiveData> data) {
  objectiveDetails->text = LocalizationManager::TextWritten(data->objectiveMessage);
  objectiveStatusIcon->texture = objectiveStatusImage[0];
  objectiveStatusIcon->object().setScale(1);
}

void ObjectivesCard::ObjectiveCompleted(bool isCompleted) {
  objectiveStatusIcon->texture = objectiveStatusImage[isCompleted ? 1 : 2];
}

void ObjectiveTimerContainer::onStart() {
  fade(_canvasGroup, 0, 0.1f);
  slideToHeight(timerObj, timerHiddenY, 0.1f);
}

void ObjectiveTimerContainer::TimerUpdate(const std::string& timerValue) {
  // A panel that is just leaving would otherwise fade out after its new text has come.
  leaving_.stop();
  _timer->text = timerValue;
  fade(_canvasGroup, 1, 0.1f);
  slideToHeight(timerObj, timerShownY, 0.5f);
}

void ObjectiveTimerContainer::TimerFinished() { leaving_ = start(leave()); }

// Slides out first and fades after that; TimerUpdate can stop it between the two.
Sequence ObjectiveTimerContainer::leave() {
  slideToHeight(timerObj, timerHiddenY, 0.1f);
  co_await seconds(0.1f);
  fade(_canvasGroup, 0, 0.1f);
}

void ObjectiveDisplay::FeedObjectiveDisplay(Shared<ObjectiveData> _tempObjectiveData) {
  objectiveName->text = LocalizationManager::TextWritten(_tempObjectiveData->objectiveMessage);
  // The status is the index, so the list needs a texture for None as well, in the order None,
  // Completed, Failed.
  _icon->texture = objectiveStatus[static_cast<int>(_tempObjectiveData->objectiveStatus)];
}
