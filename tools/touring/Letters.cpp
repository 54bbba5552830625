// The measure behind tools/tour --letters: what is hard to read on a phone of 6.5 inches.
#include <iostream>

#include "Tour.h"
#include "platform/drawing/Display.h"
#include "platform/interface/Layout.h"

namespace {

constexpr float smallest = 1.5f, capShare = 0.714f;  // mm; a capital letter's share of the font's size

bool isVisible(const Label& label) {
  const Ref<Canvas> canvas = label.object().findAbove<Canvas>();
  if (label.text.empty() || label.color.a < 0.05f || !label.object().isActiveInScene() || !canvas ||
      !canvas->enabled() || canvas->outermost().place != CanvasPlace::screen)
    return false;
  for (const SceneObject* above = &label.object(); above; above = above->parent().get()) {
    const Ref<CanvasGroup> group = above->find<CanvasGroup>();
    if ((group && group->alpha < 0.05f) || std::abs(above->scale().x) < 0.01f) return false;
  }
  return true;
}

}  // namespace

void listSmallLetters(const std::string& picture) {
  layOutNow();
  const auto width = static_cast<float>(screenWidth()), height = static_cast<float>(screenHeight());
  const float millimetresPerPixel = 6.5f * 25.4f / std::hypot(width, height);
  for (const Ref<Label>& label : findAllInScenes<Label>()) {
    if (!isVisible(*label)) continue;
    const TextLayout layout = layOut(label->text, *label, label->object().find<Rectangle>()->size(), 0);
    const float high = layout.fontSize * capShare * std::abs(label->object().worldScale().y) * millimetresPerPixel;
    if (high < smallest - 0.005f || layout.shortened)
      std::cout << picture << ": " << text(rounded(100 * high)) << " hundredths of a mm"
                << (layout.shortened ? ", shortened" : "") << ": " << label->object().path() << " \"" << label->text
                << "\"\n";
  }
}
