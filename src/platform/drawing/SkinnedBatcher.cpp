/*
 * Gathers the bones of visible instances in batches, one for each combination of mesh, variant,
 * level of detail and materials, and turns a batch into one queued draw. add() fills the batches
 * of a view. flush() takes them out, lays their bones one after another into the texels and
 * uploads these once at the end.
 */
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/SkinnedBatcherInternal.h"

namespace platform::drawing {

SkinnedBatcher::SkinnedBatcher()
    : texture_(Ogre::TextureManager::getSingleton().createManual(boneTextureName, Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D,
                                                                 textureWidth, textureHeight, 0,
                                                                 Ogre::PF_FLOAT32_RGBA)) {}

void SkinnedBatcher::add(const Mesh& mesh, const List<Asset<Material>>& materials, ShaderVariant variant, Lod lod,
                         std::span<const Matrix> bones, const Box& bounds) {
  const GpuMesh& uploaded = gpu(mesh);  // here, so that a damaged mesh throws in its own renderer
  Key key{&mesh, variant.index(), lod, {}};
  for (const Asset<Material>& material : materials) key.materials.push_back(material.get());
  const auto [entry, isNew] = batches_.try_emplace(std::move(key));
  Batch& batch = entry->second;
  if (isNew)
    batch = {
        &uploaded, materials, {.variant = variant, .lod = lod, .instances = 0, .bonesPerInstance = int(bones.size())}};
  // Beyond the limit an instance is dropped with its bones and bounds, so that the count and the
  // bones stay in step.
  if (batch.draw.instances == GpuMesh::maxInstances) return;
  ++batch.draw.instances;
  batch.draw.bounds.add(bounds);
  for (const Matrix& bone : bones) batch.bones.push_back(toOgre(bone));
}

void SkinnedBatcher::flush(DrawQueue& queue) {
  std::map<Key, Batch> batches = std::exchange(batches_, {});
  texels_.clear();
  for (auto& [key, batch] : batches) {
    // A batch that no longer fits is left out whole; a smaller one after it may still fit.
    if (texels_.size() + 3 * batch.bones.size() > textureWidth * textureHeight) continue;
    // Counted in bones: 6 texels already there give 2.
    batch.draw.firstBone = int(texels_.size() / 3);
    for (const Ogre::Affine3& bone : batch.bones)
      for (int row = 0; row < 3; ++row) texels_.emplace_back(bone[row][0], bone[row][1], bone[row][2], bone[row][3]);
    queue.add(*batch.mesh, batch.materials, batch.draw);
  }
  upload();
}

void SkinnedBatcher::upload() {
  if (texels_.empty()) return;
  // Rounded up, as whole rows are copied: 2000 texels take 2 rows and are padded to 2040.
  const std::size_t rows = (texels_.size() + textureWidth - 1) / textureWidth;
  texels_.resize(rows * textureWidth);
  const Ogre::Box used(0, 0, textureWidth, Ogre::uint32(rows));
  texture_->getBuffer()->blitFromMemory(Ogre::PixelBox(used, Ogre::PF_FLOAT32_RGBA, texels_.data()), used);
}

}  // namespace platform::drawing
