#include "platform/drawing/Featured.h"

#include "platform/drawing/Renderer.h"

namespace platform {

void feature(const SceneObject& thing) {
  for (const Ref<Renderer>& part : thing.findAllBelow<Renderer>(Among::all)) part->object().setLayer(featuredLayer);
}

}  // namespace platform
