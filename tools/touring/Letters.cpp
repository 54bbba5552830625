// The measure behind tools/tour --letters: what is hard to read on a phone of 6.5 inches, what outruns its place, and
// letters that touch other letters, the edge of their plate or a widget that is drawn over them.
#include <iostream>

#include "Tour.h"
#include "platform/drawing/Display.h"
#include "platform/interface/Image.h"
#include "platform/interface/Layout.h"

namespace {

constexpr float smallest = 1.5f, capShare = 0.714f;  // mm; a capital letter's share of the font's size
constexpr float touching = 1;                        // pixels

bool isVisible(const Graphic& graphic) {
  const Ref<Canvas> canvas = graphic.object().findAbove<Canvas>();
  if (graphic.color.a < 0.05f || !graphic.object().isActiveInScene() || !graphic.enabled() || !canvas ||
      !canvas->enabled() || !canvas->outermost().enabled() || canvas->outermost().place != CanvasPlace::screen)
    return false;
  for (const SceneObject* above = &graphic.object(); above; above = above->parent().get()) {
    const Ref<CanvasGroup> group = above->find<CanvasGroup>();
    if ((group && group->alpha < 0.05f) || std::abs(above->scale().x) < 0.01f) return false;
  }
  return true;
}

// Pixels by which two rectangles share rows and columns; negative if they are apart.
float overlap(const Rect& a, const Rect& b) {
  const float across = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x);
  const float along = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
  return std::min(across, along);
}

Rect inset(const Rect& area, float by) { return {area.x + by, area.y + by, area.width - 2 * by, area.height - 2 * by}; }

bool holds(const Rect& area, const Rect& part) {
  return part.x >= area.x && part.y >= area.y && part.x + part.width <= area.x + area.width &&
         part.y + part.height <= area.y + area.height;
}

Rect visiblePart(Rect area, const SceneObject& widget) {
  for (Ref<Mask> mask = widget.findAbove<Mask>(); mask;) {
    const Rect window = mask->object().find<Rectangle>()->worldRect();
    const float left = std::max(area.x, window.x), low = std::max(area.y, window.y);
    area = {left, low, std::max(std::min(area.x + area.width, window.x + window.width) - left, 0.0f),
            std::max(std::min(area.y + area.height, window.y + window.height) - low, 0.0f)};
    const Ref<SceneObject> above = mask->object().parent();
    mask = above ? above->findAbove<Mask>() : nullptr;
  }
  return area;
}

// What is drawn on one canvas, from bottom to top.
struct Drawn {
  Ref<Graphic> graphic;
  Ref<Label> label;
  Rect area;         // in pixels
  List<Rect> lines;  // a label's letters, for each line
};

List<Rect> letters(const Label& label) {
  const Rectangle& place = *label.object().find<Rectangle>();
  const Rect world = place.worldRect();
  if (place.width() <= 0 || world.width <= 0) return {};
  const float scale = world.width / place.width();
  const TextLayout layout = layOut(label.text, label, place.size(), scale);
  std::vector<std::optional<Rect>> lines(layout.lines.size());
  for (const GlyphQuad& quad : layout.quads) {
    if (quad.place.height <= 0) continue;
    const float middle = quad.place.y + quad.place.height / 2 - 0.3f * layout.fontSize;
    std::size_t nearest = 0;
    for (std::size_t i = 1; i < lines.size(); ++i)
      if (std::abs(layout.lines[i].baseline - middle) < std::abs(layout.lines[nearest].baseline - middle)) nearest = i;
    const Rect ink{world.x + quad.place.x * scale, world.y + quad.place.y * scale, quad.place.width * scale,
                   quad.place.height * scale};
    std::optional<Rect>& line = lines[nearest];
    if (!line) {
      line = ink;
      continue;
    }
    const float left = std::min(line->x, ink.x), low = std::min(line->y, ink.y);
    line = Rect{left, low, std::max(line->x + line->width, ink.x + ink.width) - left,
                std::max(line->y + line->height, ink.y + ink.height) - low};
  }
  List<Rect> found;
  for (const std::optional<Rect>& line : lines)
    if (line)
      if (const Rect seen = visiblePart(*line, label.object()); seen.width > 0 && seen.height > 0) found.add(seen);
  return found;
}

void collect(const SceneObject& object, List<Drawn>& drawn) {
  if (!object.isActiveInScene()) return;
  if (const Ref<Graphic> graphic = object.find<Graphic>(); graphic && isVisible(*graphic)) {
    const Ref<Label> label = object.find<Label>();
    Drawn entry{graphic, label, visiblePart(object.find<Rectangle>()->worldRect(), object), {}};
    if (label && !label->text.empty()) entry.lines = letters(*label);
    if (!label || !entry.lines.empty()) drawn.add(entry);
  }
  for (int i = 0; i < object.childCount(); ++i) {
    const Ref<Canvas> canvas = object.child(i)->find<Canvas>();
    if (!canvas || canvas->isPartOfAnother()) collect(*object.child(i), drawn);
  }
}

bool isPlate(const Drawn& entry) {
  const Ref<Image> image = entry.graphic->object().find<Image>();
  return image && image->color.a > 0.8f && !image->hollow;
}

void listTouchingLetters(const std::string& picture, const Canvas& canvas) {
  List<Drawn> drawn;
  collect(canvas.object(), drawn);
  const auto complain = [&](const Drawn& entry, const std::string& fault) {
    std::cout << picture << ": " << fault << ": " << entry.label->object().path() << " \"" << entry.label->text
              << "\"\n";
  };
  for (int i = 0; i < drawn.count(); ++i) {
    const Drawn& text = drawn[i];
    if (!text.label) continue;
    const bool isCovered = std::any_of(drawn.begin() + i + 1, drawn.end(), [&](const Drawn& later) {
      return isPlate(later) &&
             std::ranges::all_of(text.lines, [&](const Rect& line) { return holds(later.area, line); });
    });
    if (isCovered) continue;
    for (const Rect& line : text.lines) {
      // The plate that it stands on: the nearest one above it that the text's middle lies in.
      for (const SceneObject* above = text.label->object().parent().get(); above; above = above->parent().get()) {
        const Ref<Image> plate = above->find<Image>();
        if (!plate || plate->color.a < 0.05f || !isVisible(*plate)) continue;
        const Rect area = above->find<Rectangle>()->worldRect();
        const Rect middle{line.x + line.width / 2, line.y + line.height / 2, 0, 0};
        const float edge = plate->border * area.width / std::max(above->find<Rectangle>()->width(), 1.0f);
        if (holds(area, middle) && !holds(inset(area, edge), line)) complain(text, "on the edge of " + above->path());
        break;
      }
      for (int j = i + 1; j < drawn.count(); ++j) {
        const Drawn& later = drawn[j];
        if (later.label) {
          for (const Rect& other : later.lines)
            if (overlap(line, other) > touching)
              complain(text, "touches \"" + later.label->text + "\" (" + later.label->object().path() + ")");
        } else if (isPlate(later) && overlap(line, later.area) > touching && !holds(later.area, line)) {
          complain(text, "under " + later.graphic->object().path());
        }
      }
    }
  }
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

void listFaultyLetters(const std::string& picture) {
  layOutNow();
  const auto width = static_cast<float>(screenWidth()), height = static_cast<float>(screenHeight());
  const float millimetresPerPixel = 6.5f * 25.4f / std::hypot(width, height);
  for (const Ref<Label>& label : findAllInScenes<Label>()) {
    if (label->text.empty() || !isVisible(*label)) continue;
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
  for (const Canvas* canvas : Canvas::shown())
    if (canvas->outermost().place == CanvasPlace::screen && !canvas->isPartOfAnother())
      listTouchingLetters(picture, *canvas);
}
