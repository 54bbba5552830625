#include "platform/drawing/Light.h"

namespace platform {

DESCRIPTION(Light, Component, kind, color, intensity, range, spotAngle, shadows)
namespace {

List<Ref<Light>>& switchedOn() {
  static List<Ref<Light>> lights;
  return lights;
}

}  // namespace

void Light::onEnabled() { switchedOn().add(this); }
void Light::onDisabled() { switchedOn().remove(this); }

List<Ref<Light>> Light::all() {
  List<Ref<Light>> lights = switchedOn();
  std::erase_if(lights, [](const Ref<Light>& light) { return !light; });
  return lights;
}

}  // namespace platform
