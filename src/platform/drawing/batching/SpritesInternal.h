// Soft quads that any renderer can add to a view, drawn in one call per kind: contact shadows on the ground, and halos
// around lamps.
#pragma once

#include "platform/drawing/batching/InstancedMeshInternal.h"
#include "platform/drawing/passes/LevelFade.h"

namespace platform::drawing {

// A rectangle on the ground, in the world, and how high what stands there is.
struct Footprint {
  Vector3 centre, halfX, halfZ;
  float height = 0;
  bool isRoof = false;      // it stands on posts, so only its cast shadow shows
  mutable LevelFade shown;  // 0 while what stands there is dissolved before the camera

  // The lower face of a local box, at local height `y`.
  static Footprint of(const Box& local, float y, const Matrix& world);
  Footprint swept(Vector3 way) const;
  Box bounds() const;  // of what stands there
};

class Sprites {
 public:
  Sprites();

  // Darkens the ground by up to `strength`, fading out over `margin` on both sides of the footprint's edge.
  void addContactShadow(const Footprint& footprint, float margin, float strength);
  // While there is no shadow map: the shadow that the sun casts from there. `fade` is 1 close to the eye.
  void addCastShadow(const Footprint& footprint, float fade);
  // `light` is linear. From afar a halo keeps a size of a few pixels.
  void addHalo(Vector3 position, float radius, Vector3 light);
  void flush(DrawQueue& queue);

 private:
  struct ContactShadow {
    Ogre::Vector4 centreAndStrength, halfXAndSoftness, halfZAndSoftness;
  };
  struct Halo {
    Ogre::Vector4 positionAndRadius, light;
  };

  std::vector<ContactShadow> contactShadows_;
  std::vector<Halo> halos_;
  InstancedMesh contactShadowQuads_, haloQuads_;
};

}  // namespace platform::drawing
