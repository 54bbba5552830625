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

class BatchedModel;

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

  // The active renderers that are neither in a static batch nor parts of an active BatchedModel.
  static const std::vector<Renderer*>& drawList();
  // Active and not in a static batch.
  bool isDynamic() const { return dynamic_; }
  void setDynamic(bool dynamic);

  DESCRIBED(Renderer)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  friend class BatchedModel;
  friend class drawing::SceneProxy;
  // Queues what this view sees of it. Called only while the display is open.
  virtual void draw(const drawing::View& view, drawing::DrawQueue& queue) = 0;
  void setDrawnByModel(bool byModel);
  void updateDrawList();

  List<Asset<Material>> own_;
  bool dynamic_ = false, drawnByModel_ = false;
  std::size_t drawListIndex_ = drawing::notListed;
};

}  // namespace platform
