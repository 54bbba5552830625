#include "platform/basics/Background.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/LampMapInternal.h"

namespace platform::drawing {
namespace {

constexpr int size = 384;
constexpr float texelSize = 1, side = size * texelSize;
constexpr float recentreAfter = 0.06f * side;  // surface.frag fades the light out before the edge can show
constexpr float heightRange = 32;              // as in surface.frag
constexpr int framesBetweenRedraws = 20;       // while scenery keeps arriving

}  // namespace

LampMap::LampMap()
    : texture_(Ogre::TextureManager::getSingleton().createManual(lampMapName, Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D,
                                                                 size, size, 0, Ogre::PF_BYTE_RGBA)) {}

void LampMap::update(Vector3 eye, bool complete) {
  const bool waits = complete || sceneryVersion_ < 0;
  if (next_.isReady() || (waits && next_.valid())) finishDrawing();
  const bool moved = std::hypot(eye.x - centre_.x, eye.z - centre_.z) > recentreAfter;
  const bool changed = sceneryVersion_ != StaticBatcher::instance().version();
  if (!next_.valid() && (moved || (changed && (waits || ++age_ > framesBetweenRedraws)))) startDrawing(eye);
  if (waits && next_.valid()) finishDrawing();
  sceneUniforms().setNamedConstant("lampMapArea", toOgre(toRenderSpace(centre_), 1 / side));
}

void LampMap::startDrawing(Vector3 eye) {
  sceneryVersion_ = StaticBatcher::instance().version();
  age_ = 0;
  next_ = inBackground([lamps = StaticBatcher::instance().lampsNear(eye, side / 2), eye] { return draw(lamps, eye); });
}

void LampMap::finishDrawing() {
  Picture picture = next_.get();
  centre_ = picture.centre;
  texture_->getBuffer()->blitFromMemory(Ogre::PixelBox(size, size, 1, Ogre::PF_BYTE_RGBA, picture.texels.data()));
}

LampMap::Picture LampMap::draw(const std::vector<StaticLamp>& lamps, Vector3 eye) {
  const auto nearest =
      std::ranges::min_element(lamps, {}, [&](const StaticLamp& lamp) { return distance(lamp.position, eye); });
  // Snapped to the texel grid, so that the pools don't shift when the map moves.
  const Vector3 centre{std::round(eye.x / texelSize) * texelSize, lamps.empty() ? eye.y : nearest->position.y,
                       std::round(eye.z / texelSize) * texelSize};

  std::vector<Texel> texels(size * size);
  for (const StaticLamp& lamp : lamps) add(lamp, centre, texels);
  std::vector<std::array<std::uint8_t, 4>> bytes(texels.size(), {0, 128, 128, 128});
  for (std::size_t i = 0; i < texels.size(); ++i) {
    const auto& [intensity, height, direction] = texels[i];
    if (intensity <= 0) continue;
    const float saturated = 1 - std::exp(-intensity);  // a row of lamps is not much brighter than one
    bytes[i] = {unorm(std::sqrt(saturated)), unorm(height / intensity / heightRange + 0.5f),
                unorm(direction.x / intensity / 2 + 0.5f), unorm(direction.y / intensity / 2 + 0.5f)};
  }
  return {centre, std::move(bytes)};
}

void LampMap::add(const StaticLamp& lamp, Vector3 centre, std::vector<Texel>& texels) {
  const Vector3 offset = lamp.position - centre;
  const Vector2 middle = Vector2{offset.x, -offset.z} / texelSize + Vector2{size / 2 - 0.5f, size / 2 - 0.5f};
  const float radius = lamp.range / texelSize;
  const auto first = [&](float at) { return std::max(int(at - radius), 1); };
  const auto last = [&](float at) { return std::min(int(at + radius) + 1, size - 2); };
  for (int row = first(middle.y); row <= last(middle.y); ++row)
    for (int column = first(middle.x); column <= last(middle.x); ++column) {
      const Vector2 toLamp = (middle - Vector2{float(column), float(row)}) / radius;
      const float d2 = squaredLength(toLamp);
      if (d2 >= 1) continue;
      const float intensity = 1.3f * (1 - d2) * (1 - d2) / (1 + 5 * d2);
      Texel& texel = texels[std::size_t(row * size + column)];
      texel.intensity += intensity;
      texel.height += intensity * offset.y;
      texel.direction += toLamp * intensity;
    }
}

}  // namespace platform::drawing
