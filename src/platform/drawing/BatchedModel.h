// Draws all parts of a model in a few draw calls, although they move separately: a locomotive has forty. The parts are
// joined into one mesh with a bone for each. A part with its own material or mesh is drawn separately. The parts are
// also culled as a group: a view that does not see the model visits none of them.
#pragma once

#include <bitset>

#include "platform/drawing/MeshRenderer.h"
#include "platform/drawing/batching/JoinedMesh.h"
#include "platform/drawing/passes/LevelFade.h"

namespace platform {

class BatchedModel : public Component {
 public:
  static constexpr int maxParts = 255;  // a vertex's bone index is a byte

  List<Ref<MeshRenderer>> parts;
  List<Asset<Mesh>> meshes;  // the parts' meshes when they were joined
  Asset<JoinedMesh> near;    // all of them joined
  Asset<Mesh> far;           // a simple version of the whole in its rest pose; may be null

  void join(const List<Ref<MeshRenderer>>& parts);  // sets `meshes` and `near` too

  // Of the active parts.
  Box worldBounds() const;
  // False if there is no far mesh, or if the largest part, which makes its outline, is hidden.
  bool canUseFarMesh() const;
  // The parts' current materials for the far mesh's submeshes, so that a new livery shows from afar too.
  List<Asset<Material>> farMaterials() const;

  // The active models that are not in a static batch.
  static const std::vector<BatchedModel*>& drawList();
  void addToDrawList();
  void removeFromDrawList();

  DESCRIBED(BatchedModel)

 protected:
  void onEnabled() override { addToDrawList(); }
  void onDisabled() override;

 private:
  friend class drawing::SceneProxy;
  using PartSet = std::bitset<maxParts>;
  struct InView {
    BatchedModel* model;
    Box bounds;
    float screenSize;
    drawing::Lod lod;
    // Of the pixels, for the far mesh, and for the small parts that the middle level leaves out.
    float farShare = 0, smallPartsShare = 0;
  };

  void adoptParts(bool adopt);
  // The models that a view sees, with their levels of detail.
  static std::vector<InView> cull(const drawing::View& view);
  bool maybeInView(const drawing::View& view) const;  // without looking at the parts
  // Shares a view's triangles among the models, the largest on the screen first; those left over use their far mesh.
  static void limitDetail(std::vector<InView>& models, const drawing::View& view);
  int trianglesAt(drawing::Lod lod) const;
  void draw(const InView& seen, const drawing::View& view, drawing::DrawQueue& queue);
  // Both return the parts that they have dealt with.
  PartSet drawFar(const drawing::View& view, drawing::DrawQueue& queue, const Box& bounds, float share);
  PartSet drawParts(const drawing::View& view, drawing::DrawQueue& queue, const InView& seen, float share);
  List<Asset<Material>> farMaterials(const List<Asset<Material>>& nearMaterials) const;
  void addContactShadow(drawing::DrawQueue& queue, float screenSize) const;
  // Whether the part can be drawn with the others. The first part that uses a submesh sets its entry in `materials`.
  bool canBatch(int part, List<Asset<Material>>& materials) const;

  drawing::LevelFade farShare_, smallPartsShare_;
  std::size_t drawListIndex_ = drawing::notListed;
  float largestPart_ = 0;  // the farthest that a part's mesh reaches from its own origin
};

}  // namespace platform
