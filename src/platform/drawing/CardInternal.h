// Meshes and textures on the graphics card. For those who draw with OGRE.
#pragma once

#include <Ogre.h>

#include "platform/drawing/Mesh.h"
#include "platform/drawing/Texture.h"

namespace platform::drawing {

// The display lets go of every copy when it closes; whoever still wants one then gets a new one.
class CardCopy {
 public:
  CardCopy();
  CardCopy(const CardCopy&) = delete;
  CardCopy& operator=(const CardCopy&) = delete;
  virtual ~CardCopy();

  virtual void letGo() = 0;
  bool gone() const { return gone_; }
  static void letGoOfAll();

 private:
  bool gone_ = false;
};

template <class Copy, class... Source>
Copy& copyOnCard(const OnCard& place, const Source&... source) {
  if (!place.copy || place.copy->gone()) place.copy = std::make_shared<Copy>(source...);
  return static_cast<Copy&>(*place.copy);
}

class MeshOnCard : public CardCopy {
 public:
  explicit MeshOnCard(const Mesh& mesh);
  void letGo() override;

  std::unique_ptr<Ogre::VertexData> points;
  std::vector<std::unique_ptr<Ogre::IndexData>> parts;  // as the mesh has them
};

class TextureOnCard : public CardCopy {
 public:
  explicit TextureOnCard(const Texture& texture);
  ~TextureOnCard() override { letGo(); }
  void letGo() override;
  void refresh(const Texture& texture);

  Ogre::TexturePtr picture;

 private:
  int version_ = -1;
};

MeshOnCard& onCard(const Mesh& mesh);
const Ogre::TexturePtr& onCard(const Texture& texture);

}  // namespace platform::drawing
