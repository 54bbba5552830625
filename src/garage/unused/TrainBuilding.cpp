/*
 * Opens and closes the building screen and handles the dragging of parts on it. A press lifts a
 * part out of its parent onto the canvas, the drag moves it, and the release reaches the drop
 * target as well as the part's own onDragEnd. Targets move a part through snapTo, except for
 * SnapWhenWrong, which only sets its position. They share the part's `rect`, the way back to its
 * container, which is unset until the first press.
 */
#include "garage/unused/TrainBuilding.h"

#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "garage/GarageTools.h"
#include "platform/motion/Tween.h"

DESCRIPTION(TrainBuilding, ScreenType, canvas, sameObj)
DESCRIPTION(DragAndMove, Component, canvas)
DESCRIPTION(ContainerSnap, Component, children)
DESCRIPTION(OnDragAndSnap, Component)
DESCRIPTION(SnapWhenWrong, Component, gb)
DESCRIPTION(ForceBuildingOrder, Component, thisObj, okBtn, unitImg, unitName, Open, Close)

namespace {

constexpr float draggedAlpha = 0.6f;

// Null when nothing is dragged or the dragged object isn't a part, so every drop handler checks
// the result first.
Ref<DragAndMove> partOf(const Press& press) { return press.dragged ? press.dragged->find<DragAndMove>() : nullptr; }

}  // namespace

void TrainBuilding::onOpen() {
  garage::showMenuBackground(false);
  canvas->setEnabled(true);
  scaleTo(sameObj, 1, 0.01f);
  MainController::builderData->SetBuilderData(garage::selectedTrain());
}

void TrainBuilding::onClose() {
  scaleTo(sameObj, 0, 0.01f);
  canvas->setEnabled(false);
}

// A part --------------------------------------------------------------------------------------------------------------

void DragAndMove::onStart() {
  rectTransform = object().find<Rectangle>();
  canvasGroup = object().find<CanvasGroup>();
  // Remembered once, at the start. A part that is later taken out of a slot therefore still
  // returns to its first container, not to that slot.
  parentObj = object().parent();
}

void DragAndMove::onPress(const Press&) {
  rect = parentObj->find<Rectangle>();
  object().setParent(canvas->object());
  logNote(object().name() + "Game Object Click in Progress");
}

void DragAndMove::onDragBegin(const Press&) {
  logNote("OnBeginDrag");
  canvasGroup->alpha = draggedAlpha;
  // Lets the touch pass through the part, so that what lies beneath it is found as the drop
  // target. onDragEnd switches this back, or the part could not be picked up again.
  canvasGroup->blocksTouches = false;
}

void DragAndMove::onDrag(const Press& press) {
  logNote("OnDrag");
  // The movement is in screen units and the position in canvas units. At a scale factor of 2, a
  // movement of 10 shifts the part by 5, which keeps it under the finger.
  rectTransform->setAnchoredPosition(rectTransform->anchoredPosition() + press.movement / canvas->scaleFactor());
  if (press.under && press.under->childCount() == 0) logNote("Cant place");
}

void DragAndMove::onDragEnd(const Press& press) {
  logNote("OnEndDrag");
  canvasGroup->alpha = 1;
  canvasGroup->blocksTouches = true;
  // The object's name decides here, so renaming an "Image" in the layout changes where parts
  // return. Over anything else the part stays where the drop handler put it.
  if (!press.under || press.under->name() != "Image") return;
  snapTo(rect);
  recountContainer();
}

// Both the position and the new parent come from the holder, so pass the rectangle of the very
// object that is to own the part.
void DragAndMove::snapTo(Ref<Rectangle> holder) {
  rectTransform->setAnchoredPosition(holder->anchoredPosition());
  object().setParent(holder->object());
}

// Needs an earlier press, which sets `rect`. A holder without a ContainerSnap is passed over.
void DragAndMove::recountContainer() const {
  if (const Ref<ContainerSnap> container = rect->object().find<ContainerSnap>()) container->showCount();
}

// Where it is dropped -------------------------------------------------------------------------------------------------

void ContainerSnap::onStart() {
  // Must be taken before the first showCount, which prints it as the total. With five children the
  // label begins at "5 / 5", and shows "4 / 5" once a part has gone to a slot.
  initChildCount = object().childCount();
  showCount();
}

void ContainerSnap::showCount() { children->text = text(object().childCount()) + " / " + text(initChildCount); }

void ContainerSnap::onDrop(const Press& press) {
  if (const Ref<DragAndMove> part = partOf(press)) part->snapTo(object().find<Rectangle>());
  // Counts after the snap, so that the part just received is included.
  showCount();
}

void OnDragAndSnap::onDrop(const Press& press) {
  logNote("OnDrop");
  const Ref<DragAndMove> part = partOf(press);
  if (!part) return;
  // The press has already moved the part to the canvas, so a part dropped back on its own slot
  // finds 0 children and is accepted. With 1 child the slot is taken, and the part goes back to
  // its container.
  part->snapTo(object().childCount() > 0 ? part->rect : object().find<Rectangle>());
  part->recountContainer();
}

void SnapWhenWrong::onDrop(const Press& press) {
  logNote("OnDrop   SnapWhenWrong");
  // Changes only the position; the part keeps the canvas as its parent, which the press gave it.
  if (const Ref<DragAndMove> part = partOf(press)) part->rectTransform->setAnchoredPosition(gb->anchoredPosition());
}

void ForceBuildingOrder::Open() {
  // isOpen starts as true, so Open does nothing until Close has run once. The check also keeps
  // repeated calls from restarting the scaling.
  if (!isOpen) {
    isOpen = true;
    scaleTo(thisObj, 1, 0.1f);
  }
}

void ForceBuildingOrder::Close() {
  if (isOpen) {
    isOpen = false;
    scaleTo(thisObj, 0, 0.01f);
  }
}
