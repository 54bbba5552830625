// Gives the nodes of an engine's or coach's model their behaviour, by name, so that a vehicle's template needs to say
// little more than which model it is. Nodes that a model lacks are skipped. `end` is "front" or "rear".
//
//   wheels_1, wheels_2 ...     WheelType
//   bogie_<end>                steered along the rails; moved out of the body, which can so be hidden without them
//   coupler_<end>              CouplingAnim, listed in CouplingData
//   pantograph_<end>_lower     PantoAnim with the clip "pantograph_<end>_raise", listed in PantographData
//   wiper_<end>_left           WiperAnim with the clip "wipers_<end>_sweep", listed in WiperAnimData
//   lamp_marker_<end>          MarkerLightData, listed in MarkerLight
//   cab_<end>                  the plain cabs; as ExteriorData they make way for the interior
//   door_, slide_, footstep_   DoorType, listed in DoorData
//   furniture                  a coach's plain seats; likewise
#pragma once

#include "platform/motion/Clip.h"
#include "platform/platform.h"

enum class SideDetection : int;

// An object that the rig moves to a node of the model, wherever this class has it. It keeps its rotation.
struct UnitMount {
  Ref<SceneObject> object;
  std::string node;
  DESCRIBED_RECORD
};

class UnitRig : public Component {
 public:
  Ref<SceneObject> model;     // holds the model as its child "body"; turned so that its +z is the vehicle's front
  Asset<Clips> clips;         // the model's own
  Asset<Clips> couplerClips;  // "Take 001": a coupler closes
  List<UnitMount> mounts;

  // Puts the bogies on the curve that leaves the unit's two points, `span` apart, in these world directions.
  void steerBogies(Vector3 firstTangent, Vector3 secondTangent, float span);

  DESCRIBED(UnitRig)

 protected:
  void onCreated() override;

 private:
  struct Bogie {
    Ref<SceneObject> object;
    Vector3 rest;  // in the model
  };

  void rigEnd(SceneObject& body, const std::string& end, SideDetection side);
  void mount(const SceneObject& body, const UnitMount& mount);
  void rigCab(SceneObject& cab);

  List<Bogie> bogies_;
};
