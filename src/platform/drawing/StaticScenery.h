// Marks an object whose descendants never move or change: a village, a station, a wood. They are merged by region,
// which costs a few draw calls instead of thousands. A part that is deactivated or destroyed after all leaves its
// batch.
//
// At night, nodes named "lamp" (also "lamp_1", "lamp_left_1" ...) get a halo and a pool of light.
#pragma once

#include "platform/scene/Component.h"
#include "platform/scene/Sequence.h"

namespace platform {

class StaticScenery : public Component {
 public:
  // Scales the distances at which coarser levels of detail take over. Sleepers and rafters are too small to see long
  // before the track or roof that they belong to is small.
  float detail = 1;
  // False where the ground's picture holds the shadows already.
  bool castsShadow = true;

  // Batches what is below an object that was added later. What is below this one is batched at its start.
  static void take(const SceneObject& object);
  // The settings of the nearest one on or above the object.
  struct Settings {
    float detail = 1;
    bool castsShadow = true;
  };
  static Settings settingsAt(const SceneObject& object);

  DESCRIBED(StaticScenery)

 protected:
  void onStart() override { take(object()); }
};

// Behind a loading screen: merges what the main camera sees, so that no land grows around the player. Ends after 10 s
// at the latest, and in its first step if there is no display.
Sequence mergeVisibleScenery();

// Keeps what stands about a second place ready too. A film that shows something far away cuts back to the train, which
// would stand on bare earth for some seconds.
void keepSceneryReadyAt(std::optional<Vector3> place);

}  // namespace platform
