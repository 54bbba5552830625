// A mesh of which each view draws only some index ranges, still in one draw call per material. The vertices stay on the
// GPU. The indices stay in main memory, and the chosen ones are uploaded when a view's choice changes.
#pragma once

#include "platform/drawing/passes/DrawCallsInternal.h"

namespace platform::drawing {

class ClusteredMesh final : public GpuResource {
 public:
  struct IndexRange {
    std::uint32_t first = 0, count = 0;
    bool operator==(const IndexRange&) const = default;
  };
  // One draw call.
  struct Selection {
    Asset<Material> material;
    std::vector<IndexRange> ranges;
    bool crossFades = false;  // some of its models
  };

  // Ranges count in the packed mesh's indices; its submeshes are ignored. It can be drawn once it is filled.
  explicit ClusteredMesh(const PackedMesh& mesh);
  // Takes over the same mesh's next vertices and indices, up to `budget` bytes, and returns how many bytes that were.
  std::size_t fill(const PackedMesh& mesh, std::size_t budget = SIZE_MAX);
  bool isFilled() const { return vertexBytesLeft_ == 0 && indicesLeft_ == 0; }

  // At most once per view. `origin` and `bounds` are in the world. `nearShares` must outlive the frame.
  void draw(const View& view, DrawQueue& queue, std::span<const Selection> selections, Vector3 origin,
            const Box& bounds, const NearShares* nearShares = nullptr);

 private:
  // What a view drew last.
  struct Uploaded {
    std::vector<IndexRange> ranges;
    Ogre::HardwareIndexBufferSharedPtr buffer;
    std::vector<std::unique_ptr<Ogre::IndexData>> calls;
  };
  void upload(Uploaded& to, std::vector<IndexRange> ranges) const;
  void release() override;

  std::unique_ptr<Ogre::VertexData> vertices_;
  bool textured_;
  std::size_t indexSize_;                      // bytes
  std::size_t vertexBytesLeft_, indicesLeft_;  // to fill
  std::vector<std::byte> indices_;
  std::array<Uploaded, 3> uploaded_;  // for cameras, and for each shadow cascade
};

}  // namespace platform::drawing
