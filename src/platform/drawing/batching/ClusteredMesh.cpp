/*
 * Keeps a merged mesh with its vertices on the GPU and its indices in main memory, so that a view
 * can draw just the ranges it selects. fill() brings the data in by steps within a byte budget,
 * and needs the same mesh each time because it goes on from what is left. draw() joins the
 * selected ranges in one index buffer, which is rewritten when they change, and queues a call per
 * selection.
 */
#include "platform/drawing/batching/ClusteredMeshInternal.h"
#include "platform/drawing/gpu/ConvertInternal.h"

namespace platform::drawing {
namespace {

// Narrows the indices to the given type and adds their bytes, so one byte array serves both index
// sizes.
template <class Index>
void append(std::vector<std::byte>& to, std::span<const std::uint32_t> indices) {
  const std::vector<Index> converted(indices.begin(), indices.end());
  const std::span<const std::byte> bytes = std::as_bytes(std::span(converted));
  to.insert(to.end(), bytes.begin(), bytes.end());
}

std::size_t indexCount(const std::vector<ClusteredMesh::IndexRange>& ranges) {
  std::size_t count = 0;
  for (const ClusteredMesh::IndexRange& range : ranges) count += range.count;
  return count;
}

}  // namespace

// Without a vertex buffer no vertex bytes are counted as left, so fill() never touches the missing
// buffer.
ClusteredMesh::ClusteredMesh(const PackedMesh& mesh)
    : vertices_(allocateVertices(mesh)),
      textured_(mesh.textured),
      indexSize_(mesh.hasShortIndices() ? 2 : 4),
      vertexBytesLeft_(vertices_ ? mesh.vertices.size() : 0),
      indicesLeft_(mesh.indices.size()) {
  indices_.reserve(indicesLeft_ * indexSize_);
}

// Vertices come first, and indices get the rest of the budget. With 1000 vertex bytes and 600
// two-byte indices left, a budget of 1500 takes all the vertices and 250 indices.
std::size_t ClusteredMesh::fill(const PackedMesh& mesh, std::size_t budget) {
  const std::size_t bytes = std::min(vertexBytesLeft_, budget), offset = mesh.vertices.size() - vertexBytesLeft_;
  if (bytes > 0) vertices_->vertexBufferBinding->getBuffer(0)->writeData(offset, bytes, mesh.vertices.data() + offset);
  vertexBytesLeft_ -= bytes;

  const std::size_t count = std::min(indicesLeft_, (budget - bytes) / indexSize_);
  const auto indices = std::span(mesh.indices).last(indicesLeft_).first(count);
  indexSize_ == 2 ? append<std::uint16_t>(indices_, indices) : append<std::uint32_t>(indices_, indices);
  indicesLeft_ -= count;
  return bytes + count * indexSize_;
}

void ClusteredMesh::release() {
  vertices_.reset();
  uploaded_ = {};
}

void ClusteredMesh::draw(const View& view, DrawQueue& queue, std::span<const Selection> selections, Vector3 origin,
                         const Box& bounds, const NearShares* nearShares) {
  std::vector<IndexRange> all;
  for (const Selection& selection : selections) all.insert(all.end(), selection.ranges.begin(), selection.ranges.end());
  if (all.empty()) return;
  // The main view and each shadow cascade have their own buffer, as their selections differ and
  // would otherwise overwrite each other within a frame.
  Uploaded& uploaded = uploaded_[std::size_t(view.shadows ? 1 + view.cascade : 0)];
  if (all != uploaded.ranges) upload(uploaded, std::move(all));

  while (uploaded.calls.size() < selections.size()) uploaded.calls.push_back(std::make_unique<Ogre::IndexData>());
  std::size_t first = 0;
  for (std::size_t i = 0; i < selections.size(); ++i) {
    const auto& [material, ranges, crossFades] = selections[i];
    Ogre::IndexData& indices = *uploaded.calls[i];
    indices.indexBuffer = uploaded.buffer;
    indices.indexStart = first;
    indices.indexCount = indexCount(ranges);
    // Advances before a selection can be skipped, so that the later ones still start at their own
    // indices.
    first += indices.indexCount;
    if (indices.indexCount == 0 || !isReadyToDraw(*material, TextureSize::full)) continue;
    const ShaderVariant variant{.textured = textured_, .crossFades = crossFades};
    DrawCall& call = queue.add(*vertices_, indices, queue.materialFor(*material, variant), material->drawOrder(),
                               distance(view.eye, bounds.centre()));
    call.transform = toOgre(Matrix{.origin = toRenderSpace(origin)});
    call.operation.numberOfInstances = 1;
    call.nearShares = nearShares;
  }
}

void ClusteredMesh::upload(Uploaded& to, std::vector<IndexRange> ranges) const {
  // Kept between calls to reuse its memory, so uploads must not run on several threads at once.
  static std::vector<std::byte> bytes;
  bytes.clear();
  for (const auto [first, count] : ranges)
    bytes.insert(bytes.end(), indices_.data() + first * indexSize_, indices_.data() + (first + count) * indexSize_);
  // Leaves room for half as many again: a buffer made for 1000 indices holds 1500, so a slightly
  // larger selection needs no new one.
  if (!to.buffer || to.buffer->getSizeInBytes() < bytes.size())
    to.buffer = makeIndexBuffer(indexSize_, indexCount(ranges) * 3 / 2,
                                Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
  // Discards the old contents, so the write need not wait for draws that still use them.
  to.buffer->writeData(0, bytes.size(), bytes.data(), true);
  to.ranges = std::move(ranges);
}

}  // namespace platform::drawing
