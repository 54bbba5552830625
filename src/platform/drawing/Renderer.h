// The base class of components that make a scene object visible. Bounds and materials also work without a display.
#pragma once

#include "platform/drawing/Material.h"
#include "platform/drawing/Mesh.h"
#include "platform/scene/Component.h"

namespace platform {

namespace drawing {
struct View;
enum class Lod;
class DrawQueue;
class SceneProxy;
inline constexpr std::size_t notListed = -1;
}  // namespace drawing

class Renderer : public Component {
 public:
  // One per submesh. Changing a material changes every renderer that shares it.
  List<Asset<Material>> materials;
  bool castsShadow = true, receivesShadow = true;

  // The first material. Throws an Error if there is none.
  Asset<Material> material() const { return materials[0]; }
  void setMaterial(Asset<Material> material);
  // Replaces a material by this renderer's private copy on the first call, and returns that.
  Asset<Material> ownMaterial(int i = 0);

  // Also valid while the object is inactive.
  virtual Box worldBounds() const = 0;

  // The active renderers that are not in a static batch.
  static const std::vector<Renderer*>& drawList();
  bool inDrawList() const { return drawListIndex_ != drawing::notListed; }
  void addToDrawList();
  void removeFromDrawList();

  DESCRIBED(Renderer)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  friend class drawing::SceneProxy;
  // Queues what this view sees of it. Called only while the display is open.
  virtual void draw(const drawing::View& view, drawing::DrawQueue& queue) = 0;

  List<Asset<Material>> own_;
  std::size_t drawListIndex_ = drawing::notListed;
};

}  // namespace platform
