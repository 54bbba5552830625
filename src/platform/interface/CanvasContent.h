// All canvases with what they hold in drawing order: for drawing, and to find what a touch hits. Only for this folder.
#pragma once

#include "platform/interface/Effects.h"
#include "platform/interface/Painting.h"

namespace platform {

class Control;

// A canvas, a group, a mask, a widget or an effect came or went: the lists have to be made anew.
void canvasesChanged();

class CanvasContent {
 public:
  explicit CanvasContent(Canvas& canvas) : canvas(canvas) {}

  Canvas& canvas;
  // Makes the lists anew.
  void gather();
  // What it shows. Rises with every change.
  Triangles triangles;
  int version = 0;

  // The topmost widget that takes a touch here, and how far it is from where the ray begins; none when there is none.
  struct Hit {
    Graphic* graphic = nullptr;
    float distance = INFINITY;
  };
  Hit hit(const Ray& ray);
  // Brings the triangles up to date.
  void paint();

 private:
  struct Group {
    const CanvasGroup* group;  // or else the canvas that it stands for
    const Canvas* canvas;
    int outer;    // -1: none
    int end = 0;  // the first widget behind those that it holds
    Share alpha = 1;
    bool interactable = true, blocksTouches = true;
    bool wasVisible = true;
  };
  struct Masked {
    const Rectangle* rectangle;
    int outer;
    std::vector<ClipPlane> planes;  // those of the masks above, too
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
  void refreshGroups();
  void refreshMasks();
  bool refresh(Widget& widget);
  void join();

  std::vector<Group> groups_;
  std::vector<Masked> masks_;
  std::vector<Widget> widgets_;
  std::vector<StateShown> controls_;
  bool gathered_ = false;  // since it was painted
};

// What a widget looked like when it was last drawn, and its triangles.
struct DrawnGraphic {
  struct Look {
    std::uint32_t place = 0, glyphPages = 0, pictureSheets = 0;
    Rect area;
    Color color, tint;
    float sunk = 0;
    int mask = 0;
    PictureEffects effects;
    friend bool operator==(const Look&, const Look&) = default;
  } look;
  Triangles triangles;
};

// From the lowest to the topmost. Valid until a canvas or a widget comes, goes or moves in its tree.
std::vector<std::unique_ptr<CanvasContent>>& canvasContents();

}  // namespace platform
