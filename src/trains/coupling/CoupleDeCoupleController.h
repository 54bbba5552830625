// Couples and decouples the player's coaches at a stop.
#pragma once

#include "network/RailVocabulary.h"

// stand-in: coupling; until then an offer ends at once and the train stays as it is
class CoupleDeCoupleController : public Component {
 public:
  bool isCouple_DeCouple = false;         // offered or under way
  bool IsCouplingAvailable = false;       // the offer is open
  int stationIndex = 0;                   // of the stop that it belongs to
  Ref<SceneObject> removedCoach;          // the coach set left behind last
  List<Ref<SceneObject>> _decoubleCoach;  // its unit models

  void Initialize() {}
  void ButtonStatus(bool /*isDisplay*/, TrainState /*state*/, Ref<SceneObject> /*train*/) {
    isCouple_DeCouple = IsCouplingAvailable = false;
  }
  void EngineDirection() {}

  DESCRIBED(CoupleDeCoupleController)

 protected:
  void onStart() override;
};
