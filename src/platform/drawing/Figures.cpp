#include "platform/drawing/FiguresInternal.h"

#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/DisplayInternal.h"

namespace platform::drawing {
namespace {

const bool closing = at(Turn::closing, 50, [](float) { Figures::all().letGo(); });

}  // namespace

Figures& Figures::all() {
  static auto& figures = *new Figures;  // never destroyed, for OGRE ends before it
  return figures;
}

const Ogre::TexturePtr& Figures::picture() {
  if (!picture_)
    picture_ = Ogre::TextureManager::getSingleton().createManual("figures", Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D,
                                                                 width, height, 0, Ogre::PF_FLOAT32_RGBA);
  return picture_;
}

void Figures::letGo() {
  groups_.clear();
  picture_.reset();
}

void Figures::begin() {
  std::erase_if(groups_, [](const auto& group) { return group.second.figures == 0; });
  for (auto& [kind, group] : groups_) {
    group.bones.clear();
    group.figures = 0;
    group.bounds = {};
  }
}

void Figures::add(const Mesh& mesh, const List<Asset<Material>>& materials, SurfaceUse use,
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

void Figures::draw(const View& view, Queue& queue) {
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

void Figures::tellBones() {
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
  picture()->getBuffer()->blitFromMemory(Ogre::PixelBox(part, Ogre::PF_FLOAT32_RGBA, points.data()), part);
}

}  // namespace platform::drawing
