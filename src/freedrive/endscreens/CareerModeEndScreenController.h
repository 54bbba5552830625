// The end screen of story levels. A level may have several parts, which are played in one trip: after each one the
// screen lists what was to be done and what came of it, and its button goes on with the next part. After the last part,
// or a failure, the button leads back to the season.
#pragma once

#include "freedrive/endscreens/EndScreenController.h"
#include "stage/EventEnum.h"

class MapViewEndScreenMapViewController;
class ObjectiveDisplay;

// One look of the screen: there is one for a success, and a plain one for talks and failures.
class StoryEndScreenDisplay : public Component {
 public:
  Ref<CanvasGroup> canvasGroup;
  Ref<Label> level, outcome, reason;  // its title; how the part ended; why the trip failed
  Ref<Button> continueButn;
  Ref<ObjectiveDisplay> _tempObjectiveDisplay;  // a row's template
  Ref<SceneObject> contentParent;               // hidden without objectives
  List<Ref<ObjectiveDisplay>> _objectiveDisplayData;

  void Init();
  void ShowScreen(bool isSucess);
  void ContinueStory(bool isSucess);

  DESCRIBED(StoryEndScreenDisplay)

 protected:
  void onFrame() override;  // the back key continues too

 private:
  void RemovedObjective();
  void ObjectiveDataFeeding();
  void describeOutcome(bool isSucess);
  void offerToContinue(bool isSucess);
  void SeasonChapter(bool isSucess);  // records a finished level
  void UnlockNextChapterFirstCard();  // the first season's last level opens the second season
};

class CareerModeEndScreenController : public EndScreenController {
 public:
  Ref<StoryEndScreenDisplay> sucessEndScreen, neturalEndScreen;
  Ref<StoryEndScreenDisplay> storyEndScreenDisplay;                          // of this report
  Ref<MapViewEndScreenMapViewController> mapViewEndScreenMapViewController;  // for seasons that are played on a map
  Ref<CanvasGroup> cinematicCanvasGroup, mapViewEndScreenCanvasGroup;

  void Init() override;
  void onOpen(bool isSucess) override;
  void ShowEndScreen(bool isSucess);
  void CareerModeVideoAdRewardedEvent() {}

  DESCRIBED(CareerModeEndScreenController)
};
