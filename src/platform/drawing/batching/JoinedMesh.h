// The parts of a BatchedModel as one mesh, with a bone for each. In main memory it is only a list of them: its vertices
// exist on the GPU, and its submeshes have names but no indices.
#pragma once

#include "platform/drawing/Mesh.h"

namespace platform {

struct JoinedMesh final : Mesh {
  explicit JoinedMesh(List<Asset<Mesh>> parts);
  // Always throws an Error: no file holds one.
  static std::shared_ptr<JoinedMesh> read(const std::string& bytes, const std::string& name);

  // With all vertices and indices, and the same submeshes. On any thread.
  Mesh expanded() const;

  List<Asset<Mesh>> parts;
  std::size_t vertexCount = 0, indexCount = 0, detailIndexCount = 0;
};

}  // namespace platform
