#include "platform/drawing/ClusteredMeshInternal.h"
#include "platform/drawing/ConvertInternal.h"

namespace platform::drawing {
namespace {

template <class Index>
std::vector<std::byte> bytesOf(const std::vector<Index>& indices) {
  const std::span<const std::byte> bytes = std::as_bytes(std::span(indices));
  return {bytes.begin(), bytes.end()};
}

std::size_t indexCount(const std::vector<ClusteredMesh::IndexRange>& ranges) {
  std::size_t count = 0;
  for (const ClusteredMesh::IndexRange& range : ranges) count += range.count;
  return count;
}

}  // namespace

ClusteredMesh::ClusteredMesh(const PackedMesh& mesh)
    : vertices_(uploadVertices(mesh)),
      textured_(mesh.textured),
      indexSize_(mesh.hasShortIndices() ? 2 : 4),
      indices_(mesh.hasShortIndices() ? bytesOf(std::vector<std::uint16_t>(mesh.indices.begin(), mesh.indices.end()))
                                      : bytesOf(mesh.indices)) {}

void ClusteredMesh::release() {
  vertices_.reset();
  uploaded_ = {};
}

void ClusteredMesh::draw(const View& view, DrawQueue& queue, std::span<const Selection> selections, Vector3 origin,
                         const Box& bounds) {
  std::vector<IndexRange> all;
  for (const Selection& selection : selections) all.insert(all.end(), selection.ranges.begin(), selection.ranges.end());
  if (all.empty()) return;
  Uploaded& uploaded = uploaded_[std::size_t(view.shadows ? 1 + view.cascade : 0)];
  if (all != uploaded.ranges) upload(uploaded, std::move(all));

  while (uploaded.calls.size() < selections.size()) uploaded.calls.push_back(std::make_unique<Ogre::IndexData>());
  std::size_t first = 0;
  for (std::size_t i = 0; i < selections.size(); ++i) {
    const auto& [material, ranges] = selections[i];
    Ogre::IndexData& indices = *uploaded.calls[i];
    indices.indexBuffer = uploaded.buffer;
    indices.indexStart = first;
    indices.indexCount = indexCount(ranges);
    first += indices.indexCount;
    if (indices.indexCount == 0) continue;
    DrawCall& call = queue.add(*vertices_, indices, gpu(*material, {.textured = textured_}), material->drawOrder(),
                               distance(view.eye, bounds.centre()));
    call.transform = toOgre(Matrix{.origin = toRenderSpace(origin)});
    call.operation.numberOfInstances = 1;
  }
}

void ClusteredMesh::upload(Uploaded& to, std::vector<IndexRange> ranges) const {
  static std::vector<std::byte> bytes;
  bytes.clear();
  for (const auto [first, count] : ranges)
    bytes.insert(bytes.end(), indices_.data() + first * indexSize_, indices_.data() + (first + count) * indexSize_);
  if (!to.buffer || to.buffer->getSizeInBytes() < bytes.size())
    to.buffer = makeIndexBuffer(indexSize_, indexCount(ranges) * 3 / 2,
                                Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
  to.buffer->writeData(0, bytes.size(), bytes.data(), true);
  to.ranges = std::move(ranges);
}

}  // namespace platform::drawing
