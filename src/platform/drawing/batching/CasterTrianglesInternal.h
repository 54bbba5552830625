// The triangles of simple meshes, in the texture that holds the bones. In a shadow map all such meshes then share one
// draw call, whichever they are: distant vehicles, signals, luggage.
#pragma once

#include <map>

#include "platform/drawing/gpu/GpuMeshesInternal.h"

namespace platform::drawing {

class CasterTriangles {
 public:
  static constexpr int trianglesPerSlot = 85, slotsPerRow = 4, rows = 100;

  // The slots take `rows` rows from this one.
  CasterTriangles(Ogre::TexturePtr texture, int firstRow) : texture_(std::move(texture)), firstRow_(firstRow) {}

  // Call before each view: empties the slots if one was lacking.
  void begin();
  // The slots of the mesh, which is uploaded on first use. Each is an instance's second bone, for Skinning::caster.
  // Empty if the mesh is too large, or if there is no room.
  const std::vector<Matrix>& of(const Mesh& mesh);

 private:
  struct Entry {
    std::weak_ptr<GpuResource> uploaded;  // lost with the mesh, whose address another may then have
    std::vector<Matrix> slots;
  };
  void upload(const Mesh& mesh, std::vector<Matrix>& slots);

  Ogre::TexturePtr texture_;
  int firstRow_;
  int used_ = 0;  // slots
  bool isFull_ = false;
  std::map<const Mesh*, Entry> entries_;
};

}  // namespace platform::drawing
