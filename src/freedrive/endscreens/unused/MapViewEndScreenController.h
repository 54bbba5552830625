// A larger end for levels on a map: the outcome, the objectives one after the other, and a reward that grows with the
// score. The game does not use it; it ends these levels on MapViewEndScreenMapViewController.
#pragma once

#include "platform/platform.h"

class ObjectiveDisplay;
class SeasonChapterLevel;

// A reward, as a card that wobbles when the score reaches it.
class RewardCardItem : public Component {
 public:
  Ref<Image> largeIcon, smallIcon;
  Ref<Label> rewardValue;
  Ref<Rectangle> rectTransform;

  DESCRIBED(RewardCardItem)
};

class MapViewEndScreenController : public Component {
 public:
  // Authored ---------------------------------------------------------------------------------------------------------
  Ref<Button> retryBtn, continueBtn;
  Ref<SceneObject> adsTag;
  Ref<Label> status_center, finalTitle_status;  // the outcome, on the banner and at its place of rest
  List<Ref<Image>> statusBar;
  Ref<CanvasGroup> statusCanvas, finalStatusDisplay, thisParentCanvas, continueCanvas, retryCanvas, continueButton;
  Ref<SceneObject> statusStartPos, statusEndPos, tripEndPos, continueStartPos, continueEndPos;
  // The objectives.
  Ref<SceneObject> contentParent;  // has a vertical layout
  Ref<ObjectiveDisplay> _tempObjectiveDisplay;
  Ref<CanvasGroup> objectiveCanvas, objectiveStatusCanvas;
  Ref<Label> objective_status;
  Ref<SceneObject> objectiveDataStartPos, objectiveDataEndPos, objectiveStatusStartPos, objectiveStatusEndPos;
  // Score and reward.
  Ref<Label> trip_score, peopleCountUpdate;
  Ref<CanvasGroup> tripScoreDisplay, peopleCanvasDisplay, rewardCanvas;
  Ref<Image> rewardFillAmount;
  Ref<RewardCardItem> rewardItemCard;        // travels with the bar's end
  List<Ref<RewardCardItem>> rewardItemList;  // for half, most and all of the score
  Ref<SceneObject> tripScoreStartPos, tripScoreEndPos, peopleCountStartPos, peopleCountEndPos, rewardStartPos,
      rewardEndPos;
  float successAnimationSpeed = 1;

  // State ------------------------------------------------------------------------------------------------------------
  List<Ref<ObjectiveDisplay>> _objectiveDisplayData;
  Ref<SeasonChapterLevel> seasonChapterLevel;
  float givenRewardValue = 0;  // 0: no reward
  bool isRetry = false;

  void Init();
  void ShowScreen(bool isSucess) { start(ShowScreenRoutine(isSucess)); }
  void UpdateSuccessAnimationSpeed();  // a tap hurries the show
  void ContineBtn();
  void ContinueStory(bool isSucess);  // selects the next level after a success
  void Retry();
  static void ChangeRwardValue(bool isSucess);

  DESCRIBED(MapViewEndScreenController)

 private:
  Sequence ShowScreenRoutine(bool isSucess);
  void describeOutcome(bool isSuccess);
  void weighScore() const;
  Sequence showObjectives();
  Sequence showReward();
  void giveCards();
  Sequence glide(Ref<SceneObject> part, Ref<SceneObject> target, bool overshoots = true) const;

  int selectionIndex_ = -1;  // the reward card reached last
};
