/*
 * Switches lights and hidden windows when darkness comes or goes. The tree below the object is
 * searched once, on start, so children added later are not found.
 */
#include "platform/atmosphere/NightLamps.h"

#include "platform/atmosphere/Sky.h"

namespace platform {

DESCRIPTION(NightLamps, Component, lamps, windows, color, intensity, range)

void NightLamps::onStart() { find(object()); }

void NightLamps::find(const SceneObject& object) {
  for (const Ref<SceneObject>& child : object.children()) {
    // Windows with any other scale are left alone, so they stay visible by day.
    if (windows.contains(child->name()) && child->scale() == Vector3{}) hiddenWindows_.add(child);
    if (lamps.contains(child->name())) {
      const Ref<Light> light = child->add<Light>();
      light->color = color;
      light->range = range;
      light->intensity = 0;
      lights_.add(light);
    }
    find(*child);
  }
}

void NightLamps::onFrame() {
  const Ref<Sky> sky = Sky::current();
  const bool dark = sky && sky->isDark();
  // Without a sky it counts as day. Work is done only on a change.
  if (dark == lit_) return;
  lit_ = dark;
  for (const Ref<Light>& light : lights_)
    if (light) light->intensity = dark ? intensity : 0;
  for (const Ref<SceneObject>& window : hiddenWindows_)
    if (window) window->setScale(dark ? 1 : 0);
}

}  // namespace platform
