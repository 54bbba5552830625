// What new players are shown in the menu: one card at a time, beside the widget that it speaks of, over a backdrop that
// leaves with the last card.
//
//   menuOnboarding->AddStepsToQueue(step);
//   start(menuOnboarding->CallStepQueue());  // until the step's isShown is set
#pragma once

#include "events/OnboardingVocabulary.h"
#include "events/help/onboarding/OnboardingCard.h"
#include "ui/transitions/UIElement.h"

ENUM(OnboardingType, Menu, Game)
ENUM(CallingMethod, Auto, Manual)
ENUM(InteractionType, interaction, nonInteraction)

class MenuStepData : public Component {
 public:
  InteractionType interactionType = InteractionType::interaction;
  Ref<UIElement> interactionItem;       // the card stands on the side from which this moves in; none: below
  std::string messageText, buttonText;  // text keys; without a button text there is no button
  bool isShown = false;                 // the player has answered

  DESCRIBED(MenuStepData)
};

class OnboardingSteps : public Component {
 public:
  List<Ref<MenuStepData>> menuOnboardSteps;

  DESCRIBED(OnboardingSteps)
};

class MenuOnboarding : public Component {
 public:
  Event<> newStepEvent;  // never raised
  List<Ref<MenuStepData>> onboardStepQueue;
  Ref<Image> background;
  List<Ref<Image>> glowBackgrounds;  // by originDirection
  Ref<CanvasGroup> mainBG, glowParent;
  Ref<OnboardingCard> onboardingCard;
  List<Ref<UIElement>> allElements;

  void AddStepsToQueue(Ref<OnboardingSteps> stepContainer);
  void AddStepsToQueue(Ref<MenuStepData> step);
  Sequence CallStepQueue();  // presents the first step, and ends when it has been answered
  void StepCall(Ref<MenuStepData> step);
  void DetermineDirection(Ref<UIElement> interactionItem);

  DESCRIBED(MenuOnboarding)

 protected:
  void onCreated() override;

 private:
  void showGlow(originDirection side);
  Sequence pulse();
  void close();

  SequenceHandle pulsing_;
};

// What the game shows a new player in the main menu: the lessons one by one, the first of which is a short drive, each
// until it is won or declined, and then, once, the way into the story.
class FirstSteps : public Component {
 public:
  Ref<MenuStepData> firstDrive, nextLesson, story;
  Ref<Button> storyGlow;  // lies over the menu's story tile

  void offer(const Ref<SceneObject>& storyTile);  // the main menu has opened
  bool dismiss();                                 // says no; false if no card is up

  DESCRIBED(FirstSteps)

 private:
  Sequence present(Ref<MenuStepData> step, Ref<SceneObject> storyTile);
  Sequence frame(Ref<SceneObject> storyTile);  // while the story is offered
  void answer(bool isAccepted);
  void startNextLesson();

  Ref<MenuStepData> current_;
  SequenceHandle presenting_;
};
