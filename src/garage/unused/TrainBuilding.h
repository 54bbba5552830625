// An earlier garage's building screen, on which parts are dragged from containers into slots. The game does not use it.
#pragma once

#include "ui/ScreenType.h"

class TrainBuilding : public ScreenType {
 public:
  Ref<Canvas> canvas;
  Ref<SceneObject> sameObj;

  void onOpen() override;  // also saves the selected train's parts and skins
  void onClose() override;
  static bool isavailable(int /*part*/) { return false; }

  DESCRIBED(TrainBuilding)
};

// A part. Released over an object named "Image", it returns to its container.
class DragAndMove : public Component, public PressHandler, public DragHandler {
 public:
  Ref<Canvas> canvas;  // holds it while it is dragged
  Ref<Rectangle> rectTransform;
  Ref<CanvasGroup> canvasGroup;
  Ref<SceneObject> parentObj;  // its container
  Ref<Rectangle> rect;         // the container's, from the first press on

  void snapTo(Ref<Rectangle> holder);
  void recountContainer() const;

  void onPress(const Press& press) override;
  void onDragBegin(const Press& press) override;
  void onDrag(const Press& press) override;
  void onDragEnd(const Press& press) override;

  DESCRIBED(DragAndMove)

 protected:
  void onStart() override;
};

// Takes any number of parts, and counts them against those that it began with.
class ContainerSnap : public Component, public DropHandler {
 public:
  Ref<Label> children;
  int initChildCount = 0;

  void showCount();
  void onDrop(const Press& press) override;

  DESCRIBED(ContainerSnap)

 protected:
  void onStart() override;
};

// Takes one part, and sends any further one back.
class OnDragAndSnap : public Component, public DropHandler {
 public:
  void onDrop(const Press& press) override;

  DESCRIBED(OnDragAndSnap)
};

// Sends every part to `gb`.
class SnapWhenWrong : public Component, public DropHandler {
 public:
  Ref<Rectangle> gb;

  void onDrop(const Press& press) override;

  DESCRIBED(SnapWhenWrong)
};

// The pop-up that names the unit to be built first.
class ForceBuildingOrder : public Component {
 public:
  Ref<SceneObject> thisObj;
  Ref<Button> okBtn;
  Ref<Image> unitImg;
  Ref<Label> unitName;
  bool isOpen = true;

  void Open();
  void Close();

  DESCRIBED(ForceBuildingOrder)

 protected:
  void onStart() override { isOpen = true; }
};
