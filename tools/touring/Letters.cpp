// The measure behind tools/tour --letters: what is hard to read on a phone of 6.5 inches, what outruns its place, words
// that are broken in the middle, and letters that touch other letters, the edge of their plate or a widget that is
// drawn over them.
#include <iostream>
#include <numeric>
#include <set>

#include "Tour.h"
#include "mapview/page/MapFlag.h"
#include "platform/drawing/Display.h"
#include "platform/interface/Image.h"
#include "platform/interface/Layout.h"
#include "platform/text/GlyphPages.h"

namespace {

// Prints one line for each fault in how the labels on screen read, in two passes started by
// listFaultyLetters. The first pass takes every visible label alone and measures its layout
// against a size in millimetres, its own place and the picture behind it. The second flattens a
// canvas into a list in drawing order and compares a label's letters, in pixels, with the plate
// under them and with what stands later in that list. Both passes share isVisible and read
// finished rectangles, so the layout must be settled first.
constexpr float smallest = 1.5f, capShare = 0.714f;  // mm; a capital letter's share of the font's size
// Shared strips up to this width are let through, so letters that merely meet at their edges
// aren't listed.
constexpr float touching = 1;                        // pixels

// Both the nearest canvas and the outermost one must be enabled, and the outermost must lie on the
// screen; the nearest alone doesn't decide.
bool isVisible(const Graphic& graphic) {
  const Ref<Canvas> canvas = graphic.object().findAbove<Canvas>();
  if (graphic.color.a < 0.05f || !graphic.object().isActiveInScene() || !graphic.enabled() || !canvas ||
      !canvas->enabled() || !canvas->outermost().enabled() || canvas->outermost().place != CanvasPlace::screen)
    return false;
  // The walk starts at the graphic's own object. One nearly transparent group or one object
  // squeezed to no width hides what is below it; the absolute value keeps mirrored widgets
  // visible.
  for (const SceneObject* above = &graphic.object(); above; above = above->parent().get()) {
    const Ref<CanvasGroup> group = above->find<CanvasGroup>();
    if ((group && group->alpha < 0.05f) || std::abs(above->scale().x) < 0.01f) return false;
  }
  return true;
}

// Pixels by which two rectangles share rows and columns; negative if they are apart.
float overlap(const Rect& a, const Rect& b) {
  // Spans of 0 to 10 and 8 to 20 share 10 - 8 = 2; if the second starts at 12, the result is -2.
  const float across = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x);
  const float along = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
  // Rectangles meet only if both spans are positive, so the smaller one decides: 5 across and -3
  // along gives -3.
  return std::min(across, along);
}

// A rectangle narrower than twice the inset gets a negative size. Callers rely on that: such ink
// is dropped, and such an area holds no letter.
Rect inset(const Rect& area, float by) { return {area.x + by, area.y + by, area.width - 2 * by, area.height - 2 * by}; }

// Shared edges count as inside, and a part without size works as a test for a point, as edgeUnder
// uses it.
bool holds(const Rect& area, const Rect& part) {
  return part.x >= area.x && part.y >= area.y && part.x + part.width <= area.x + area.width &&
         part.y + part.height <= area.y + area.height;
}

// Clips the area by the masks above the widget, the nearest first, so that nested scrolling
// windows all count.
Rect visiblePart(Rect area, const SceneObject& widget) {
  for (Ref<Mask> mask = widget.findAbove<Mask>(); mask;) {
    const Rect window = mask->object().find<Rectangle>()->worldRect();
    const float left = std::max(area.x, window.x), low = std::max(area.y, window.y);
    // Without the lower bound of 0, an area from 0 to 10 under a window from 20 to 30 would get a
    // width of 10 - 20 = -10.
    area = {left, low, std::max(std::min(area.x + area.width, window.x + window.width) - left, 0.0f),
            std::max(std::min(area.y + area.height, window.y + window.height) - low, 0.0f)};
    // The search goes on from the parent, or it could find the same mask again and never end.
    const Ref<SceneObject> above = mask->object().parent();
    mask = above ? above->findAbove<Mask>() : nullptr;
  }
  return area;
}

// What is drawn on one canvas, from bottom to top.
struct Drawn {
  Ref<Graphic> graphic;
  // Null for a widget that isn't text, which is then compared as one rectangle.
  Ref<Label> label;
  Rect area;           // in pixels
  List<Rect> letters;  // a label's, where they are seen
};

Rect around(const Rect& a, const Rect& b) {
  const float left = std::min(a.x, b.x), low = std::min(a.y, b.y);
  return {left, low, std::max(a.x + a.width, b.x + b.width) - left, std::max(a.y + a.height, b.y + b.height) - low};
}

// Where the letters have ink: without their shadows, and without the margin that each has in its texture.
List<Rect> lettersOf(const Label& label) {
  const Rectangle& place = *label.object().find<Rectangle>();
  const Rect world = place.worldRect();
  // The scale below divides by this width. An empty list makes collect leave the label out.
  if (place.width() <= 0 || world.width <= 0) return {};
  const float scale = world.width / place.width();
  // A copy, so that the shadow and outline can be removed for measuring while the label on screen
  // keeps them.
  TextStyle plain = label;
  plain.shadow = plain.outline = 0;
  List<Rect> found;
  for (const GlyphQuad& quad : layOut(label.text, plain, place.size(), scale).quads) {
    // Converts a margin in texels to pixels. A quad 20 units high that shows 40 texels has 0.5
    // units per texel; at scale 2, a margin of one texel is one pixel.
    const float margin = (quad.field ? glyphFieldReach : 1) * quad.place.height / quad.texels.height * scale;
    const Rect ink = inset({world.x + quad.place.x * scale, world.y + quad.place.y * scale, quad.place.width * scale,
                            quad.place.height * scale},
                           margin);
    // Letters that a mask hides, and quads with nothing left inside their margin, don't count.
    if (const Rect seen = visiblePart(ink, label.object()); seen.width > 0 && seen.height > 0) found.add(seen);
  }
  return found;
}

// Adds a parent before its children and siblings in their order, which is the drawing order that
// the comparisons of earlier and later entries depend on. An inactive object ends its whole
// branch; an invisible graphic leaves out only itself.
void collect(const SceneObject& object, List<Drawn>& drawn) {
  if (!object.isActiveInScene()) return;
  if (const Ref<Graphic> graphic = object.find<Graphic>(); graphic && isVisible(*graphic)) {
    const Ref<Label> label = object.find<Label>();
    Drawn entry{graphic, label, visiblePart(object.find<Rectangle>()->worldRect(), object), {}};
    if (label) entry.letters = lettersOf(*label);
    // The fold starts from the first letter, because an empty rectangle would stretch the result
    // to the origin. From here on, the label's area is the box around its seen letters.
    if (!entry.letters.empty())
      entry.area = std::accumulate(entry.letters.begin(), entry.letters.end(), entry.letters[0], around);
    if (!label || !entry.letters.empty()) drawn.add(entry);
  }
  for (int i = 0; i < object.childCount(); ++i) {
    // A canvas that stands for itself gets its own call from listFaultyLetters; going into it here
    // would compare its widgets twice.
    const Ref<Canvas> canvas = object.child(i)->find<Canvas>();
    if (!canvas || canvas->isPartOfAnother()) collect(*object.child(i), drawn);
  }
}

// The height of the unit vector that points up is the cosine of the tilt, so 0.99 lets about 8
// degrees pass as upright.
bool isTurned(const Drawn& entry) { return entry.graphic->object().up().y < 0.99f; }

// Turned pictures, such as needles and pointing hands, fill little of the rectangle around them.
bool isPlate(const Drawn& entry) {
  const Ref<Image> image = entry.graphic->object().find<Image>();
  return image && image->color.a > 0.8f && !image->hollow && !isTurned(entry);
}

// The map's names and flags slide under the buttons of its page.
bool isOnMap(const Drawn& entry) { return entry.graphic->object().findAbove<PinnedToMap>() != nullptr; }

// The edge of the nearest plate that the letter's middle lies on.
std::string edgeUnder(const Rect& letter, const Label& label) {
  for (const SceneObject* above = label.object().parent().get(); above; above = above->parent().get()) {
    const Ref<Image> plate = above->find<Image>();
    if (!plate || plate->color.a < 0.05f || !isVisible(*plate)) continue;
    const Rect area = above->find<Rectangle>()->worldRect();
    // The border is in the plate's own units: 10 units on a plate 200 units wide that covers 100
    // pixels make 5 pixels. The lower bound of 1 prevents a division by zero.
    const float border = plate->border * area.width / std::max(above->find<Rectangle>()->width(), 1.0f);
    // The first visible picture above ends the search, even if the letter's middle lies outside
    // it.
    if (!holds(area, {letter.x + letter.width / 2, letter.y + letter.height / 2, 0, 0})) return "";
    return holds(inset(area, border), letter) ? "" : "on the edge of " + above->path();
  }
  return "";
}

bool touches(const Drawn& text, const Drawn& later) {
  // The areas enclose the letters, so if they don't overlap, no letter can, and the comparison of
  // pairs is spared.
  if (overlap(text.area, later.area) <= touching) return false;
  const auto isTouchedBy = [&](const Rect& other) {
    return std::ranges::any_of(text.letters, [&](const Rect& letter) { return overlap(letter, other) > touching; });
  };
  return later.label ? std::ranges::any_of(later.letters, isTouchedBy) : isPlate(later) && isTouchedBy(later.area);
}

void listTouchingLetters(const std::string& picture, const Canvas& canvas) {
  List<Drawn> drawn;
  collect(canvas.object(), drawn);
  for (int i = 0; i < drawn.count(); ++i) {
    const Drawn& text = drawn[i];
    // Text that lies wholly under a later plate, as on a page behind a dialog, can't be seen and
    // so has no faults to list.
    if (!text.label || isTurned(text) || std::any_of(drawn.begin() + i + 1, drawn.end(), [&](const Drawn& later) {
          return isPlate(later) && holds(later.area, text.area);
        }))
      continue;
    // Several letters of a label often have the same fault; the set keeps it once. Letters without
    // a fault add an empty string, which is erased before printing.
    std::set<std::string> faults;
    for (const Rect& letter : text.letters) faults.insert(edgeUnder(letter, *text.label));
    // Starts after the text itself: what comes earlier is drawn beneath it, and a pair of labels
    // is compared only once.
    for (int j = i + 1; j < drawn.count(); ++j)
      if (const Drawn& later = drawn[j]; isOnMap(text) == isOnMap(later) && touches(text, later))
        faults.insert(later.label ? "touches \"" + later.label->text + "\" (" + later.label->object().path() + ")"
                                  : "under " + later.graphic->object().path());
    faults.erase("");
    for (const std::string& fault : faults)
      std::cout << picture << ": " << fault << ": " << text.label->object().path() << " \"" << text.label->text
                << "\"\n";
  }
}

// The width of what the text stands on: its nearest picture, or its own place if it has none.
float room(const Label& label) {
  for (const SceneObject* above = label.object().parent().get(); above; above = above->parent().get()) {
    const Ref<Image> image = above->find<Image>();
    // The ratio of scales expresses the picture's width in the label's units: 300 units at scale 1
    // are 600 for a label at scale 0.5.
    if (image && image->color.a > 0.05f)
      return above->find<Rectangle>()->width() * std::abs(above->worldScale().x / label.object().worldScale().x);
  }
  return INFINITY;
}

}  // namespace

void listFaultyLetters(const std::string& picture) {
  layOutNow();
  const auto width = static_cast<float>(screenWidth()), height = static_cast<float>(screenHeight());
  // The diagonal is 165.1 mm. At 2400 by 1080 pixels it has about 2632 pixels, so a pixel measures
  // about 0.063 mm.
  const float millimetresPerPixel = 6.5f * 25.4f / std::hypot(width, height);
  for (const Ref<Label>& label : findAllInScenes<Label>()) {
    if (label->text.empty() || !isVisible(*label)) continue;
    const TextLayout layout = layOut(label->text, *label, label->object().find<Rectangle>()->size(), 0);
    const float high = layout.fontSize * capShare * std::abs(label->object().worldScale().y) * millimetresPerPixel;
    // The tolerance agrees with the rounding in print: 1.495 mm is printed as 150 hundredths and
    // passes.
    if (high < smallest - 0.005f || layout.shortened)
      std::cout << picture << ": " << text(rounded(100 * high)) << " hundredths of a mm"
                << (layout.shortened ? ", shortened" : "") << ": " << label->object().path() << " \"" << label->text
                << "\"\n";
    if (layout.breaksWord)
      std::cout << picture << ": a word is broken: " << label->object().path() << " \"" << label->text << "\"\n";
    const Rectangle& place = *label->object().find<Rectangle>();
    // A label that wraps is limited by its picture alone, others also by their place and 2
    // percent. Text of 110 units in a place of 100 on a picture of 300 is 110 - 102 = 8 too wide.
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
