// The larger end screen of map seasons, which the game keeps for later.
#include <gtest/gtest.h>

#include "events/SeasonTrip.h"
#include "freedrive/endscreens/unused/MapViewEndScreenController.h"
#include "platform/interface/Layout.h"

namespace {

// Builds the screen from bare widgets instead of a scene: every reference set in SetUp hangs under
// one screen object, while the running level supplies the event and its objectives.
struct MapEndScreen : testing::Test {
  SeasonTrip level;
  Ref<MapViewEndScreenController> screen;

  template <class Widget>
  Ref<Widget> make() {
    // The rectangle goes on before the widget, and SetUp later looks it up again for the reward
    // card.
    const Ref<SceneObject> object = SceneObject::make("widget", screen->object());
    object->add<Rectangle>();
    return object->add<Widget>();
  }

  void SetUp() override {
    ASSERT_TRUE(level.start(EventEnum::speedLimitHelp));
    screen = SceneObject::make("screen")->add<MapViewEndScreenController>();
    screen->object().add<Canvas>();
    MapViewEndScreenController& s = *screen;
    for (Ref<Button>* button : {&s.retryBtn, &s.continueBtn}) *button = make<Button>();
    for (Ref<Label>* label :
         {&s.status_center, &s.finalTitle_status, &s.objective_status, &s.trip_score, &s.peopleCountUpdate})
      *label = make<Label>();
    for (Ref<CanvasGroup>* group : {&s.statusCanvas, &s.finalStatusDisplay, &s.thisParentCanvas, &s.continueCanvas,
                                    &s.retryCanvas, &s.continueButton, &s.objectiveCanvas, &s.objectiveStatusCanvas,
                                    &s.tripScoreDisplay, &s.peopleCanvasDisplay, &s.rewardCanvas})
      *group = make<CanvasGroup>();
    for (Ref<SceneObject>* place :
         {&s.adsTag, &s.statusStartPos, &s.statusEndPos, &s.tripEndPos, &s.continueStartPos, &s.continueEndPos,
          &s.objectiveDataStartPos, &s.objectiveDataEndPos, &s.objectiveStatusStartPos, &s.objectiveStatusEndPos,
          &s.tripScoreStartPos, &s.tripScoreEndPos, &s.peopleCountStartPos, &s.peopleCountEndPos, &s.rewardStartPos,
          &s.rewardEndPos})
      *place = &make<Image>()->object();
    s.statusBar.add(make<Image>());
    s.rewardFillAmount = make<Image>();
    s.rewardItemCard = make<RewardCardItem>();
    // Nothing in make fills the card's own rectangle reference, so it is taken from the Rectangle
    // that make added.
    s.rewardItemCard->rectTransform = s.rewardItemCard->object().find<Rectangle>();
    s.contentParent = &make<VerticalLayout>()->object();
    s._tempObjectiveDisplay = findTemplate("trip/report/objective")->find<ObjectiveDisplay>();
    // Init comes last, when all the references above are assigned.
    s.Init();
  }
};

TEST_F(MapEndScreen, TellsTheOutcomeListsTheObjectivesAndOffersAnotherTryAfterAFailure) {
  // One of the two objectives counts as done, which gives "1/2" after a failure as well as after a
  // success.
  MainController::_eventSystemManager->_currentEvent->_objectiveData[0]->objectiveStatus =
      ObjectiveStatusEnum::Completed;
  // The failure goes first, because the last check expects an unfinished level then and a finished
  // one after the win. Both rounds use the same screen, so the objective count of 2 also shows
  // that a second showing does not pile up a second list.
  for (const bool isWon : {false, true}) {
    screen->ShowScreen(isWon);
    runSeconds(8);
    EXPECT_EQ(screen->finalTitle_status->text, isWon ? "TRIP COMPLETED" : "TRIP FAILED");
    EXPECT_EQ(screen->_objectiveDisplayData.count(), 2);
    EXPECT_EQ(screen->objective_status->text, "1/2 Objective Completed");
    EXPECT_EQ(screen->retryCanvas->alpha, isWon ? 0 : 1);
    const auto state = MainController::seasonCareerData->GetChapterStateLevel(EventEnum::speedLimitHelp);
    EXPECT_EQ(state == State_Chapter_Level::finished, isWon);
  }
}

}  // namespace
