// The timer bar of the HUD: whether the train is ahead of its timetable or behind it.
#pragma once

#include "platform/platform.h"

// stand-in: the bar and its marker; nothing shows yet
class TimeMarker : public Component {
 public:
  Ref<CanvasGroup> canvasGroup;
  SequenceHandle timerCalculation, markerCalculation;

  Sequence TimerCalculationForEvery() { co_return; }

  DESCRIBED(TimeMarker)
};
