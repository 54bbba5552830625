// The measure behind tools/tour --letters: what is hard to read on a phone of 6.5 inches, and what outruns its place.
#include <iostream>

#include "Tour.h"
#include "platform/drawing/Display.h"
#include "platform/interface/Image.h"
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

// The width of what the text stands on: its nearest picture, or its own place if it has none.
float room(const Label& label) {
  for (const SceneObject* above = label.object().parent().get(); above; above = above->parent().get()) {
    const Ref<Image> image = above->find<Image>();
    if (image && image->color.a > 0.05f)
      return above->find<Rectangle>()->width() * std::abs(above->worldScale().x / label.object().worldScale().x);
  }
  return INFINITY;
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
    const Rectangle& place = *label->object().find<Rectangle>();
    const float wide = layout.size.x - std::min(room(*label), label->wrap ? INFINITY : place.width() * 1.02f);
    const float tall = layout.size.y - place.height() - 12;  // a line has that much air
    if (wide > 0 || tall > 0)
      std::cout << picture << ": " << text(rounded(std::max(wide, tall))) << " units too "
                << (wide > 0 ? "wide" : "high") << ": " << label->object().path() << " \"" << label->text << "\"\n";
  }
}
