// The game clock. While the engine is on it advances GameData::timer by 0.016 h every 4 s, shows the time on the HUD
// and moves the sun.
#pragma once

#include "platform/platform.h"

class TimeData : public Component {
 public:
  bool isTimer = false;    // the clock may advance
  bool isArrival = false;  // the train runs towards a stop: the HUD shows its arrival time, not the departure time

  void Initalize();  // shows the start hour
  void Init() { isTimer = true; }
  // With isPause, stops or restarts the clock. Otherwise, unless isrender, shows the timetable's wording again.
  void TimeController(bool isStopped, bool isrender, bool isPause);

  // 8.5 is "08:30"; hours wrap at 24.
  static std::string clockText(float hour);
  // The seconds that a player sits through while the clock advances by that much.
  static float secondsToPlay(float hours);

  DESCRIBED(TimeData)

 protected:
  void onStart() override { start(run()); }

 private:
  Sequence run();
  void tick();
};
