#include "presentation/cameras/ViewAnchor.h"

#include "core/start/MainController.h"
#include "network/track/PlatformController.h"
#include "trains/parts/SideDetect.h"
#include "trains/parts/TrainLength.h"
#include "trip/GameData.h"

DESCRIPTION(UnitAnchor, Component, node, needs, along, offset, angles)
DESCRIPTION(UnitShelter, RainShelter)
DESCRIPTION(PlatformAnchor, Component, offset, angles)

namespace {

Ref<SceneObject> findNode(const SceneObject& object, const std::string& name) {
  for (const Ref<SceneObject>& child : object.children()) {
    if (child->name() == name) return child;
    if (Ref<SceneObject> found = findNode(*child, name)) return found;
  }
  return nullptr;
}

SideDetection leadingEnd(const SceneObject& point, const TrainLength& unit) {
  if (const Ref<SideDetect> mark = point.find<SideDetect>()) return mark->sidedetection;
  const bool isEngine = unit.CoachType == CoachModel::Engine;
  return isEngine && MainController::_gameData ? MainController::_gameData->direction : SideDetection::Front;
}

}  // namespace

void UnitAnchor::onCreated() {
  const Ref<TrainLength> size = object().findAbove<TrainLength>();
  if (!size) throw Error(object().path() + " is not on an engine or coach");
  const SceneObject& unit = size->object();
  if (!needs.empty() && !findNode(unit, needs)) return object().destroy();

  // A unit's own z axis points from its front end to its back end.
  const bool frontLeads = leadingEnd(object(), *size) == SideDetection::Front;
  const Quaternion ahead = rotationOf({0, frontLeads ? 180.0f : 0, 0});
  Vector3 position = offset + Vector3{0, 0, along * size->length / 2};
  if (!node.empty()) {
    Ref<SceneObject> found = frontLeads ? nullptr : findNode(unit, node + "_rear");
    if (!found) found = findNode(unit, node + "_front");
    if (!found) throw Error(unit.path() + " has no node \"" + node + "_front\" for its view " + object().name());
    position += ahead.inverse() * unit.toLocal(found->position());
  }
  object().setPosition(unit.toWorld(ahead * position));
  object().setRotation(unit.rotation() * ahead * rotationOf(angles));
}

void PlatformAnchor::onCreated() {
  const Ref<PlatformController> stop = object().findAbove<PlatformController>();
  if (!stop) throw Error(object().path() + " is not below a platform's stop");
  const float side = stop->platformPosition == PlatFormPosition::left ? -1 : 1;
  const Quaternion ahead = rotationOf({0, stop->direction == Direction::forward ? 0 : 180.0f, 0});
  object().setLocalPosition(ahead * Vector3{offset.x * side, offset.y, offset.z});
  object().setLocalRotation(ahead * rotationOf({angles.x, angles.y * side, 0}));
}

void UnitShelter::onCreated() { size.z = object().find<TrainLength>()->length; }
