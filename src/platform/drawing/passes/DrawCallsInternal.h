// Between the game's renderers and OGRE: the view being drawn, and the draw calls that renderers queue for it.
#pragma once

#include <span>

#include "platform/drawing/Renderer.h"
#include "platform/drawing/gpu/GpuMaterialsInternal.h"
#include "platform/drawing/passes/RenderSpaceInternal.h"

namespace platform::drawing {

// Levels of detail: the full mesh, the same without its small parts, and a separate simple mesh. The small parts alone
// are drawn while they fade.
enum class Lod { near, middle, far, smallParts };
inline TextureSize textureSizeFor(Lod lod) {
  return lod == Lod::far ? TextureSize::quarter : lod == Lod::middle ? TextureSize::half : TextureSize::full;
}

// A camera's view, or one cascade of its shadow map.
struct View {
  const Ogre::Camera* frustum = nullptr;
  Vector3 eye;                // the camera's world position, also in a shadow view
  float projectionScale = 1;  // the screen size of radius 1 at distance 1
  float cullBelow = 0;        // a screen size
  std::uint32_t layers = ~0u;
  bool shadows = false;
  int cascade = 0;
  float smallestCaster = 0;  // a radius in world units, for a shadow view
  bool complete = false;    // see RenderFrame
  std::uint32_t frame = 0;  // counts the main camera's pictures
  float fadeStep = 1;       // how far a LevelFade moves in this one
  Vector3 forward{0, 0, 1};
  float clearAhead = 0;  // see ClearView
  Vector3 approach;      // see ClearView

  // Of an outside camera, now or soon: what is small dissolves, and what is large gets a hole.
  bool isInTheWay(const Box& worldBounds) const;
  static bool getsHole(const Box& worldBounds);

  bool sees(const Box& worldBounds) const;
  bool showsLayer(int layer) const { return layers >> (layer & 31) & 1; }
  bool shows(const Renderer& renderer) const;  // by its layer, and by whether it casts a shadow

  // Screen sizes are radii as a fraction of half the screen's height.
  float screenSize(float radius, float distance) const { return radius * projectionScale / std::max(distance, 0.01f); }
  float screenSize(const Box& worldBounds) const;
  bool isTooSmall(const Box& worldBounds) const;
  float smallestRadiusAt(float distance) const;  // that is not too small
  // Shadow views get coarser levels. `detail` scales the distances at which the levels change.
  Lod lodFor(float screenSize, float detail = 1) const;
};

// How much of the pixels the near version of each of a batch's models has. surface.vert has the same array.
using NearShares = std::array<float, 128>;

class DrawCall final : public Ogre::Renderable {
 public:
  Ogre::RenderOperation operation;
  const Ogre::MaterialPtr* material = nullptr;  // not owned, because a draw call may outlive OGRE
  Ogre::Affine3 transform = Ogre::Affine3::IDENTITY;
  float distance = 0;                      // from the eye, for sorting
  const NearShares* nearShares = nullptr;  // of a static batch that is cross-fading

  const Ogre::MaterialPtr& getMaterial() const override { return *material; }
  void getRenderOperation(Ogre::RenderOperation& op) override { op = operation; }
  void getWorldTransforms(Ogre::Matrix4* to) const override { *to = transform; }
  Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return distance * distance; }
  const Ogre::LightList& getLights() const override;
  void _updateCustomGpuParameter(const Ogre::GpuProgramParameters::AutoConstantEntry& constant,
                                 Ogre::GpuProgramParameters* parameters) const override;
};

// Whether it is worth drawing in a shadow map. False for null.
bool castsShadow(const Asset<Material>& material);

// What is needed to draw a mesh, besides its materials.
struct MeshDraw {
  Matrix transform;  // to render space; unused with skinning
  Box bounds;        // in the world, for sorting
  ShaderVariant variant;
  Lod lod = Lod::near;
  float share = 1;  // of the pixels; see isDitheredAway() in surface.frag
  int instances = 1;
  int firstBone = 0, bonesPerInstance = 0;  // in the bone texture
};

class SkinnedBatcher;
class Sprites;

// Collects one view's draw calls.
class DrawQueue {
 public:
  DrawQueue(SkinnedBatcher& skinned, Sprites& sprites) : skinned(skinned), sprites(sprites) {}
  void begin(const View& view, Ogre::RenderQueue& queue);

  // Queues a draw call for each submesh that has a material. Shadow views skip those that cast none.
  void add(const GpuMesh& mesh, std::span<const Asset<Material>> materials, const MeshDraw& draw);
  // In a shadow view, the material that all surfaces share.
  const Ogre::MaterialPtr& materialFor(const Material& material, ShaderVariant variant,
                                       TextureSize size = TextureSize::full) const;
  // Queues one draw call, and returns it for further settings. The material must outlive the frame.
  DrawCall& add(Ogre::VertexData& vertices, Ogre::IndexData& indices, const Ogre::MaterialPtr& material, int drawOrder,
                float distance);

  // These gather from all renderers, and queue their draw calls at the end.
  SkinnedBatcher& skinned;
  Sprites& sprites;

 private:
  const View* view_ = nullptr;
  Ogre::RenderQueue* queue_ = nullptr;
  std::vector<std::unique_ptr<DrawCall>> pool_;  // reused by the next view
  std::size_t used_ = 0;
};

}  // namespace platform::drawing
