// The end screen of the career's speed contests. It posts the trip's top speed, and reveals the day's pay, the player's
// rank and best, and the top ten. Signed out or offline it shows the trip's own result.
#pragma once

#include "freedrive/endscreens/EndScreenController.h"

class SmileyMenuController;

// One row of the board.
class LeaderBoardSampleCard : public Component {
 public:
  Ref<Label> playerName, scoreValue, ranking;

  DESCRIBED(LeaderBoardSampleCard)
};

class LeaderBoardEndScreenController : public EndScreenController {
 public:
  Ref<SceneObject> endScreenObj, loader;
  // The outcome
  Ref<SceneObject> missionStatusObj;
  Ref<Image> missionStatusDisplay;
  List<Asset<Texture>> missionStatus;  // success, failure
  List<Color> missionStatusColor;      // the same
  Ref<Label> missionStatusText, missionStatusReason;
  // The figures: each a group and its value
  Ref<SceneObject> inGameMoney, inGameGems, yourRanking, topSpeed, onlineTopSpeed;
  Ref<Label> inGameMoneyValue, inGameGemsValue, rankingPosition, topSpeedEndScreen, onlineTopSpeedEndScreen;
  // The board
  Ref<SceneObject> stopDetails, gridParent;
  Ref<Label> titlePosition;
  Ref<LeaderBoardSampleCard> _sampleCardEndScreen;
  List<Ref<LeaderBoardSampleCard>> endScreenCardList;
  Ref<CanvasGroup> interNetPrompt;
  // Photo mode opens this prompt after a picture of the screen.
  Ref<CanvasGroup> helpCanvas;
  Ref<SceneObject> shareObj;
  Ref<Button> fb, instagram, close;

  float timer = 0.25f;   // seconds between two steps
  float totalTimer = 2;  // seconds of the pay's count-up

  void Init() override;
  void onOpen(bool isSucess) override;
  void InterNetPromptEnable();
  static void RearrangeOrder(bool lowestValue);  // sorts the loaded board by score
  void DestoryStationCard();

  DESCRIBED(LeaderBoardEndScreenController)

 protected:
  void onFrame() override;

 private:
  void bindCommunityLinks();
  Sequence revealAll(bool isSucess);
  Sequence showPay(bool isSucess);
  Sequence showFigures(bool isSucess);
  Sequence showBoard();
  void addRow(const std::string& ranking, const std::string& player, const std::string& score);
  Sequence reveal(Ref<SceneObject> widget);  // scales it in, then pauses
  SmileyMenuController& report() const;

  bool isFinished = false;
};
