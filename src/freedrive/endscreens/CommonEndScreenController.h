// The end screen of free drives and ordinary career days. It reveals the outcome, the coins earned, the trip's
// figures, a row for every stop and the score, one after the other; a tap or the back key shows the rest at once.
#pragma once

#include "freedrive/endscreens/EndScreenController.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/interface/Layout.h"
#include "platform/interface/ScrollView.h"

class ReportMenuSplash;
class SmileyMenuController;

// The row of one stop.
class SampleCardEndScreen : public Component {
 public:
  Ref<Label> stationName, due, arrival, accuracy;

  DESCRIBED(SampleCardEndScreen)
};

class CommonEndScreenController : public EndScreenController, public ClickHandler {
 public:
  Ref<SceneObject> endScreenObj;
  // The outcome
  Ref<SceneObject> missionStatusObj;
  Ref<Image> missionStatusDisplay;
  List<Asset<Texture>> missionStatus;  // success, failure
  List<Color> missionStatusColor;      // the same
  Ref<Label> missionStatusText, missionStatusReason;
  // The figures: each a group and its value
  Ref<SceneObject> inGameMoney, inGameGems, topSpeed, passengers, distance, timeTaken, tripScore;
  Ref<Label> inGameMoneyValue, inGameGemsValue, topSpeedEndScreen, passengerEndScreen, distanceEndScreen,
      timeTakenEndScreen, tripScoreEndScreen;
  // The stops
  Ref<SceneObject> stopDetails, gridParent;
  Ref<SampleCardEndScreen> _sampleCardEndScreen;
  List<Ref<SampleCardEndScreen>> endScreenCardList;
  Ref<Image> destinationPicture;  // fills the room below a short list
  // The career's rating; in free drive `dummyObj` takes its place
  Ref<SceneObject> rewardTier, failureStatusObj, dummyObj;
  Ref<Image> scoreBar, scoreBarFillAmount;
  List<Ref<Image>> rewardStatusObj, rewardObjIndication;  // the three tiers, and their highlights
  List<Asset<Texture>> rewardStatus;                      // the splash's card, by stars - 1
  Ref<ReportMenuSplash> reportMenuSplash;
  // The columns, which slide aside for the score
  Ref<Rectangle> content;
  Ref<ScrollView> scrollRect;
  Ref<ScrollBar> scrollbar;
  Ref<ContentSize> reportScreenContent;
  Ref<HorizontalLayout> horizontalLayoutGroup;

  float timer = 0.2f;    // seconds between two steps
  float totalTimer = 2;  // seconds of a count-up

  void Init() override;
  void onOpen(bool isSucess) override;
  void recordResult(bool isSucess) override;  // with the rewards for the stars
  void onClick(const Press&) override { hurried = true; }

  static int StarCount();
  Color AccuracyColor(float stoppingPercentage) const;
  Color TimingColor(float arrivalData, float currentTime) const;
  void DestoryStationCard();

  DESCRIBED(CommonEndScreenController)

 protected:
  void onFrame() override;

 private:
  Sequence CommonEndSceenValue(bool isSucess);
  void showOutcome(bool isSucess);
  Sequence showPay(bool isSucess);
  Sequence showFigures();
  Sequence showStops(bool isSucess);
  void showDestination();
  void fillRow(SampleCardEndScreen& row, int stopIndex) const;
  Sequence ContentMovement(float value);
  Sequence ScrollBarMovement(float currentValue);
  Sequence ScoreDisplay();
  Sequence showRating();
  Sequence fillScoreBar();
  Sequence Selection(int i);
  Sequence DeSelection(int i);
  void prepareScoreCard();       // with the tiers if the trip earns stars
  void grantRewards(int stars);  // with the pay, so that leaving the game during the reveal loses nothing
  Sequence showRewards(int stars);

  Sequence scaleIn(Ref<SceneObject> widget);
  Sequence reveal(Ref<SceneObject> widget);  // scales it in, then pauses
  Sequence pause(float duration);
  Sequence countUp(Ref<Label> label, std::string prefix, float value);
  float stepTime() const;  // of this frame; a whole minute once the player is in a hurry
  void arrangeColumns(bool on);
  SmileyMenuController& report() const;

  enum class Stage { closed, revealing, finished };
  Stage stage = Stage::closed;
  bool hurried = false;
  int selectionIndex = -1;  // the highest tier that is lit
  float tripSeconds = 0;
};
