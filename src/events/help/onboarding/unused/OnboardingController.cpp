/*
 * Building blocks for guiding the player through a trip step by step: placing the card and the
 * hand, judging whether the train or the lever has done what the step asks, and ending the step.
 * The judging methods report through isTargetReached. _stepData and OnboardRoutine are only read
 * or cleared here, so whoever runs the steps has to set them; a cleared OnboardRoutine means that
 * no step is under way. cardSide picks the card in use and must be a valid index into
 * onboardingCard.
 */
#include "events/help/onboarding/unused/OnboardingController.h"

#include "platform/interface/Input.h"
#include "platform/motion/Animator.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/cab/DoorControl.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/EnterCabinController.h"
#include "trip/doors/DoorScript.h"

DESCRIPTION(StepData, Component, _onboardingType, _onBoardCategory, _tutorialType, _callingMethod, interactionType,
            _onboardingCharacter, _arrowDirection, responseState, icon, description, stepReward, index,
            interactionObject, interactionButton, interactionButton1, interactionDropDown, isShowed, isActiveManually,
            isagainShowed, isArrowShowed, isBackground, targetCondition, responseText, offSetXCard, offSetYCard,
            offsetXArrow, offsetYArrow)
RECORD_DESCRIPTION(ChapterOnboarding, tutorialTypes, _onBoardCategory)
DESCRIPTION(OnboardStepContainer, Component, menuOnboardSteps, onboardSteps, careerOnBoarding)
DESCRIPTION(OnboardingController, Component, glowBackgrounds, canvas, _StepContainer, characterTypes, background,
            onboardingCard, cardSide, handParent, throttleParent, hand, throttle)

namespace {

// Offsets in steps are given for this screen and scaled to the real one, each axis by itself: on a
// screen 2715 pixels wide, an offset of 100 to the right becomes 150.
constexpr Vector2 authoredScreen{1810, 905};  // pixels

float throttleLever() { return stage::levers().accCounterTranslation; }

Vector3 beside(const SceneObject& object, float right, float up) {
  return object.position() + Vector3{right * static_cast<float>(screenWidth()) / authoredScreen.x,
                                     up * static_cast<float>(screenHeight()) / authoredScreen.y, 0};
}

}  // namespace

void OnboardingController::SetCardPosition(Ref<StepData> step) {
  const Ref<SceneObject> target = step->interactionObject;
  // The hand's parent moves before the card is hung below it. Without a target object the hand
  // stays where it is and the card goes to the origin.
  if (target) handParent->setPosition(beside(*target, step->offsetXArrow, step->offsetYArrow));
  SceneObject& card = onboardingCard[cardSide]->object();
  card.setParent(handParent);
  card.setPosition({0, 0, 0});
  if (target) card.setPosition(beside(*target, step->offSetXCard, step->offSetYCard));
}

// With a targetCondition of 30, Throttle waits for at least 30 km/h and ApproachingStation for at
// most 30. Any other topic counts as reached at once.
Sequence OnboardingController::CheckTarget(Ref<StepData> step) {
  isTargetReached = false;
  if (step->_tutorialType == TutorialType::Throttle)
    co_await until([step] { return stage::speed() >= step->targetCondition; });
  if (step->_tutorialType == TutorialType::ApproachingStation)
    co_await until([step] { return stage::speed() <= step->targetCondition; });
  isTargetReached = true;
}

// Judges by the lever instead of the speed: fully up at 1 for Throttle, fully down at 0 for
// ApproachingStation. Does nothing without a current step.
void OnboardingController::ManualChecktarget() {
  if (!_stepData) return;
  const bool isDone = (_stepData->_tutorialType == TutorialType::Throttle && throttleLever() == 1) ||
                      (_stepData->_tutorialType == TutorialType::ApproachingStation && throttleLever() == 0);
  if (!isDone) return;
  isTargetReached = true;
  StopAnimation();
}

// The return value is false on every path; the outcome is in isTargetReached, which is set here
// but never reset. For throttle 0.95 of the lever's way is enough, while braking needs exactly 0.
// The three topics also hide the background, whatever the lever's position.
bool OnboardingController::IsOnBoardThrottle(TutorialType topic) {
  const bool isBraking = topic == TutorialType::ApproachingStation || topic == TutorialType::BrakeToHalt;
  if (!isBraking && topic != TutorialType::Throttle) return false;
  background->object().setActive(false);
  if (isBraking ? throttleLever() == 0 : throttleLever() >= 0.95f) isTargetReached = true;
  return false;
}

void OnboardingController::AutomaticallyCalled(Ref<StepData> /*step*/) {
  try {
    // Emptying the handle is what lets EveryTimeCalled go on.
    std::exchange(OnboardRoutine, nullptr).stop();
    // SetCardPosition hung the card below handParent; it goes back to the canvas so that hiding
    // the hand does not hide it too.
    onboardingCard[cardSide]->object().setParent(canvas->object());
    _stepData = nullptr;
    background->object().setActive(false);
    _currentOnboardCat = onBoardCategory::None;
  } catch (const Error&) {
    // An error leaves the steps after it undone, so the whole canvas is switched off instead.
    if (canvas) canvas->setEnabled(false);
  }
}

void OnboardingController::CalledSeparatedFun(Ref<StepData> step) {
  if (!step) return;
  if (step->_tutorialType == TutorialType::EnterCab || step->_tutorialType == TutorialType::LevelIntro)
    start(stage::hub().enterCabinController->Initialize());
  if (step->_tutorialType != TutorialType::DoorOpen) return;
  const DoorControl& panel = *stage::doors().doorControl;
  panel.container->setActive(true);
  // Both the panel and its buttons have to be enabled, or the player could not carry out the step.
  for (const Ref<Button>& door : panel.DoorB) door->interactable = true;
}

void OnboardingController::SetHandState(int direction) {
  // The hand keeps moving at its own pace when the game's time is slowed.
  hand->inRealTime = true;
  hand->set("HandMovement", static_cast<float>(direction));
}

void OnboardingController::AccelerateAnim(bool isOn) { throttle->set("Accelerate", isOn); }
void OnboardingController::BrakeAnim(bool isOn) { throttle->set("Brake", isOn); }

// Puts the hand's movement back to 0 and both lever animations off. A card that still hangs below
// handParent disappears with it.
void OnboardingController::StopAnimation() {
  hand->set("HandMovement", 0);
  handParent->setActive(false);
  AccelerateAnim(false);
  BrakeAnim(false);
}

Sequence OnboardingController::CallingCategory() { co_await realSeconds(0.1f); }
Sequence OnboardingController::ContinueButtonAction() { co_await seconds(8); }
Sequence OnboardingController::HighlightItem(Ref<StepData>) { co_await nextFrame; }

Sequence OnboardingController::EveryTimeCalled(TutorialType) {
  // The topic plays no part: this waits for whichever step is under way.
  co_await until([this] { return !OnboardRoutine; });
}

Sequence OnboardingController::StartOnboard(TutorialType topic) {
  // The frame's delay lets a step started in the same frame fill OnboardRoutine before it is
  // checked.
  co_await nextFrame;
  co_await EveryTimeCalled(topic);
}
