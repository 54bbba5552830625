// What the player has to do in a story: one objective at a time, on a card that slides in from the right.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/platform.h"

ENUM(ObjectiveStatusEnum, None, Completed, Failed)

struct ObjectiveData {
  std::string objectiveMessage;
  ObjectiveStatusEnum objectiveStatus = ObjectiveStatusEnum::None;  // changes once
  float delay = 0;                                                  // above 0: the time limit in seconds
  DESCRIBED_RECORD
};

class ObjectivesCard : public Component {
 public:
  Ref<Label> objectiveDetails;
  Ref<Image> objectiveStatusIcon;
  List<Asset<Texture>> objectiveStatusImage;  // pending, completed, failed

  void ObjectiveDataFeed(Shared<ObjectiveData> data);
  void ObjectiveCompleted(bool isCompleted);  // false: failed
  void ObjectiveRemoved() { objectiveDetails->text = ""; }

  DESCRIBED(ObjectivesCard)
};

// A countdown that drops in from the top edge. Missions write its text.
class ObjectiveTimerContainer : public Component {
 public:
  Ref<CanvasGroup> _canvasGroup;
  Ref<Rectangle> timerObj;
  Ref<Label> _timer;

  void TimerUpdate(const std::string& timerValue);  // also brings it into view
  void TimerUpdateAuto(const std::string& timerValue) { _timer->text = timerValue; }
  void TimerFinished();

  DESCRIBED(ObjectiveTimerContainer)

 protected:
  void onStart() override;

 private:
  Sequence leave();

  SequenceHandle leaving_;
};

class ObjectivesCanvasController : public Component {
 public:
  Ref<Canvas> _canvasGroup;
  Ref<CanvasGroup> objectiveCanvas;
  Ref<Rectangle> _objectiveParentTransform;  // slides along x; in view at 0
  Ref<ObjectivesCard> objectiveParent;
  Ref<Image> timerAmount;  // a ring that empties during the time limit
  Ref<ObjectiveTimerContainer> objectiveTimerContainer;
  Ref<SoundSource> objectiveShow, objectiveSucess, objectiveFailed;

  Shared<ObjectiveData> objectiveData;  // the one shown last; null at first
  SequenceHandle completedAnim;         // set while a card leaves
  SequenceHandle timerCoreRoutine;
  // When the card of an objective appears, and again when it has gone.
  using ObjectivesDelegate = Event<Shared<ObjectiveData>>;
  ObjectivesDelegate ObjectivesEvent;

  // Shows an objective. One that is still pending leaves first, with its status unchanged.
  void ObjectiveDisplay(Shared<ObjectiveData> _objectiveData) { start(DisplayObjectiveRoutine(_objectiveData)); }
  void ObjectiveCompleted();
  void ObjectiveFailed();
  void TimerStopped();
  // These two settle a pending objective without touching the card; the first plays the sound of success.
  void ObjectiveCompleted(Shared<ObjectiveData> _objectiveData);
  static void ObjectiveStatus(Shared<ObjectiveData> _objectiveData, ObjectiveStatusEnum objectiveStatusEnum);

  Sequence DisplayObjectiveRoutine(Shared<ObjectiveData> data);
  Sequence ObjectiveCalled(Shared<ObjectiveData> data);
  Sequence TimerUpdate();
  Sequence AgainSamePlace();  // blinks the status icon and slides the card out

  DESCRIBED(ObjectivesCanvasController)

 protected:
  void onStart() override;

 private:
  void settle(ObjectiveStatusEnum status, SoundSource& sound);
  void removeCard();
  void slideCard(float x, float duration);

  Shared<ObjectiveData> waiting_;  // its card comes once the last one has left
};

// One objective with its result, as a row of a story's end screen.
class ObjectiveDisplay : public Component {
 public:
  Ref<Label> objectiveName;
  Ref<Image> _icon;
  List<Asset<Texture>> objectiveStatus;  // by ObjectiveStatusEnum

  void FeedObjectiveDisplay(Shared<ObjectiveData> _tempObjectiveData);

  DESCRIBED(ObjectiveDisplay)
};

// The parts of an objective's row. The game does not use it.
class ObjectivesClass : public Component {
 public:
  Ref<Label> objectiveText;
  Ref<Image> objectiveStatus;

  DESCRIBED(ObjectivesClass)
};
