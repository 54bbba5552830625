#include "missions/cement/CoachController.h"

#include "platform/drawing/Renderer.h"
#include "platform/motion/OverTime.h"

DESCRIPTION(CoachDoorController, Component, sPoint, epoint)
DESCRIPTION(CoachController, Component, greenBag, yellowbag, coachDoorControllers, cementAssets, indication, sPoint,
            ePoint, pos)

namespace {

constexpr float doorSeconds = 1.5f, arrowSeconds = 2, blinkSeconds = 0.5f;
constexpr Color bright{2.2f, 1.9f, 1.2f};

}  // namespace

Sequence CoachDoorController::OpenDoor() {
  if (!isFound_) closed_ = doorObject->localPosition();
  isFound_ = true;
  const Vector3 from = isOpen ? epoint : sPoint, to = isOpen ? sPoint : epoint;
  co_await overTime(doorSeconds, [&](float share) { doorObject->setLocalPosition(closed_ + blend(from, to, share)); });
  isOpen = !isOpen;
}

void CoachController::fit(const Ref<SceneObject>& wagon, bool isPlatformLeft) {
  object().setParent(wagon);
  object().setLocalPosition({});
  object().setAngles({0, isPlatformLeft ? 180.0f : 0.0f, 0});
  const std::string sides[] = {isPlatformLeft ? "left" : "right", isPlatformLeft ? "right" : "left"};
  for (int i = 0; i < coachDoorControllers.count(); ++i)
    coachDoorControllers[i]->doorObject = wagon->child("body/door_" + sides[i]);
  for (const Ref<SceneObject>& hidden : {greenBag, indication}) hidden->setActive(false);
  showSacks(0);
  object().setActive(true);
}

Sequence CoachController::OpenCloseDoor() {
  List<SequenceHandle> moving;
  for (const Ref<CoachDoorController>& door : coachDoorControllers) moving.add(start(door->OpenDoor()));
  for (SequenceHandle& door : moving) co_await door;
}

void CoachController::showSacks(int count) {
  for (int i = 0; i < cementAssets.count(); ++i) cementAssets[i]->setActive(i < count);
}

void CoachController::showLoaded() {
  greenBag->setActive(true);
  yellowbag->setActive(false);
}

// The wagon that is meant ---------------------------------------------------------------------------------------------

List<Ref<Renderer>> CoachController::doorRenderers() const {
  List<Ref<Renderer>> renderers;
  for (const Ref<CoachDoorController>& door : coachDoorControllers)
    renderers.add(door->doorObject->findBelow<Renderer>(Among::all));
  return renderers;
}

void CoachController::ShowIndication() {
  if (indicationMovement_.running()) return;
  indicationMovement_ = start(ShowIndicationMovement());
  for (const Ref<Renderer>& door : doorRenderers()) paint_.add(door->material());
  coachIndication_ = start(CoachIndication());
}

void CoachController::StopIndication() {
  if (!indicationMovement_.running()) return;
  indicationMovement_.stop();
  coachIndication_.stop();
  indication->setActive(false);
  const List<Ref<Renderer>> doors = doorRenderers();
  for (int i = 0; i < doors.count(); ++i) doors[i]->setMaterial(paint_[i]);
  paint_.clear();
}

Sequence CoachController::ShowIndicationMovement() {
  indication->setActive(true);
  for (bool isUp = false;; isUp = !isUp)
    co_await overTime(arrowSeconds, [&](float share) {
      indication->setLocalPosition(blend(isUp ? ePoint : sPoint, isUp ? sPoint : ePoint, share));
    });
}

Sequence CoachController::CoachIndication() {
  for (bool isBright = true;; isBright = !isBright) {
    for (const Ref<Renderer>& door : doorRenderers()) door->ownMaterial()->setColor(isBright ? bright : Color());
    co_await seconds(blinkSeconds);
  }
}
