#include "career/Seasons.h"
#include "core/start/MenuController.h"
#include "events/ChapterTrip.h"
#include "events/help/onboarding/HelpControllerForMenu.h"
#include "events/help/onboarding/unused/OnboardingController.h"
#include "store/RewardMenus.h"
#include "trip/driver/PlayerTrainManager.h"

namespace {

using Onboarding = RewardMenus;

TEST_F(Onboarding, PresentsOneStepARunBesideItsWidget) {
  MenuOnboarding& cards = *MenuController::menuOnboarding;
  cards.start(cards.CallStepQueue());  // nothing to present
  EXPECT_FALSE(cards.onboardingCard->object().isActive());

  const Ref<SceneObject> content = SceneObject::make("steps");
  const Ref<OnboardingSteps> steps = content->add<OnboardingSteps>();
  for (const char* message : {"one", "two"}) {
    steps->menuOnboardSteps.add(SceneObject::make(message, content)->add<MenuStepData>());
    steps->menuOnboardSteps.back()->messageText = message;
  }
  const Ref<UIElement> widget = content->add<UIElement>();
  steps->menuOnboardSteps[1]->interactionItem = widget;
  widget->origin = originDirection::right;
  cards.AddStepsToQueue(steps);
  const Vector2 places[] = {{0, -360}, {180, 0}};
  for (int i : {0, 1}) {
    cards.start(cards.CallStepQueue());
    runSeconds(0.5f);
    EXPECT_EQ(cards.onboardingCard->messageText->text, i == 0 ? "one" : "two");
    EXPECT_EQ(cards.onboardingCard->rectTransform->anchoredPosition(), places[i]);
    EXPECT_FALSE(cards.onboardingCard->continueBtn->object().isActive()) << "without a text there is no button";
    EXPECT_NEAR(cards.mainBG->alpha, 0.9f, 0.01f);
    steps->menuOnboardSteps[i]->isShown = true;
    runSeconds(0.1f);
  }
  stopAllTweens();  // as the trip does that a lesson starts
  EXPECT_EQ(cards.mainBG->alpha, 0);
}

TEST_F(Onboarding, OneHandPointsAtOneWidgetAtATime) {
  offerAllLevels();
  const Ref<SceneObject> menu = SceneObject::make("menu"), first = SceneObject::make("first", menu),
                         second = SceneObject::make("second", menu), hand = SceneObject::make("hand", menu);
  for (const Ref<SceneObject>& each : {first, second, hand}) each->add<Rectangle>();
  HelpControllerForMenu& help = *menu->add<HelpControllerForMenu>();
  help.helpIcon = hand->add<Image>();
  help.helpTranform = hand->find<Rectangle>();
  const auto isAt = [&](const Ref<SceneObject>& widget) {
    runSeconds(0.1f);
    return hand->isActive() && hand->parent() == widget;
  };

  using enum State_Chapter_Level;
  help.HelpBasedOnFirstLevel(true, first, 2, 0, finished);
  EXPECT_FALSE(isAt(first)) << "the level is not finished";
  help.HelpBasedOnFirstLevel(true, first, 2, 0, playable);
  EXPECT_TRUE(isAt(first));
  EXPECT_EQ(help.helpTranform->size(), (Vector2{512, 512}));
  help.HelpBasedOnFirstLevel(true, second, 9, -1, locked);
  EXPECT_TRUE(isAt(second));
  EXPECT_EQ(help.helpTranform->size(), (Vector2{218, 298}));
  help.HelpBasedOnFirstLevel(false, second, 9, 0, playable);
  EXPECT_FALSE(hand->isActive());
}

TEST(TripOnboarding, AStepEndsWhenTheTrainRunsAsItAsks) {
  RunningTrip trip;
  ASSERT_TRUE(startChapter(trip, CareerGenerationType::Normal));
  const Ref<SceneObject> content = SceneObject::make("guide");
  OnboardingController& guide = *content->add<OnboardingController>();
  const Ref<StepData> step = content->add<StepData>();
  trip.driver().instantiated = false;
  struct Case {
    TutorialType topic;
    float before, after;
  };
  for (const auto& [topic, before, after] :
       {Case{TutorialType::Throttle, 39, 40}, Case{TutorialType::ApproachingStation, 41, 40}}) {
    step->_tutorialType = topic;
    step->targetCondition = 40;
    PlayerTrainManager::speed = before;
    guide.start(guide.CheckTarget(step));
    runSeconds(0.5f);
    EXPECT_FALSE(guide.isTargetReached) << nameOf(topic);
    PlayerTrainManager::speed = after;
    runSeconds(0.1f);
    EXPECT_TRUE(guide.isTargetReached) << nameOf(topic);
  }
}

}  // namespace
