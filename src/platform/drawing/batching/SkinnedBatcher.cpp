#include "platform/drawing/Quality.h"
#include "platform/drawing/batching/SkinnedBatcherInternal.h"
#include "platform/drawing/gpu/ConvertInternal.h"

namespace platform::drawing {

namespace {

// The x of each vertex is its number.
Mesh numberedCorners(int triangles) {
  Mesh mesh;
  mesh.submeshes.add({});
  for (int corner = 0; corner < 3 * triangles; ++corner) {
    mesh.positions.add({float(corner), 0, 0});
    mesh.submeshes[0].indices.add(std::uint32_t(corner));
  }
  return mesh;
}

}  // namespace

SkinnedBatcher::SkinnedBatcher()
    : texture_(Ogre::TextureManager::getSingleton().createManual(
          boneTextureName, Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D, textureWidth,
          textureHeight + 4 * crowdMeshLimit + CasterTriangles::rows, 0, Ogre::PF_FLOAT32_RGBA)),
      crowdCorners_(numberedCorners(crowdTriangles)),
      casterCorners_(numberedCorners(CasterTriangles::trianglesPerSlot)) {}

void SkinnedBatcher::begin(const View& view) {
  castersOnly_ = view.shadows;
  if (castersOnly_) casterTriangles_.begin();
}

void SkinnedBatcher::add(const Mesh& mesh, const List<Asset<Material>>& materials, ShaderVariant variant, Lod lod,
                         std::span<const Matrix> bones, const Box& bounds, float share) {
  gpu(mesh);  // here, so that a damaged mesh throws in its own renderer
  if (castersOnly_) return addCaster(mesh, materials, variant.skinning, lod, bones, bounds);
  variant.crossFades |= share != 1;
  addInstance(mesh, materials, variant, lod, bones, bounds, share);
}

// In a shadow map all materials look alike, so they don't keep instances apart.
void SkinnedBatcher::addCaster(const Mesh& mesh, const List<Asset<Material>>& materials, Skinning skinning, Lod lod,
                               std::span<const Matrix> bones, const Box& bounds) {
  static const Asset<Material> any = std::make_shared<Material>();
  List<Asset<Material>> casters;
  for (const Asset<Material>& material : materials) casters.add(castsShadow(material) ? any : nullptr);
  if (bones.size() == 1 && !casters.contains(nullptr)) {
    const std::vector<Matrix>& slots = casterTriangles_.of(mesh);
    for (const Matrix& slot : slots)
      addInstance(casterCorners_, {any}, {Skinning::caster}, Lod::far, std::array{bones[0], slot}, bounds, 1);
    if (!slots.empty()) return;
  }
  addInstance(mesh, casters, {skinning}, lod, bones, bounds, 1);
}

void SkinnedBatcher::addInstance(const Mesh& mesh, const List<Asset<Material>>& materials, ShaderVariant variant,
                                 Lod lod, std::span<const Matrix> bones, const Box& bounds, float share) {
  Key key{&mesh, variant.index(), lod, bones.size(), share, {}};
  for (const Asset<Material>& material : materials) key.materials.push_back(material.get());
  const auto [entry, isNew] = batches_.try_emplace(std::move(key));
  Batch& batch = entry->second;
  if (isNew)
    batch = {&gpu(mesh),
             materials,
             {.variant = variant, .lod = lod, .share = share, .instances = 0, .bonesPerInstance = int(bones.size())}};
  if (batch.draw.instances == GpuMesh::maxInstances) return;
  ++batch.draw.instances;
  batch.draw.bounds.add(bounds);
  batch.firstBones.push_back(bones_.size());
  for (const Matrix& bone : bones) bones_.push_back(toOgre(bone));
}

void SkinnedBatcher::batchFigures(const View& view) {
  std::vector<Figure> figures = std::exchange(figures_, {});
  std::ranges::stable_sort(figures, std::greater(), [](const Figure& each) {
    return std::pair(each.isFeatured && each.screenSize > 0, each.screenSize);
  });
  const int passersBy = quality() == 0 ? 3 : nearFigureLimit;
  int near = 0;
  for (Figure& figure : figures) {
    const bool isNear = figure.screenSize > 0 && near < (figure.isFeatured ? nearFigureLimit : passersBy);
    near += isNear;
    const float nearShare = view.shadows ? float(isNear) : figure.nearShare->follow(isNear, view);
    if (nearShare > 0) addNear(figure, nearShare);
    if (nearShare < 1) addToCrowd(figure, nearShare > 0 ? nearShare - 1 : 1);
  }
}

void SkinnedBatcher::addNear(const Figure& figure, float share) {
  add(*figure.near, *figure.materials, {Skinning::blended, figure.receivesShadow}, Lod::near, figure.bones,
      figure.bounds, share);
}

void SkinnedBatcher::addToCrowd(Figure& figure, float share) {
  const int row = crowdRowOf(figure.far);
  if (row < 0)
    return add(figure.screenSize > 0 ? *figure.near : *figure.far, *figure.materials,
               {Skinning::blended, figure.receivesShadow}, Lod::near, figure.bones, figure.bounds);
  figure.bones.push_back({.origin = {float(row), share, 0}});
  add(crowdCorners_, *figure.materials,
      {.skinning = Skinning::crowd, .receivesShadow = figure.receivesShadow, .crossFades = share != 1}, Lod::near,
      figure.bones, figure.bounds);
}

int SkinnedBatcher::crowdRowOf(const Asset<Mesh>& mesh) {
  if (const int known = crowdMeshes_.indexOf(mesh); known >= 0) return textureHeight + 4 * known;
  const bool isPlain =
      mesh->submeshes.size() == 1 && mesh->uvs.empty() && !mesh->normals.empty() && !mesh->colors.empty();
  if (!isPlain || mesh->triangles() > crowdTriangles || crowdMeshes_.count() == crowdMeshLimit) return -1;

  std::vector<Ogre::Vector4> texels(4 * textureWidth, Ogre::Vector4::ZERO);  // spare triangles collapse to a point
  std::size_t corner = 0;
  for (const std::uint32_t vertex : mesh->submeshes[0].indices) {
    const Color colour = mesh->colors[vertex];
    const Mesh::SkinWeights& skin = mesh->skinWeights[vertex];
    texels[corner] = toOgre(mesh->positions[vertex], 1);
    texels[corner + textureWidth] = toOgre(mesh->normals[vertex], 0);
    texels[corner + 2 * textureWidth] = {std::sqrt(colour.r), std::sqrt(colour.g), std::sqrt(colour.b), colour.a};
    for (std::size_t i = 0; i < 4; ++i) texels[corner + 3 * textureWidth][i] = skin.bones[i] + skin.weights[i] / 2;
    ++corner;
  }
  const auto row = Ogre::uint32(textureHeight + 4 * crowdMeshes_.count());
  texture_->getBuffer()->blitFromMemory(Ogre::PixelBox(textureWidth, 4, 1, Ogre::PF_FLOAT32_RGBA, texels.data()),
                                        Ogre::Box(0, row, textureWidth, row + 4));
  crowdMeshes_.add(mesh);
  return int(row);
}

void SkinnedBatcher::flush(const View& view, DrawQueue& queue) {
  batchFigures(view);
  std::map<Key, Batch> batches = std::exchange(batches_, {});
  texels_.clear();
  for (auto& [key, batch] : batches) {
    const TextureSize size = textureSizeFor(batch.draw.lod);
    if (!std::ranges::all_of(batch.materials,
                             [&](const auto& material) { return !material || isReadyToDraw(*material, size); }))
      continue;
    if (texels_.size() + 3 * batch.firstBones.size() * key.bones > textureWidth * textureHeight) continue;
    batch.draw.firstBone = int(texels_.size() / 3);
    for (const std::size_t first : batch.firstBones)
      for (const Ogre::Affine3& bone : std::span(bones_).subspan(first, key.bones))
        for (int row = 0; row < 3; ++row) texels_.emplace_back(bone[row][0], bone[row][1], bone[row][2], bone[row][3]);
    queue.add(*batch.mesh, batch.materials, batch.draw);
  }
  bones_.clear();
  upload();
}

void SkinnedBatcher::upload() {
  if (texels_.empty()) return;
  const std::size_t rows = (texels_.size() + textureWidth - 1) / textureWidth;
  texels_.resize(rows * textureWidth);
  const Ogre::Box used(0, 0, textureWidth, Ogre::uint32(rows));
  texture_->getBuffer()->blitFromMemory(Ogre::PixelBox(used, Ogre::PF_FLOAT32_RGBA, texels_.data()), used);
}

}  // namespace platform::drawing
