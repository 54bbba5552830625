/*
 * Links a unit's parts together when it starts, passes the near-camera flag on to the wheels, and
 * lays a new skin over the unit's materials. The links are null before onStart has run, so other
 * components must not rely on them earlier.
 */
#include "trains/parts/CompartmentData.h"

#include "garage/TrainElements.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/space/NavSurface.h"
#include "trains/parts/DoorData.h"
#include "trains/parts/PhysicalPosition.h"
#include "trains/parts/SoundData.h"
#include "trains/parts/TrainLength.h"
#include "trains/parts/WheelData.h"

DESCRIPTION(CompartmentData, Component, isActive, platformLinkPoints, surfaces)

namespace {

// "liveries/a/wap7.skin.png" and "models/wap7.skin.png" are variants of one picture. Empty without a picture.
std::string pictureName(const Asset<Material>& material) {
  if (!material || !material->texture()) return {};
  const std::string& path = material->texture()->path;
  // Without a separator find_last_of gives npos, and adding 1 wraps it to 0, so the whole path is
  // taken as the name.
  return path.substr(path.find_last_of("/:") + 1);
}

}  // namespace

void CompartmentData::onStart() {
  wheelData = object().find<WheelData>();
  doorData = object().find<DoorData>();
  soundData = object().find<SoundData>();
  lengthData = object().find<TrainLength>();
  trainElements = object().find<TrainElements>();
  physicalPosition = object().find<PhysicalPosition>();
}

void CompartmentData::SetActiveFun(bool active) {
  isActive = active;
  if (wheelData) wheelData->isActive = active;
}

// One renderer a frame. Materials name their shader, so nothing below `temp` has to be bound anew.
Sequence CompartmentData::TextureSkinApply(List<Asset<Material>> tex, int index, Ref<SceneObject> /*temp*/) {
  co_await nextFrame;
  // The renderers are gathered once, while the work lasts a frame for each. One that is destroyed
  // meanwhile is skipped by the null test below.
  List<Ref<MeshRenderer>> renderers = object().findAllBelow<MeshRenderer>(Among::all);
  for (const Ref<MeshRenderer>& renderer : renderers) {
    co_await nextFrame;
    if (!renderer) continue;
    for (Asset<Material>& material : renderer->materials) {
      std::string name = pictureName(material);
      // Any entry of `tex` may match, but the replacement is the one at `index`, which must be
      // within the list. Materials without a picture keep their look, since an empty name is not
      // searched for.
      if (!name.empty() && std::ranges::find(tex, name, pictureName) != tex.end()) material = tex[index];
    }
  }
}
