/*
 * Keeps a sphere for each registered member, moves the spheres along with their members in each
 * frame, and tells a member when the camera begins or ceases to see it. Members register as they
 * start and leave as they are destroyed, through the single shared instance. The two lists must
 * stay in step, since a change is reported by index only.
 */
#include "mapview/life/CullingManger.h"

DESCRIPTION(CullingManger, Component)
DESCRIPTION(BasicCullingMember, Component, radius)

void CullingManger::onEnabled() {
  if (instance && instance != this) return object().destroy();
  instance = this;
  const Ref<Camera> camera = object().find<Camera>();
  _bounds.reserve(capacity);
  _cullingGroup.spheres = &_bounds;
  _cullingGroup.camera = camera;
  _cullingGroup.distancesFrom = &object();
  _cullingGroup.distances = {camera->far};
  _cullingGroup.changed = [this](const VisibilityWatch::Change& change) {
    ICullableMember& member = *_cullingMembers[change.index];
    change.isVisible ? member.IsVisible() : member.NotVisible();
  };
}

void CullingManger::onFrame() {
  // Also covers members that are switched off; their spheres keep moving, so they can be found
  // visible again.
  for (int i = 0; i < _bounds.count(); ++i) _bounds[i].centre = _cullingMembers[i]->GetPosition();
  _cullingGroup.update();
}

void CullingManger::AddMember(ICullableMember* member, Sphere boundingSphere) {
  // A member refused here is never reported to, so its object simply stays on.
  if (_bounds.count() == capacity) return logError("The map has too many things that can be switched off");
  _cullingMembers.add(member);
  _bounds.add(boundingSphere);
}

void CullingManger::RemoveMember(ICullableMember* member) {
  const int i = _cullingMembers.indexOf(member);
  if (i < 0) return;
  _cullingMembers.removeAt(i);
  _bounds.removeAt(i);
}

void CullingManger::ClearMembers() {
  _cullingMembers.clear();
  _bounds.clear();
}

void BasicCullingMember::onStart() {
  if (CullingManger::instance) CullingManger::instance->AddMember(this, {{}, radius});
}

void BasicCullingMember::onDestroyed() {
  // The manager holds a bare pointer, which onFrame would otherwise follow after the member is
  // gone.
  if (CullingManger::instance) CullingManger::instance->RemoveMember(this);
}
