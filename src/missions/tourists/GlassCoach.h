// A coach with a glass roof, a glass door, blinds, lamps and screens. It takes the place of the train's last coach.
#pragma once

#include "platform/drawing/MeshRenderer.h"
#include "platform/platform.h"

class GlassCoach : public Component {
 public:
  Ref<SceneObject> leftDoor, rightDoor;  // to the platform; away while open
  Ref<SceneObject> doorToOpen;           // between them and the saloon
  Ref<SceneObject> bag;                  // the player's, on the rack
  List<Ref<SceneObject>> glassToOpen;    // the blinds; they roll up by their scale
  List<Ref<MeshRenderer>> lights, tv;
  List<Asset<Texture>> tvImages;

  void joinTrain();
  Sequence slideDoor();
  Sequence openBlinds();      // one after the other
  Sequence switchLightsOn();  // likewise
  Sequence ChangeTvImages();  // until it is stopped

  DESCRIBED(GlassCoach)

 protected:
  void onStart() override;
};
