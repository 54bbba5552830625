// The very first drive. The player pushes the throttle, feels the train gather way, and has driven well at 60 km/h. Who
// hesitates is shown the lever, and then has it moved.
#pragma once

#include "events/lessons/GuidedLesson.h"

class GameStartHelpEvent : public GuidedLesson {
 public:
  INNER_ENUM(GameStartHelp, State_EngineStart, PathFound, State_DoorClose, State_LeverStart, State_LeverDown,
             State_StationReached, State_End)  // only the first two occur
  GameStartHelp gameStartHelp = GameStartHelp::State_EngineStart;
  float distance = 0;           // metres to the next station when the guide began
  float accelerationValue = 0;  // where the throttle stood, 0 to 1, when its hint appeared
  SequenceHandle speedingValue;

  Sequence StartEvent() override;

  void EngineStarted();
  void PathFound();
  void StationReachEvent(bool isClimax);

  DESCRIBED(GameStartHelpEvent)

 private:
  Sequence startTrain();
  Sequence askForThrottle();
  Sequence gatherSpeed();
  void showLever();
  Sequence watchThrottle();
  void pushThrottle(float percent, bool takesOver);

  SequenceHandle helpingHand_;
};
