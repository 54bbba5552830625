// Step-by-step guidance in a trip: a card over the widget that a step is about, a pointing hand, moving levers, and the
// speed at which the step is done. The game does not use it: its lessons are missions.
#pragma once

#include "events/help/onboarding/MenuOnboarding.h"
#include "platform/interface/Toggle.h"

namespace platform {
class Animator;
class Toggle;
}  // namespace platform

ENUM(OnboardingCharacter, Steward, Mechanic, Driver, Passenger, TrackOperator)
ENUM(ArrowDirection, right, left, up, down)
ENUM(ResponseState, None, ResponseOnly, End_Response)

class StepData : public Component {
 public:
  OnboardingType _onboardingType = OnboardingType::Menu;
  onBoardCategory _onBoardCategory = onBoardCategory::None;
  TutorialType _tutorialType = TutorialType::Career;
  CallingMethod _callingMethod = CallingMethod::Auto;
  InteractionType interactionType = InteractionType::interaction;
  OnboardingCharacter _onboardingCharacter = OnboardingCharacter::Steward;
  ArrowDirection _arrowDirection = ArrowDirection::right;  // where the hand points from
  ResponseState responseState = ResponseState::None;
  Asset<Texture> icon;
  std::string description;
  int stepReward = 0, index = 0;
  Ref<SceneObject> interactionObject;  // card and hand are placed at it
  Ref<Button> interactionButton, interactionButton1;
  Ref<Toggle> interactionDropDown;
  bool isShowed = false, isActiveManually = false, isagainShowed = false, isArrowShowed = false, isBackground = false;
  float targetCondition = 0;  // km/h
  std::string responseText;
  float offSetXCard = 0, offSetYCard = 0, offsetXArrow = 0, offsetYArrow = 0;  // on a screen of 1810 x 905 pixels

  DESCRIBED(StepData)
};

// A career chapter's topics.
struct ChapterOnboarding {
  List<TutorialType> tutorialTypes;
  onBoardCategory _onBoardCategory = onBoardCategory::None;
  DESCRIBED_RECORD
};

class OnboardStepContainer : public Component {
 public:
  List<Ref<MenuStepData>> menuOnboardSteps;
  List<Ref<StepData>> onboardSteps;
  List<ChapterOnboarding> careerOnBoarding;

  DESCRIBED(OnboardStepContainer)
};

class OnboardingController : public Component {
 public:
  List<Ref<Image>> glowBackgrounds;
  Ref<Canvas> canvas;
  Ref<OnboardStepContainer> _StepContainer;
  List<Asset<Texture>> characterTypes;  // by OnboardingCharacter
  Ref<Image> background;
  List<Ref<OnboardingCard>> onboardingCard;  // by side
  SequenceHandle OnboardRoutine;
  int cardSide = 0;  // the card in use
  onBoardCategory _currentOnboardCat = onBoardCategory::None;
  Ref<SceneObject> handParent, throttleParent;
  Ref<Animator> hand, throttle;
  bool isTargetReached = false;
  Ref<StepData> _stepData;  // the current step

  void SetCardPosition(Ref<StepData> step);
  Sequence CheckTarget(Ref<StepData> step);  // until the train runs as the step asks
  void ManualChecktarget();                  // by the lever
  bool IsOnBoardThrottle(TutorialType topic);
  void AutomaticallyCalled(Ref<StepData> step);  // ends the step
  void CalledSeparatedFun(Ref<StepData> step);   // what some topics need first

  void SetHandState(int direction);
  void AccelerateAnim(bool isOn);
  void BrakeAnim(bool isOn);
  void StopAnimation();
  void RemoveListenerInteractionButton() { _stepData = nullptr; }

  // Pauses of a guide's script.
  Sequence CallingCategory();                    // 0.1 s of real time
  Sequence ContinueButtonAction();               // 8 s
  Sequence HighlightItem(Ref<StepData> step);    // a frame
  Sequence EveryTimeCalled(TutorialType topic);  // until no step is under way
  Sequence StartOnboard(TutorialType topic);     // the same, a frame later

  // Steps are chosen by whoever uses the guide: these do nothing.
  void Initialize() {}
  void CallByCategory(onBoardCategory, bool /*isauto*/) {}
  void SpecialOnboard() {}
  void isHighlightClicked() {}
  void isHighlightClicked(bool) {}
  void IsHighlightClicked(TutorialType) {}
  void ContinueButton() {}
  void AssignRuntimeInteraction(TutorialType, Ref<SceneObject>, Ref<Button>, bool /*isCalled*/, Ref<Toggle>) {}
  void AgainCalled() {}
  void StopOnBoard(bool /*isRemoved*/) {}
  void GuidanceAnimation(Ref<StepData>) {}
  Ref<StepData> AvailableCategory(TutorialType) { return nullptr; }
  Ref<StepData> NextOnBoard(TutorialType) { return nullptr; }

  DESCRIBED(OnboardingController)
};
