#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/batching/SpritesInternal.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"

namespace platform::drawing {
namespace {

constexpr const char* contactShadowVertex =
#include "platform/drawing/shaders/contact-shadow.vert"
    ;
constexpr const char* contactShadowFragment =
#include "platform/drawing/shaders/contact-shadow.frag"
    ;
constexpr const char* haloVertex =
#include "platform/drawing/shaders/halo.vert"
    ;
constexpr const char* haloFragment =
#include "platform/drawing/shaders/halo.frag"
    ;

const Shader contactShadowShader{"contact shadow", contactShadowVertex, contactShadowFragment, {}};
const Shader haloShader{"halo", haloVertex, haloFragment, {}};

// Around Material::transparentOrder: shadows lie under water and glass, halos over them.
constexpr int contactShadowOrder = 2600, haloOrder = 3100;

}  // namespace

std::vector<Shader> spriteShaders() { return {contactShadowShader, haloShader}; }

Footprint Footprint::of(const Box& local, float y, const Matrix& world) {
  const Vector3 centre = local.centre(), half = local.size() / 2;
  return {world.point({centre.x, y, centre.z}), world.x * half.x, world.z * half.z,
          length(world.y) * (local.max.y - y)};
}

// The area that the footprint sweeps on its way to where the top's shadow lies.
Footprint Footprint::swept(Vector3 way) const {
  const float reach = length(way), radius = std::min(length(halfX), length(halfZ));
  if (reach > 2 * std::max(length(halfX), length(halfZ))) {  // a post or a person: the shadow is a streak
    const Vector3 along = way / reach, aside{-along.z, 0, along.x};
    return {centre + way / 2, along * (reach / 2 + radius), aside * radius, height};
  }
  const auto longer = [&](Vector3 half) {
    const float size = std::max(length(half), 0.001f);
    return half * (1 + std::abs(dot(way, half)) / (2 * size * size));
  };
  return {centre + way / 2, longer(halfX), longer(halfZ), height};
}

Box Footprint::bounds() const {
  const Vector3 reach{std::abs(halfX.x) + std::abs(halfZ.x), 0, std::abs(halfX.z) + std::abs(halfZ.z)};
  return {centre - reach, centre + reach + Vector3{0, height, 0}};
}

Sprites::Sprites()
    : contactShadowQuads_(InstancedMesh::quad(), {Ogre::VET_FLOAT4, Ogre::VET_FLOAT4, Ogre::VET_FLOAT4}),
      haloQuads_(InstancedMesh::quad(), {Ogre::VET_FLOAT4, Ogre::VET_FLOAT4}) {}

void Sprites::addContactShadow(const Footprint& footprint, float margin, float strength) {
  if (strength <= 0) return;
  // The grown half axis, and the fraction of it over which the shadow fades.
  const auto axis = [&](Vector3 half) {
    const float inner = std::max(length(half), 0.001f), outer = inner + margin;
    return toOgre(half * (outer / inner), std::min(2 * margin / outer, 1.0f));
  };
  contactShadows_.push_back(
      {toOgre(toRenderSpace(footprint.centre), strength), axis(footprint.halfX), axis(footprint.halfZ)});
}

void Sprites::addCastShadow(const Footprint& footprint, float fade) {
  constexpr float strength = 0.62f, lowestSun = 0.5f;  // the sun's least height, or shadows would reach off a platform
  constexpr float softness = 0.12f;                    // of the height; low things are round and get a little more
  const SceneLighting& lighting = sceneLighting();
  if (qualityLevel().shadowMapSize > 0 && lighting.shadows) return;
  const float sun = lighting.sun.y * lighting.sunDirection.y, sunShare = sun / (sun + lighting.sky.y + 0.01f);
  const Vector3 towards = lighting.sunDirection;
  const Vector3 way = Vector3{-towards.x, 0, -towards.z} * (footprint.height / std::max(towards.y, lowestSun));
  const float lowMargin = std::min(0.5f * std::min(length(footprint.halfX), length(footprint.halfZ)), 0.3f);
  const float margin = std::max(softness * footprint.height, lowMargin);
  addContactShadow(footprint.swept(way), margin, strength * sunShare * fade);
}

void Sprites::addHalo(Vector3 position, float radius, Vector3 light) {
  halos_.push_back({toOgre(toRenderSpace(position), radius), {light.x, light.y, light.z, 0}});
}

void Sprites::flush(DrawQueue& queue) {
  if (!contactShadows_.empty())
    contactShadowQuads_.draw(queue, contactShadows_, blendedMaterial(contactShadowShader, Ogre::SBT_MODULATE),
                             contactShadowOrder);
  if (!halos_.empty()) haloQuads_.draw(queue, halos_, blendedMaterial(haloShader, Ogre::SBT_ADD), haloOrder);
  contactShadows_.clear();
  halos_.clear();
}

}  // namespace platform::drawing
