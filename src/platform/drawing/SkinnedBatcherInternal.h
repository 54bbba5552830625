// Everything that bones move: people, animals, models with moving parts. Those that share mesh and materials are drawn
// in one call, however many they are, which makes crowds and long trains cheap. Where all bones are stands in one
// picture that the shaders read. Internal to this folder.
#pragma once

#include <map>

#include "platform/drawing/DrawCallsInternal.h"

namespace platform::drawing {

class SkinnedBatcher {
 public:
  static SkinnedBatcher& all();

  // For each view: all figures that it sees, then the drawing.
  void begin();
  void add(const Mesh& mesh, const List<Asset<Material>>& materials, ShaderVariant use,
           const std::vector<Ogre::Affine3>& bones, const Box& bounds);
  void draw(const View& view, DrawQueue& queue);

  // Three points for each bone, in rows of `width`.
  const Ogre::TexturePtr& texture();
  static constexpr int width = 1020, height = 96;  // room for a thousand people
  static constexpr int mostInOneCall = 512;
  void release();

 private:
  struct Kind {
    const Mesh* mesh;
    int use;
    std::vector<const Material*> materials;
    auto operator<=>(const Kind&) const = default;
  };
  struct Group {
    List<Asset<Material>> materials;
    ShaderVariant use;
    std::vector<Ogre::Affine3> bones;  // of all figures, one after the other
    int figures = 0;
    Box bounds;
    MeshDrawCalls pieces;
  };
  void tellBones();

  std::map<Kind, Group> groups_;
  Ogre::TexturePtr picture_;
};

}  // namespace platform::drawing
