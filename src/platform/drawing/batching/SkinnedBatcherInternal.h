// Instancing for everything that moves: people, animals, vehicles with their moving parts, luggage. All instances of a
// mesh with the same materials share draw calls, which makes crowds and long trains cheap. Their matrices are in one
// texture, which the vertex shader reads.
#pragma once

#include <map>

#include "platform/drawing/batching/CasterTrianglesInternal.h"
#include "platform/drawing/passes/DrawCallsInternal.h"
#include "platform/drawing/passes/LevelFade.h"

namespace platform::drawing {

class SkinnedBatcher {
 public:
  SkinnedBatcher();

  // For each view: begin(), add() everything visible, then flush(). `bones` transform to render space. What is
  // cross-fading has a share of the pixels, and draw calls of its own.
  void begin(const View& view);
  void add(const Mesh& mesh, const List<Asset<Material>>& materials, ShaderVariant variant, Lod lod,
           std::span<const Matrix> bones, const Box& bounds, float share = 1);
  void flush(const View& view, DrawQueue& queue);

  // People. Whatever their meshes, all but the few largest on the screen share one draw call: their far meshes lie in
  // the texture too, and the vertex shader fetches each instance's own.
  struct Figure {
    const Mesh* near;
    Asset<Mesh> far;
    const List<Asset<Material>>* materials;  // must outlive the view
    bool receivesShadow;
    float screenSize;  // 0 if the far mesh will do
    bool isFeatured;   // comes before larger ones
    LevelFade* nearShare;
    std::vector<Matrix> bones;
    Box bounds;
  };
  void add(Figure figure) { figures_.push_back(std::move(figure)); }

 private:
  // Three texels per bone; surface.vert assumes this width.
  static constexpr int textureWidth = 1020, textureHeight = 96;  // enough for a thousand people
  // Below those rows, four for each far mesh: positions, normals, colours, and bones with their weights.
  static constexpr int crowdMeshLimit = 64, crowdTriangles = 300, nearFigureLimit = 5;

  struct Key {
    const Mesh* mesh;
    int variant;
    Lod lod;
    std::size_t bones;
    float share;
    std::vector<const Material*> materials;
    auto operator<=>(const Key&) const = default;
  };
  struct Batch {
    const GpuMesh* mesh = nullptr;
    List<Asset<Material>> materials;
    MeshDraw draw;
    std::vector<std::size_t> firstBones;  // of each instance, in bones_
  };
  void addCaster(const Mesh& mesh, const List<Asset<Material>>& materials, Skinning skinning, Lod lod,
                 std::span<const Matrix> bones, const Box& bounds);
  void addInstance(const Mesh& mesh, const List<Asset<Material>>& materials, ShaderVariant variant, Lod lod,
                   std::span<const Matrix> bones, const Box& bounds, float share);
  void batchFigures(const View& view);
  void addNear(const Figure& figure, float share);
  void addToCrowd(Figure& figure, float share);
  int crowdRowOf(const Asset<Mesh>& mesh);  // uploads it on first use; -1 if it does not fit
  void upload();

  Ogre::TexturePtr texture_;
  CasterTriangles casterTriangles_{texture_, textureHeight + 4 * crowdMeshLimit};
  std::map<Key, Batch> batches_;
  std::vector<Ogre::Affine3> bones_;  // of all instances in this view
  std::vector<Figure> figures_;
  List<Asset<Mesh>> crowdMeshes_;
  Mesh crowdCorners_, casterCorners_;  // number their vertices in x
  bool castersOnly_ = false;           // in a shadow view
  std::vector<Ogre::Vector4> texels_;
};

}  // namespace platform::drawing
