// A report for the arrival at a station, whose closing hands the train on to its next leg. The game does not use it:
// stops are reported by messages, and the trip by its end screen.
#pragma once

#include "platform/interface/Label.h"
#include "platform/platform.h"

class ReportMenu;
class TweenScale;

class SmileyMenu : public Component {
 public:
  INNER_ENUM(Type, time, stop, penalty, trip, bottom, centre, totalSmiley)

  Ref<SceneObject> menu;
  Ref<ReportMenu> reportMenu;
  Ref<SceneObject> time, estimated, arrived, centre, bottom;
  Vector3 pos1_time, pos1_estimated, pos1_arrived, pos1_centre, pos1_bottom;  // at rest
  Vector3 pos2_time, pos2_estimated, pos2_arrived, pos2_centre, pos2_bottom;  // shown
  Ref<TweenScale> timeAnimator, stopAnimator, penaltyAnimator, centreAnimator, totalSmileysAnimator, onTimeAnimator;
  Ref<Label> arrival;  // the clock

  // Each is set while its sequence runs.
  SequenceHandle hideMenuRoutine, reached_moveRoutine, bottom_moveRoutine, popAnimRoutine, timer_moveRoutine;
  SequenceHandle timeIncrementRoutine, stopIncrementRoutine, penaltyIncrementRoutine, totalSmileyIncrementRoutine;

  void Init();  // hides the panel and the trip's report

  // Closing -----------------------------------------------------------------------------------------------------------
  void HideMenu();  // does nothing unless the trip's result is a success
  Sequence HideMenuRoutine();
  Sequence MoveRoutine(Ref<SceneObject> go, Vector3 pos1, Vector3 pos2, Type type);
  Sequence PopAnimRoutine(bool isPop);  // opens or closes the three tallies, 0.5 s apart
  static int GetTargetStation();        // the index of the next stop that is not skipped, or -1
  Sequence ChangeStation();

  // Counting ----------------------------------------------------------------------------------------------------------
  Sequence IncrementRoutine(Ref<Label> txt, float prev, float current, Type type);  // from prev to prev + current
  Sequence IncrementRoutineDivision(Ref<Label> txt, int value);                     // in fours
  Sequence TimerChanges(float currentTimer, float ReachedTimer);  // runs the clock to the actual arrival
  void TimerChanged(float hour);

  DESCRIBED(SmileyMenu)

 protected:
  void onStart() override { Init(); }

 private:
  SequenceHandle moveBack(const Ref<SceneObject>& item, Vector3 shown, Vector3 rest, Type type);
};
