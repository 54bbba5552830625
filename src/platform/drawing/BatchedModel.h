// Draws all parts of a model in a few calls: a locomotive has forty that can move. From afar a simpler mesh stands in
// for them. A part that differs from the others (it got a material of its own, another layer or mesh) draws itself.
#pragma once

#include "platform/drawing/MeshRenderer.h"

namespace platform {

class BatchedModel : public Component {
 public:
  static constexpr int maxParts = 255;  // a point names its part in a byte

  List<Ref<MeshRenderer>> parts;
  List<Asset<Mesh>> meshes;  // theirs, as they were joined
  Asset<Mesh> near;          // all of them as one, each point hung on its part
  Asset<Mesh> far;           // where the parts stand at rest; may be missing

  // Makes `near` from these parts.
  void join(const List<Ref<MeshRenderer>>& parts);
  void setFar(Mesh mesh);

  // Of all parts that show.
  Box worldBounds() const;
  // For the parts of the far mesh: another livery shows from afar too.
  List<Asset<Material>> farMaterials();

  // For scenery that is drawn together.
  void removeFromDrawList();
  void addToDrawList();

  DESCRIBED(BatchedModel)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  friend class SceneProxy;
  static void drawAll(const drawing::View& view);
  void draw(const drawing::View& view);
  // Whether the part can be drawn with the others; the first ones decide how the materials look.
  bool takes(int part, bool shadows);
  void drawParts(const drawing::View& view, const Box& bounds);
  void drawFar(const drawing::View& view, const Box& bounds);

  List<Asset<Material>> materials_;  // for the parts of the mesh that is drawn
  static constexpr std::size_t nowhere = -1;
  std::size_t place_ = nowhere;  // on the stage
};

}  // namespace platform
