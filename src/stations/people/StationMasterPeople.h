// The station master stands by the stop point and signals to the driver with a flag.
#pragma once

#include "stations/people/PeopleBehaviour.h"

// The flag of a station master's model.
class StationMaster : public Component {
 public:
  List<Asset<Material>> signalColors;  // red, green
  Ref<Renderer> mRenderer;             // the cloth

  void ChangeColor(int index);
  // Raises the flag, red for "red" and green for any other colour, or lowers it as it is.
  void signal(Animator& animator, bool raised, const std::string& colour);

  DESCRIBED(StationMaster)
};

class StationMasterPeople : public PeopleBehaviour {
 public:
  SequenceHandle workersActionRoutine;

  void StationMasterAction(bool startAnim, const std::string& colour);
  void StopPeopleAction() override { workersActionRoutine.stop(); }

  DESCRIBED(StationMasterPeople)

 private:
  Sequence StationMasterActionRoutine(bool startAnim, std::string colour);
};

// A station master's beat. The game does not use it.
class PlatformStationMaster : public Component {
 public:
  Ref<SceneObject> startPoint, endPoint;

  DESCRIBED(PlatformStationMaster)
};
