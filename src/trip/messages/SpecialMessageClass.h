// The warnings. Each owns the special card while its situation lasts and keeps the card's figure up to date;
// MessageSystem decides by priority whose turn it is.
#pragma once

#include "trip/messages/Message.h"

class SpecialMessageClass : public Component {
 public:
  int messageIndex = 0;          // the slot of the message table that it shows
  int messagePriorityIndex = 0;  // replaces only a warning with a lower one
  SpecialMessageType _specialMessageType{};

  virtual void SpecialMessageOpen();
  // The card always closes in steps, whatever the flag says.
  virtual void SpecialMessageClose(bool isSuddenlyClosed);
  virtual bool needsCard() const;  // it is showing, or about to

  DESCRIBED(SpecialMessageClass)
};

// A warning that watches its situation in a sequence, from its opening until it is closed.
class WatchingSpecialMessage : public SpecialMessageClass {
 public:
  SequenceHandle messageCalledCoreRoutine;

  void SpecialMessageOpen() override;
  void SpecialMessageClose(bool isSuddenlyClosed) override;
  bool needsCard() const override;

  DESCRIBED(WatchingSpecialMessage)

 protected:
  virtual Sequence watch() = 0;
  void showEntry() { SpecialMessageClass::SpecialMessageOpen(); }
};

// Counts down while the train is over the limit; the penalty follows if it still is at zero.
class SpeedLimitSpecialMessage : public WatchingSpecialMessage {
 public:
  SequenceHandle continouslyCoreRoutine;  // the penalty check; it outlasts the card

  void SpecialMessageOpen() override;
  void StopCoureRoutine();
  static void OverSpeedingGameStopped();  // a speed test is lost

  DESCRIBED(SpeedLimitSpecialMessage)

 private:
  Sequence watch() override;
  Sequence checkPenalty();
};

// The metres to the stop marker. Who has never stopped at a station is also shown which lever brakes.
class StationStopRangeSpecialMessage : public WatchingSpecialMessage {
 public:
  void SpecialMessageClose(bool isSuddenlyClosed) override;

  DESCRIBED(StationStopRangeSpecialMessage)

 private:
  Sequence watch() override;
  void pointToBrake(bool isDue);

  bool isPointing_ = false;
};

// Asks for throttle until the lever is at 10 percent.
class ReadyToDepartSpecialMessage : public WatchingSpecialMessage {
 public:
  DESCRIBED(ReadyToDepartSpecialMessage)

 private:
  Sequence watch() override;
};

// Counts down while passengers wait at closed doors; the driver is late if they still do at zero.
class OpenDoorsSpecialMessage : public WatchingSpecialMessage {
 public:
  DESCRIBED(OpenDoorsSpecialMessage)

 private:
  Sequence watch() override;
};

// Names the train for which the player waits, and its distance from its platform.
class RenderCamSpecialMessage : public WatchingSpecialMessage {
 public:
  DESCRIBED(RenderCamSpecialMessage)

 private:
  Sequence watch() override;
};

// Asks the driver to wait after the alarm chain was pulled. Nothing in the game calls for it.
class ChainPullEventSpecialMessage : public WatchingSpecialMessage {
 public:
  DESCRIBED(ChainPullEventSpecialMessage)

 private:
  Sequence watch() override;
};

// Tells the driver to leave now: for 2 s, once per standstill.
class LeaveStationSpecialMessage : public SpecialMessageClass {
 public:
  bool isreadytoDepart = false;

  void SpecialMessageOpen() override;

  DESCRIBED(LeaveStationSpecialMessage)

 private:
  Sequence closeAndRearm();
};
