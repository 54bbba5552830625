// Whether thumbs and eyes can use what is on the screen, on phones of 6.5 inches: a thumb needs 8 mm, and a capital
// letter is at least 1.5 mm high.
#pragma once

#include <gtest/gtest.h>

#include <set>

#include "platform/drawing/Display.h"
#include "platform/interface/Control.h"
#include "platform/interface/Layout.h"
#include "platform/interface/ScrollView.h"
#include "platform/text/Text.h"

namespace legible {

inline constexpr float thumb = 8, capital = 1.5f;                   // mm
// The diagonal comes to 165.1 mm. The share is the height of a capital letter relative to the font
// size.
inline constexpr float diagonal = 6.5f * 25.4f, capShare = 0.714f;  // mm; of the font's size

// At 1920 x 1080 the diagonal is 2203 pixels, so a pixel is 0.075 mm: a thumb needs 107 pixels and
// a capital 20, which is a font size of 28. At 2400 x 1080 a pixel is 0.063 mm, and the same needs
// take 128 pixels and a font size of 33.5.
inline float millimetresPerPixel() { return diagonal / std::hypot(float(screenWidth()), float(screenHeight())); }

template <class T>
bool isAbove(const SceneObject* object, const T& wanted) {
  // The object itself is asked first, then its parents up to the root. Null gives false.
  for (; object; object = object->parent().get())
    if (wanted(*object)) return true;
  return false;
}

inline bool isVisible(const SceneObject& object) {
  if (!object.isActiveInScene()) return false;
  const Vector3 scale = object.worldScale();
  // Something scaled to almost nothing counts as hidden, and so does whatever lies under a faded
  // group or a disabled canvas, however far above.
  return std::min(std::abs(scale.x), std::abs(scale.y)) > 0.01f && !isAbove(&object, [](const SceneObject& above) {
           const Ref<CanvasGroup> group = above.find<CanvasGroup>();
           const Ref<Canvas> canvas = above.find<Canvas>();
           return (group && group->alpha < 0.05f) || (canvas && !canvas->enabled());
         });
}

// Scrolled out of its list, in part or whole.
inline bool isCut(const Rect& place, const SceneObject& object) {
  // Each mask on the way up is compared, since lists can be nested. One pixel of overhang is
  // forgiven on each side.
  return isAbove(&object, [&](const SceneObject& above) {
    if (!above.find<Mask>()) return false;
    const Rect frame = above.find<Rectangle>()->worldRect();
    return place.x < frame.x - 1 || place.y < frame.y - 1 || place.x + place.width > frame.x + frame.width + 1 ||
           place.y + place.height > frame.y + frame.height + 1;
  });
}

// A thumb on its centre touches nothing else.
inline void checkThumb(const Control& control, const std::string& where) {
  const Ref<Rectangle> rectangle = control.object().find<Rectangle>();
  // Controls that nobody can press now are passed over and do not fail.
  if (!rectangle || !isVisible(control.object()) || !control.isUsable() ||
      isCut(rectangle->worldRect(), control.object()))
    return;
  const Vector3 centre = rectangle->centre();
  auto touches = [&](float x, float y) {
    const Ref<SceneObject> touched = widgetAt({centre.x + x, centre.y + y});
    // The touch may land on a part of the control, such as its label, so a widget below the
    // control counts as the control.
    return touched && isAbove(touched.get(), [&](const SceneObject& above) { return &above == &control.object(); });
  };
  if (!touches(0, 0)) return;  // something lies over it
  // Half a thumb from the centre, about 53 pixels at 1920 x 1080. The 0.02 mm taken off lets a
  // control of exactly 8 mm pass, as its very edge need not respond.
  const float reach = (thumb / 2 - 0.02f) / millimetresPerPixel();
  EXPECT_TRUE(touches(-reach, 0) && touches(reach, 0)) << where << control.object().path() << " is too narrow";
  EXPECT_TRUE(touches(0, -reach) && touches(0, reach)) << where << control.object().path() << " is too low";
}

inline void checkLetters(const Label& label, const std::string& where) {
  if (label.text.empty() || label.color.a < 0.05f || !isVisible(label.object())) return;
  const Rectangle& rectangle = *label.object().find<Rectangle>();
  const TextLayout layout = layOut(label.text, label, rectangle.size(), 0);
  // Layout sizes are in the label's own units; its world scale turns them into pixels and then
  // into millimetres.
  const float unit = std::abs(label.object().worldScale().y) * millimetresPerPixel();
  // Uses the size that the layout arrived at, not the one the label asks for.
  const float height = layout.fontSize * capShare * unit;
  const std::string what = where + label.object().path() + " \"" + label.text + "\"";
  EXPECT_GE(height, capital) << what;
  EXPECT_FALSE(layout.shortened || layout.breaksWord) << what;
  EXPECT_EQ(label.text.find("<sub>"), std::string::npos) << what;
  // Two parts in a hundred are allowed for rounding, and six units more in height: a label 50 high
  // may hold text 57 high.
  constexpr float margin = 1.02f;
  EXPECT_LE(layout.size.x, rectangle.width() * margin) << what << " is too wide";
  EXPECT_LE(layout.size.y, rectangle.height() * margin + 6) << what << " is too high";
}

// Runs a check for each canvas on the screen, at 16:9 and 20:9. `where` names the state in messages.
template <class Check>
void onBothShapes(const std::string& where, const Check& check) {
  const int width = screenWidth(), height = screenHeight();
  for (const auto& [w, h] : {std::pair{1920, 1080}, {2400, 1080}}) {
    Display::resize(w, h);
    // Canvases are fitted and laid out by hand, because the checks read world positions and no
    // frame runs between the two shapes.
    for (Canvas* canvas : Canvas::shown()) canvas->fitScreen();
    layOutNow();
    // Only outermost canvases are handed over. The checks search everything below them, so a
    // nested canvas would otherwise be judged twice.
    for (const Canvas* canvas : Canvas::shown())
      if (canvas->outermost().place == CanvasPlace::screen && &canvas->outermost() == canvas)
        check(canvas->object(), where + ", " + text(w) + " x " + text(h) + ": ");
  }
  // The former size comes back, and a frame lets the interface settle into it before the test goes
  // on.
  Display::resize(width, height);
  runFrame();
}

}  // namespace legible

inline void expectReadable(const std::string& where) {
  legible::onBothShapes(where, [](const SceneObject& canvas, const std::string& state) {
    for (const Ref<Label>& label : canvas.findAllBelow<Label>()) legible::checkLetters(*label, state);
  });
}

// For thumbs too.
inline void expectLegible(const std::string& where) {
  legible::onBothShapes(where, [](const SceneObject& canvas, const std::string& state) {
    for (const Ref<Control>& control : canvas.findAllBelow<Control>()) legible::checkThumb(*control, state);
  });
  // Goes through both shapes a second time, now for the letters.
  expectReadable(where);
}
