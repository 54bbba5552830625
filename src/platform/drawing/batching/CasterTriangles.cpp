/*
 * Writes the triangle corners of small meshes into slots of a shared texture and remembers each
 * mesh's slots. Once a mesh finds no room, no more are added until begin() clears everything for
 * the next view.
 */
#include "platform/drawing/batching/CasterTrianglesInternal.h"
#include "platform/drawing/gpu/ConvertInternal.h"

namespace platform::drawing {

void CasterTriangles::begin() {
  if (!isFull_) return;
  isFull_ = false;
  entries_.clear();
  used_ = 0;
}

const std::vector<Matrix>& CasterTriangles::of(const Mesh& mesh) {
  const std::shared_ptr<GpuResource>& uploaded = mesh.gpu.copy;
  Entry& entry = entries_[&mesh];
  // A mesh uploaded anew gets new slots. One without a GPU copy equals a new entry's null, so it
  // has none yet.
  if (entry.uploaded.lock() != uploaded) {
    entry = {uploaded, {}};
    upload(mesh, entry.slots);
  }
  return entry.slots;
}

void CasterTriangles::upload(const Mesh& mesh, std::vector<Matrix>& slots) {
  constexpr int maxSlots = 10, corners = 3 * trianglesPerSlot;
  std::vector<Ogre::Vector4> texels;
  for (const Mesh::Submesh& submesh : mesh.submeshes)
    for (std::size_t i = 0; i + submesh.detailIndices < submesh.indices.size(); ++i)
      texels.push_back(toOgre(mesh.positions[submesh.indices[i]], 1));
  // Rounds up: 86 triangles have 258 corners, which take two slots of 255.
  const int count = int(texels.size() + corners - 1) / corners;
  if (count > maxSlots) return;
  isFull_ |= used_ + count > slotsPerRow * rows;
  if (isFull_) return;
  texels.resize(std::size_t(count * corners), Ogre::Vector4::ZERO);  // spare triangles collapse to a point
  for (int i = 0; i < count; ++i, ++used_) {
    // Slot 5 starts at column 255 of the second row.
    const int column = used_ % slotsPerRow * corners, row = firstRow_ + used_ / slotsPerRow;
    texture_->getBuffer()->blitFromMemory(
        Ogre::PixelBox(corners, 1, 1, Ogre::PF_FLOAT32_RGBA, &texels[std::size_t(i * corners)]),
        Ogre::Box(Ogre::uint32(column), Ogre::uint32(row), Ogre::uint32(column + corners), Ogre::uint32(row + 1)));
    slots.push_back({.x = {float(column), 0, 0}, .origin = {float(row), 0, 0}});
  }
}

}  // namespace platform::drawing
