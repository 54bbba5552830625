// The base of every story mission, tutorial and challenge. The mission director places one from a template and runs its
// StartEvent once the train has come far enough.
//
// A mission's own StartEvent starts this one beside itself, then goes through its states: it shows and says things and
// waits. What is said moves it on: OnCommunicationReceived hands over the state to go to. Stage.h has the words that
// such a script is written in, and missions/README.md tells how to add one.
#pragma once

#include "events/conversations/Phrase.h"
#include "events/cutscenes/CutsceneController.h"
#include "platform/interface/Canvas.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "stage/EventEnum.h"
#include "trip/hud/ObjectivesCanvasController.h"

ENUM(EndScreenType, Neutral, Epic, Bonus)

struct BonusLevelData {
  std::string bonusLevelMessage;
  List<CharacterName> bonusCharacter;
  DESCRIBED_RECORD
};

class EventBaseClass : public Component {
 public:
  Ref<CutsceneController> cutsceneController;  // none until the mission places it
  Ref<SceneObject> cutsceneObject;             // carries it
  float start_percentage = 0;  // how much of the way to its station the train has covered when it starts
  Ref<Phrase> _phrase;
  Shared<ObjectiveData> _commonObjectiveData;  // announced last
  bool brakeApplied = false;
  SequenceHandle _emergencyIndication;
  EventEnum typeOfEvent = EventEnum::none;
  EndScreenType endScreenType = EndScreenType::Neutral;
  BonusLevelData _bonusLevelData;
  bool init_at_start = false;
  List<Shared<ObjectiveData>> _objectiveData;  // in their order

  virtual Sequence StartEvent();
  virtual void EndEvent();
  // Outside a season, the trip has ended before the mission. Its StartEvent has been stopped.
  virtual void onTripEnded();
  virtual Sequence UpdateRoutine();  // the game does not use it
  virtual void OnCommunicationReceived(const CommData& /*_commonData*/) {}
  virtual void OnObjectiveReceived(Shared<ObjectiveData> /*_objectiveData*/) {}

  virtual void EngineStartDoorControl();
  virtual void AutoBreakApplied(bool isStoppedBeforeMarker);
  virtual void ChangeCutSceneCamera(bool changeCutScene, bool endScene);
  // A value that runs from one end to the other, as a bar and in figures. The game does not use it.
  virtual Sequence EmergencyReport(float totalTimer, float fromValue, float toValue, Ref<Image> fillingAmount,
                                   Ref<Label> displayValue, bool isFloat);
  virtual void ControlCanvasGroup(Ref<CanvasGroup> canvasGroup, int alphaValue, bool isInteractable);
  // The group may catch touches, but its own controls don't react.
  virtual void ControlCanvasGroupInteractAble(Ref<CanvasGroup> canvasGroup, int alphaValue, bool isInteractable);

  // The game does not use these.
  Sequence EventStartCounter();
  // Until the next station is as near as this speed needs. Faster trains need more.
  Sequence WaitUntillDistanceCrossed(float requiredDistance, float requiredSpeed);

  DESCRIBED(EventBaseClass)

 protected:
  void onCreated() override;
  void onDestroyed() override;

  // How most levels begin: runs the StartEvent above beside the mission's own, and ends when the loading screen has
  // gone. The HUD is hidden then.
  Sequence begin();
  Sequence lightTheWay();                  // the head lamp is on once the engine runs, if it is dark
  Sequence brakeForStation();              // where the level asks for it, takes over from who comes in too fast
  CutsceneController& placeCutsceneRig();  // takes the view; a rig that is there already is kept
  void removeCutsceneRig();                // gives the view back
};
