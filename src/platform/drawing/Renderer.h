// What makes a scene object visible. All of it works without a display too: bounds, materials, copies.
#pragma once

#include "platform/drawing/Material.h"
#include "platform/drawing/Mesh.h"
#include "platform/scene/Component.h"

namespace platform {

namespace drawing {
struct View;
class DrawQueue;
class MeshDrawCalls;
}  // namespace drawing

class Renderer : public Component {
 public:
  // One for each part of the mesh. Changing a material's colour changes all that share it.
  List<Asset<Material>> materials;
  bool castsShadow = true, receivesShadow = true;

  // The first one, or an Error when there is none.
  Asset<Material> material() const { return materials[0]; }
  void setMaterial(Asset<Material> material);
  // This renderer's private copy of a material, made when it is first asked for.
  Asset<Material> ownMaterial(int i = 0);

  // In the world, also while the object is hidden.
  virtual Box worldBounds() const = 0;

  // All that are on and draw themselves.
  static const std::vector<Renderer*>& drawList();
  bool inDrawList() const { return place_ != nowhere; }
  // For scenery that is drawn together.
  void removeFromDrawList();
  void addToDrawList();

  DESCRIBED(Renderer)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  friend class SceneProxy;
  // Puts into the queue what this view sees of it. Only called while the display is open.
  virtual void draw(const drawing::View& view, drawing::DrawQueue& queue) = 0;

  List<Asset<Material>> own_;
  static constexpr std::size_t nowhere = -1;
  std::size_t place_ = nowhere;  // on the stage
};

}  // namespace platform
