// The timer bar of the HUD. Its marker compares the time that the timetable leaves to the next stop with the time that
// the remaining distance needs: late on the left, early on the right. Times are hours of the game clock.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/platform.h"

class TimeMarker : public Component {
 public:
  static constexpr float barEnd = 179.8f;  // the marker's travel to either side

  Ref<CanvasGroup> canvasGroup;
  Ref<Rectangle> marker, markerMovement;  // the marker as drawn; the part whose x is its current value
  Ref<Image> markerPointer;
  List<Color> _colorIndication;  // by band: late, on time, early
  List<Ref<Label>> _headerTextIndication;

  bool isTimerEnabled = false;  // a countdown has been started on this trip
  float actual_timeLeft = 0;    // until the timetable's arrival; negative after it
  float distanceTimerLeft = 0;  // its absolute value when the countdown started
  float estimated_timeLeft = 0;
  float target = 0, movement = 0;  // where the marker heads; its last computed step
  SequenceHandle timerCalculation, markerCalculation;

  // The countdown: places the marker, then gives it a new target every 2 s until the train arrives.
  Sequence TimerCalculationForEvery();
  void InitializedMarker(bool isInitialized);  // computes the target; with true the marker jumps there
  Sequence Marker();                           // creeps to the target
  void ColorUpdate(float x);                   // places and colours the marker
  void ColorChange();
  // After the arrival: 0 in time, below 0 late, above 0 much too early.
  void showArrival(int judgement);

  static float GetTimerCalculation(float distance);  // the hours that so many metres need
  static int ReturnColor(float x);                   // the band of a marker position
  static bool IsActurateValue(float x) { return x >= -barEnd && x <= barEnd; }
  float TargetModification() const;  // the end of the bar that the target lies beyond, or 0; the game does not use it

  DESCRIBED(TimeMarker)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void measure();
};
