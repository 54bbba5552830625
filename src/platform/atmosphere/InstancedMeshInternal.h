// One mesh in many places, in a single draw call. What each one needs is the caller's own record; its fields reach the
// shader as uv1, uv2 ... Internal to this folder.
#pragma once

#include "platform/drawing/DrawCallsInternal.h"

namespace platform {

class InstancedMesh {
 public:
  // The types of the record's fields, in order.
  explicit InstancedMesh(std::vector<Ogre::VertexElementType> fields) : fields_(std::move(fields)) {}

  template <class One>
  void fill(const Mesh& mesh, const std::vector<One>& all) {
    fill(mesh, all.data(), all.size(), sizeof(One));
  }
  // What was filled in last, with a surface for each part of the mesh. It has to outlive the frame.
  void draw(drawing::DrawQueue& queue, int part, const Ogre::MaterialPtr& surface, const Material& material,
            float squaredDistance = 0);

 private:
  void fill(const Mesh& mesh, const void* all, std::size_t count, std::size_t size);

  std::vector<Ogre::VertexElementType> fields_;
  GpuHandle gpu_;
};

}  // namespace platform
