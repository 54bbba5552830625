// A signal's aspect. Trains read it at once; the lamp beside the track follows some seconds later.
#pragma once

#include "network/track/TrackItem.h"

ENUM(SignalState, Red, Yellow, Green)

class SignalController : public Component {
 public:
  SignalState actualState = SignalState::Red;
  Direction direction = Direction::backward;  // of the trains that it is meant for
  bool isLog = false;                         // keep the names of who changed it
  List<std::string> trains;
  Ref<TrackItem> track_item;
  using SingalStateChangedDelegate = Event<SignalState>;
  SingalStateChangedDelegate signalStateChangedEvent;  // every few seconds, changed or not

  void changeSignalState(SignalState _state, std::string _name);
  void crossedSignal(Ref<TrackItem> train);  // once nobody waits for it any more it turns Red
  Sequence checkIfActive();                  // keeps it Red while nobody has reserved it

  DESCRIBED(SignalController)

 protected:
  void onStart() override;

 private:
  Sequence broadcast();
};
