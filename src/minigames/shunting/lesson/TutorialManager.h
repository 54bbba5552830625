// The lesson on the player's first visit: a fixed script with one switch and three coaches, of which the first is in
// the way. It has no clock and cannot be lost, because the engine may only move in the direction that is asked for.
#pragma once

#include "minigames/shunting/RailYardShuntingManager.h"
#include "minigames/shunting/switches/CustomSplineSelector.h"
#include "minigames/shunting/units/RailYardShuntingCouplingManager.h"
#include "minigames/shunting/units/RailYardShuntingTrainEngine.h"

class Phrase;
class PointingOnTarget;

namespace shunting {

class ConversationController;

// A shunter whose blocked direction belongs to the script.
class RailYardShuntingTutorialEngine : public RailYardShuntingTrainEngine {
 public:
  // Raised once when it backs onto a coach, and twice when its train does.
  Event<> OnBackwardConnection;

  DESCRIBED(RailYardShuntingTutorialEngine)

 protected:
  void setOwnBlockedDirection(DirectionEnum) override {}
  void UpdateStudentCoupleCollidersOfConnectedCompartments() override;
};

// A switch that the script frees for one tap at a time.
class TutorialCustomSplineSelector : public RailYardSwitch {
 public:
  Event<> OnConnectionClicked;  // also while it is locked

  DESCRIBED(TutorialCustomSplineSelector)

 protected:
  void onTap() override;
};

class TutorialManager : public Component {
 public:
  // A message sets the state that follows it by number, in its response_action.
  INNER_ENUM(TutorialState, None, IntroPhraseEnded, ConnectedWithWrongCompatment, AfterConnectedWrongPhrasesEnd,
             TrainOnCommonTrack_1, WeNeedToTrackSwitchPhrase, FirstClickOnTrackConnection,
             ExcellentNowPushBackwardPhrasesEnded, TrainOnInitiallyEmptyYardTrack, ToDecoupleTapOnTheTrainPhrasesEnded,
             DecoupledWrongCompartment, MoveForwardPhrasesEnded, TrainOnCommonTrack_2,
             NowYouNeedToStopAtMarkerPhrasesEnded, SecondClickOnTrackConnection, CoupledWithCorrectCompartments,
             MoveForwardAndStopPhrase, TrainAssembled, CongratulationsPhrasesEnded)

  Sequence RunTutorial(RailYardShuntingPrefabs railYardShuntingPrefabs);
  TutorialState state() const { return _tutorialState; }

  DESCRIBED(TutorialManager)

 protected:
  void onEnabled() override;
  void onFrame() override;

 private:
  // The script, in this order.
  Sequence setUp();
  Sequence coupleWrongCoach();
  Sequence pushItAside();
  Sequence uncoupleIt();
  Sequence fetchCorrectCoaches();
  Sequence deliverThem();

  // Its steps.
  Sequence PlayInstructionMessageAndWaitTillFinish(Ref<Phrase> phrase, TutorialState tutorialState, bool controlUI);
  Sequence WaitUntillTutorialStateIs(TutorialState target);
  Sequence waitForTrainAt(Ref<SceneObject> checkTransform, TutorialState then);
  Sequence waitForTapOnSwitch(TutorialState tapped);
  bool IsTrainOnTrack(Ref<SceneObject> checkTransform) const;
  void TrainCannotMoveIn(DirectionEnum direction);
  void TurnOffUI();
  void TurnOnUI();
  void FocusCamera(Ref<SceneObject> target);
  Sequence FocusCameraCoroutine(Ref<SceneObject> targetTransform);
  void SpawnCompartments();
  void SpawnDecoupleButtonAndTurnItOff();

  // What the player does.
  void FocusShuntingTrain();
  void OnBackwardConnection();
  void OnConnectionClicked();
  void OnClickedCompartment(Ref<IRailYardShuntingID> id);
  void DecoupleButtonListerner();
  void OnCommunicationResponseReceived(int responseAction);
  void remindIdlePlayer();
  Sequence remind();  // says the last message again

  Ref<RailYardShuntingTutorialEngine> _railYardShuntingTutorialEngine;
  Ref<Follower> _engineSpawnSplineController;
  Ref<TutorialCustomSplineSelector> _trackSwitch;
  Ref<YardTrack> _trackToSpawnCoahesAt;  // has three places; the engine meets the third first
  Ref<YardInputTrainSet> _trainToBeAssembled, _trainThatIsWrong;
  Ref<SceneObject> _commonTrackCheckTransform, _commonTrackCheckTransformForEngineOnly,
      _initiallyEmptyYardTrackCheckTransform, _finalStopPoint;
  Ref<PointingOnTarget> _pointingOnTarget;
  Ref<Button> _decoupleButton;
  Ref<ConversationController> _conversationController;
  Ref<Phrase> _introPhrase, _afterCouplingWrongCompartmentPhrase, _weNeedToTrackSwitchNowPhrase,
      _excellentNowPushBackwardPhrase, _toDecoupleTapOnTheTrainPhrase, _moveForwardPhrase,
      _nowYouNeedToStopAtMarkerPhrase, _moveForwardAndStopPhrase, _congratulationsPhrase;

  RailYardShuntingPrefabs _railYardShuntingPrefabs;
  CoupledConnection _coupledConnection;  // between the engine and the wrong coach
  Ref<RailYardShuntingCompartment> _wrongCompartment;
  List<Ref<RailYardShuntingCompartment>> _correctCompartments;
  int _onBackwardConnectionCount = 0, _clickOnConnectionCount = 0;
  bool _isCameraFollowingEngineOnInput = false;
  Ref<Phrase> _lastPhrase;
  float _idleSeconds = 0;
  TutorialState _tutorialState = TutorialState::None;
};

}  // namespace shunting
