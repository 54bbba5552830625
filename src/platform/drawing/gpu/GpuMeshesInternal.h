// Meshes on the GPU. For modules that draw with OGRE.
#pragma once

#include "platform/drawing/batching/JoinedMesh.h"
#include "platform/drawing/gpu/GpuResourceInternal.h"

namespace platform::drawing {

// A mesh in the GPU's vertex format. Packing needs no GPU, so it can run on any thread.
struct PackedMesh {
  explicit PackedMesh(const Mesh& mesh);  // throws an Error if the mesh is inconsistent

  struct Range {
    std::size_t first = 0, count = 0;
    std::size_t detail = 0;  // see Mesh::Submesh::detailIndices
  };
  std::size_t vertexCount = 0;
  bool textured = false, skinned = false;
  std::vector<std::uint8_t> vertices;
  std::vector<std::uint32_t> indices;
  std::vector<Range> ranges;  // one per submesh

  // The normal's fourth byte, which is otherwise 0.
  void setNormalW(std::size_t vertex, std::int8_t w) {
    vertices[vertex * (vertices.size() / vertexCount) + 15] = std::uint8_t(w);
  }
  bool hasShortIndices() const { return vertexCount <= 65536; }
};

// Null for a mesh without triangles. Buffer 0 is for the caller to fill; buffer 1 holds the instance number, as uv7.
std::unique_ptr<Ogre::VertexData> allocateVertices(const PackedMesh& mesh);
// All index buffers of meshes come from here, so that gpuBytes() knows them. `indexSize` is 2 or 4 bytes.
Ogre::HardwareIndexBufferSharedPtr makeIndexBuffer(std::size_t indexSize, std::size_t count,
                                                   Ogre::HardwareBuffer::Usage usage);

class GpuMesh final : public GpuResource {
 public:
  static constexpr int maxInstances = 512;  // per draw call

  explicit GpuMesh(const PackedMesh& mesh);
  explicit GpuMesh(const Mesh& mesh) : GpuMesh(PackedMesh(mesh)) {}

  struct Submesh {
    std::unique_ptr<Ogre::IndexData> full, coarse, details;  // with and without its small details, and only those
  };
  std::unique_ptr<Ogre::VertexData> vertices;
  std::vector<Submesh> submeshes;
  std::unique_ptr<Ogre::IndexData> whole;     // all submeshes in full
  std::unique_ptr<Ogre::IndexData> firstTwo;  // the first submesh in full, and the second without its small details
  bool textured = false;

 private:
  void release() override;
};

// Uploads on first use.
GpuMesh& gpu(const Mesh& mesh);
// False for the few frames in which a large mesh is packed in the background.
bool isReadyToDraw(const std::shared_ptr<JoinedMesh>& mesh);
// Call once a frame: uploads one of the meshes that isReadyToDraw() has had packed.
void uploadPackedMesh();

// Draws one triangle that covers the viewport.
void drawFullScreen(Ogre::Pass& pass, Ogre::Viewport& viewport);

}  // namespace platform::drawing
