// Instancing: one mesh many times in a single draw call. The caller defines the instance record; its fields reach the
// vertex shader as uv1, uv2 ...
#pragma once

#include "platform/drawing/passes/DrawCallsInternal.h"

namespace platform::drawing {

class InstancedMesh {
 public:
  // `fields` are the types of the record's fields, in order.
  InstancedMesh(Asset<Mesh> mesh, std::vector<Ogre::VertexElementType> fields)
      : mesh_(std::move(mesh)), fields_(std::move(fields)) {}

  // Uploads the instances and queues the mesh's first submesh; at most once per view.
  template <class Instance>
  void draw(DrawQueue& queue, const std::vector<Instance>& instances, const Ogre::MaterialPtr& material, int drawOrder,
            float distance = 0) {
    draw(queue, std::as_bytes(std::span(instances)), instances.size(), material, drawOrder, distance);
  }

  const Mesh& mesh() const { return *mesh_; }

  // From (-1, -1) to (1, 1), for sprites.
  static const Asset<Mesh>& quad();

 private:
  void draw(DrawQueue& queue, std::span<const std::byte> bytes, std::size_t count, const Ogre::MaterialPtr& material,
            int drawOrder, float distance);

  Asset<Mesh> mesh_;
  std::vector<Ogre::VertexElementType> fields_;
  GpuHandle gpu_;
};

}  // namespace platform::drawing
