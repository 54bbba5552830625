// Each canvas's widgets as a flat list in drawing order, for drawing and hit testing. Internal to this folder.
#pragma once

#include "platform/interface/Effects.h"
#include "platform/interface/Painting.h"

namespace platform {

class Control;

// Invalidates the lists. Call when a canvas, group, mask, widget or effect is enabled or disabled.
void canvasesChanged();

class CanvasContent {
 public:
  explicit CanvasContent(Canvas& canvas) : canvas(canvas) {}

  Canvas& canvas;
  // Rebuilds the lists.
  void gather();
  // The canvas's geometry; `version` is incremented whenever it changes.
  Triangles triangles;
  int version = 0;

  // The topmost touchable widget on the ray, and its distance. `graphic` is null on a miss.
  struct Hit {
    Graphic* graphic = nullptr;
    float distance = INFINITY;
  };
  Hit hit(const Ray& ray);
  // Brings the triangles up to date. Unless the picture must be complete, a texture may be missing for some frames while
  // its widget is tiny.
  void paint(bool complete = true);

 private:
  struct Group {
    const CanvasGroup* group;  // null if the entry stands for `canvas`
    const Canvas* canvas;
    int outer;    // index of the enclosing group, or -1
    int end = 0;  // index one past its last widget
    Fraction alpha = 1;
    bool interactable = true, blocksTouches = true;
    bool wasVisible = true;
  };
  struct Masked {
    const Rectangle* rectangle;
    int outer;
    std::vector<ClipPlane> planes;  // including those of enclosing masks
    int version = 0;
  };
  // What an object inherits from those above it.
  struct Above {
    int group = -1, mask = -1;
    const Control* control = nullptr;
  };
  struct Widget {
    Graphic* graphic;
    const Rectangle* rectangle;
    Above above;
    std::vector<const GraphicEffect*> effects;
  };
  struct StateShown {
    Control* control;
    int group;
  };

  void gatherAbove(const SceneObject& object, Above& above);
  void gather(SceneObject& object, Above above);
  void gatherOwn(const SceneObject& object, Above& above);
  template <class Visitor>
  void visitVisible(Visitor visitor);
  // To the space of the triangles: screen pixels, or the outermost canvas's own space if that is in the world.
  Matrix transformOf(const SceneObject& object) const;
  void refreshGroups();
  void refreshMasks();
  bool refresh(Widget& widget, bool complete);
  void join();

  std::vector<Group> groups_;
  std::vector<Masked> masks_;
  std::vector<Widget> widgets_;
  std::vector<StateShown> controls_;
  bool gathered_ = false;  // rebuilt since the last paint()
};

// A widget's cached triangles, and the state that they were built from.
struct DrawnGraphic {
  struct Look {
    std::uint32_t place = 0, glyphPages = 0, atlasPages = 0;
    Rect area;
    Color color, tint;
    float sunk = 0;
    int mask = 0;
    EffectParameters effects;
    friend bool operator==(const Look&, const Look&) = default;
  } look;
  Triangles triangles;
};

// Bottom to top. Valid until a canvas or widget is added, removed or reparented.
std::vector<std::unique_ptr<CanvasContent>>& canvasContents();

}  // namespace platform
