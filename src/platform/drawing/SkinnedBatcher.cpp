#include "platform/drawing/SkinnedBatcherInternal.h"

#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/DisplayInternal.h"

namespace platform::drawing {
namespace {

const bool closing = at(Turn::closing, 50, [](float) { SkinnedBatcher::all().release(); });

}  // namespace

SkinnedBatcher& SkinnedBatcher::all() {
  static auto& figures = *new SkinnedBatcher;  // never destroyed, for OGRE ends before it
  return figures;
}

const Ogre::TexturePtr& SkinnedBatcher::texture() {
  if (!picture_)
    picture_ = Ogre::TextureManager::getSingleton().createManual("figures", Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D,
                                                                 width, height, 0, Ogre::PF_FLOAT32_RGBA);
  return picture_;
}

void SkinnedBatcher::release() {
  groups_.clear();
  picture_.reset();
}

void SkinnedBatcher::begin() {
  std::erase_if(groups_, [](const auto& group) { return group.second.figures == 0; });
  for (auto& [kind, group] : groups_) {
    group.bones.clear();
    group.figures = 0;
    group.bounds = {};
  }
}

void SkinnedBatcher::add(const Mesh& mesh, const List<Asset<Material>>& materials, ShaderVariant use,
                         const std::vector<Ogre::Affine3>& bones, const Box& bounds) {
  Kind kind{&mesh, use.number(), {}};
  for (const Asset<Material>& material : materials) kind.materials.push_back(material.get());
  Group& group = groups_[kind];
  if (group.figures == mostInOneCall) return;
  if (group.figures == 0) group.materials = materials;
  group.use = use;
  group.bones.insert(group.bones.end(), bones.begin(), bones.end());
  group.bounds.add(bounds);
  ++group.figures;
}

void SkinnedBatcher::draw(const View& view, DrawQueue& queue) {
  tellBones();
  float first = 0;
  for (auto& [kind, group] : groups_) {
    if (group.figures == 0) continue;
    group.pieces.figures = group.figures;
    group.pieces.bones = {first, float(group.bones.size()) / float(group.figures), 0, 0};
    group.pieces.draw(view, queue, *kind.mesh, group.materials, group.bounds, group.use);
    first += float(group.bones.size());
  }
}

void SkinnedBatcher::tellBones() {
  constexpr std::size_t most = width * height / 3;
  static std::vector<Ogre::Vector4> points;
  points.clear();
  for (const auto& [kind, group] : groups_)
    for (const Ogre::Affine3& bone : group.bones)
      for (int row = 0; row < 3 && points.size() < most * 3; ++row)
        points.emplace_back(bone[row][0], bone[row][1], bone[row][2], bone[row][3]);
  if (points.empty()) return;
  const std::size_t rows = (points.size() + width - 1) / width;
  points.resize(rows * width);
  const Ogre::Box part(0, 0, width, Ogre::uint32(rows));
  texture()->getBuffer()->blitFromMemory(Ogre::PixelBox(part, Ogre::PF_FLOAT32_RGBA, points.data()), part);
}

}  // namespace platform::drawing
