// A signal's aspect. Trains read it immediately; the lamp beside the track follows some seconds later.
#pragma once

#include "network/track/TrackItem.h"

ENUM(SignalState, Red, Yellow, Green)

class SignalController : public Component {
 public:
  SignalState actualState = SignalState::Red;
  Direction direction = Direction::backward;  // the direction of the trains that it faces
  bool isLog = false;                         // record the names of the trains that changed it
  List<std::string> trains;
  Ref<TrackItem> track_item;
  using SingalStateChangedDelegate = Event<SignalState>;
  SingalStateChangedDelegate signalStateChangedEvent;  // raised every few seconds, even without a change

  void changeSignalState(SignalState _state, std::string _name);
  void crossedSignal(Ref<TrackItem> train);  // turns Red if no other train has reserved it
  Sequence checkIfActive();                  // keeps it Red while nobody has reserved it; the game does not use it

  DESCRIBED(SignalController)

 protected:
  void onStart() override;

 private:
  Sequence broadcast();
};
