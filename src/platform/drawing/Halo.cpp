#include "platform/drawing/Halo.h"

#include "platform/drawing/DetailOffset.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/batching/SpritesInternal.h"

namespace platform {

DESCRIPTION(Halo, Renderer, color, radius, directional)

Box Halo::worldBounds() const {
  const Vector3 half{radius, radius, radius};
  return {object().position() - half, object().position() + half};
}

void Halo::draw(const drawing::View& view, drawing::DrawQueue& queue) {
  constexpr float byDay = 0.5f;
  if (!view.sees(worldBounds())) return;
  const Vector3 position = object().position();
  float strength = blend(byDay, 1.0f, sceneLighting().darkness) * color.a;
  const Vector3 towardsEye = normalized(view.eye - detailOffset - position);  // no level of detail
  if (directional) strength *= clamp01(2 * dot(object().forward(), towardsEye) - 0.5f);
  const Vector3 linear{color.r * color.r, color.g * color.g, color.b * color.b};
  if (strength > 0) queue.sprites.addHalo(position, radius, linear * strength);
}

}  // namespace platform
