// What the two challenges share: a help card with a start button, a count-down, the running value beside the personal
// best, and an end as a completed trip. The panels are the template "missions/challenge".
#pragma once

#include "events/EventBaseClass.h"
#include "platform/motion/Tween.h"

class ChallengeEvent : public EventBaseClass {
 public:
  Ref<Canvas> canvas;
  Ref<CanvasGroup> countDownCanVasGroup;  // the challenge's title
  Ref<CanvasGroup> helpDisplayObj, helpIconDisplayObj, continueDisplayCanVasGroup;
  Ref<Button> startTrip, helpIconClick;
  Ref<CanvasGroup> countDownDisplayCanVasGroup;
  Ref<Label> countDoWnTimerDisplay;
  int countDownTimer = 3;
  Ref<CanvasGroup> currentDisplay, presonalBestDisplay;
  Ref<Label> currentValue, presonalBest;

  bool isTripStarted = false;  // the player has tapped start
  bool isMeasuring = false;    // the count-down is over

  // The challenge that the running trip consists of; null in any other trip. It collects no points, and so earns no
  // stars: its result is its reward.
  static Ref<ChallengeEvent> current();
  std::string resultText() const;  // with the personal best

  void onTripEnded() override;  // clears the screen for the report

  void HelpStatus();  // the help icon: shows the card for 3 s, or hides it
  void PauseEventCalled(bool isPaused);

  DESCRIBED(ChallengeEvent)

 protected:
  Sequence setOut();  // starts the engine, and ends when the train has its path
  void offerStart();
  Sequence StartCountdown();
  void hideReadOuts();  // the HUD's texts and messages, which would only distract
  void finish();

  virtual void onStartTapped() { isTripStarted = true; }
  virtual void UpdatePersonalRecord(bool isSaved) = 0;

 private:
  DelayedCall helpTimeOut_;
};

// The train is brought up to speed; after the count-down the player stops it in as short a distance as they can.
class BrakeEventController : public ChallengeEvent {
 public:
  static inline const std::string bestKey = "personalBestBrakeMeter";

  float currentOccupiedDistance = -1;  // metres

  Sequence StartEvent() override;

  DESCRIBED(BrakeEventController)

 protected:
  void onStartTapped() override;
  void UpdatePersonalRecord(bool isSaved) override;

 private:
  Sequence runUp();
  Sequence DistanceCalculation();  // until the train stands
};

// From a standstill to a finish line; the trip's top speed counts.
class TopSpeedCompetiveEvent : public ChallengeEvent {
 public:
  static inline const std::string bestKey = "personalBestTopSpeed";

  Ref<SceneObject> course;  // the set that holds the finish line
  Ref<SceneObject> finishLinePoint;
  float finishShare = 0.75f;  // of the leg; the rest is for stopping
  Ref<SoundSource> speedTrapSound;
  float topSpeedValue = 0;  // km/h

  Sequence StartEvent() override;

  DESCRIBED(TopSpeedCompetiveEvent)

 protected:
  void UpdatePersonalRecord(bool isSaved) override;

 private:
  void TopSpeedDisplay();
};
