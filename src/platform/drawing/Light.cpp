#include "platform/drawing/Light.h"

namespace platform {

DESCRIPTION(Light, Component, kind, color, intensity, range, spotAngle, shadows)
namespace {

List<Ref<Light>>& activeLights() {
  static List<Ref<Light>> lights;
  return lights;
}

}  // namespace

void Light::onEnabled() { activeLights().add(this); }
void Light::onDisabled() { activeLights().remove(this); }

List<Ref<Light>> Light::all() {
  List<Ref<Light>> lights = activeLights();
  std::erase_if(lights, [](const Ref<Light>& light) { return !light; });
  return lights;
}

}  // namespace platform
