// The directory of an engine's or coach's working parts, on the unit's model. A link is empty if the unit lacks the
// part.
#pragma once

#include "platform/drawing/Material.h"
#include "platform/platform.h"

class DoorData;
class PhysicalPosition;
class SoundData;
class TrainElements;
class TrainLength;
class WheelData;
namespace platform {
class NavSurface;
}

class CompartmentData : public Component {
 public:
  bool isActive = false;                      // near the camera: it does its per-frame model work
  List<Ref<SceneObject>> platformLinkPoints;  // by the doors; crowds align them with the platform floor
  List<Ref<NavSurface>> surfaces;             // floors that passengers walk on

  // Filled when the unit starts.
  Ref<WheelData> wheelData;
  Ref<DoorData> doorData;
  Ref<SoundData> soundData;
  Ref<TrainLength> lengthData;
  Ref<PhysicalPosition> physicalPosition;
  Ref<TrainElements> trainElements;

  void SetActiveFun(bool isActive);
  // Gives `tex[index]` to every material whose picture is named like one of the skin's. Spread over frames.
  Sequence TextureSkinApply(List<Asset<Material>> tex, int index, Ref<SceneObject> temp);

  DESCRIBED(CompartmentData)

 protected:
  void onStart() override;
};
