// The card that shows the train for which the player waits at a Red signal. It also applies the emergency brake when
// the player comes too fast towards such a signal, and removes the awaited train if that one does not move either.
#pragma once

#include "platform/platform.h"

class AITrainManager;
class TrackItem;
class TrainPathFinder;
class TrainWaitCardData;

class RenderCamController : public Component {
 public:
  Ref<Canvas> container;
  List<Ref<TrainWaitCardData>> allCards;          // those in use; the template has them as children
  List<Ref<AITrainManager>> dependantTrainsList;  // every train awaited since the card opened
  bool isRenderCamActive = false;
  int timerCount = 0;  // seconds for which the awaited train has stood

  using RenderCamDelegate = Event<bool>;
  RenderCamDelegate renderCamEvent;  // the card opened or closed

  void Inititalize();
  // Watches for a Red signal held by another train. Call whenever the player's path is requested or found.
  void RenderCamNoPathFunc(Ref<TrainPathFinder> pathFinder);
  // Watches the player's approach to a Red signal. May be called every frame: a signal has one watch at a time.
  void SignalRendercamConditionFunc(Ref<TrainPathFinder> _pathFinder, Ref<TrackItem> _signal);
  // Opens the card for a held signal, but not for the first time in a trip.
  void RenderCamSignalFunc(Ref<TrainPathFinder> pathFinder, Ref<TrackItem> signal);

  void PauseEventFired(bool isPause);
  void SceneReLoad();

  DESCRIBED(RenderCamController)

 private:
  Sequence watchPath(Ref<TrainPathFinder> pathFinder);
  Sequence SignalRendercamConditionRoutine(Ref<TrainPathFinder> _pathFinder, Ref<TrackItem> _signal);
  void showFor(const Ref<TrackItem>& signal);
  Sequence display(Ref<TrackItem> signal);
  void AddCards();
  void UpdateCardDistance();
  void TrainWaitOff();
  void CheckTrain();
  Sequence waitingTimer();

  SequenceHandle checkRenderStatus, signalWatch_, renderCam, timerCountWaitingTimer;
  Ref<TrackItem> watchedSignal_;
  bool hasBeenShown_ = false;
};
