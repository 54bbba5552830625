/*
 * Places the model each late frame midway between its two track points, facing from the first to
 * the second, and then steers the bogies. A model of an AI train whose sound is inactive is moved
 * away and hidden instead. Its driver is looked up once, a few frames after the start, so until
 * then it is placed like any other.
 */
#include "trains/parts/PhysicalPosition.h"

#include "network/followers/CompartmentController.h"
#include "trains/ai/AITrainManager.h"
#include "trains/parts/UnitRig.h"

DESCRIPTION(PhysicalPosition, Component, reference, isAI)

namespace {
constexpr Vector3 parkingPlace{1000, 1000, 1000};
}

void PhysicalPosition::onStart() {
  rig_ = object().find<UnitRig>();
  start(findDriver());
}

Ref<TrainController> PhysicalPosition::train() const {
  Ref<TrackItem> item = reference[0] ? reference[0]->find<TrackItem>() : nullptr;
  return item ? item->getTrainController() : nullptr;
}

// Turned means that the second point is not the unit behind the first, as when the first is the
// last of the train. Both points must be set.
bool PhysicalPosition::isTurned() const {
  const Ref<CompartmentController> next = reference[0]->find<TrainUnit>()->behind();
  return !next || next != reference[1]->find<CompartmentController>();
}

Sequence PhysicalPosition::findDriver() {
  for (int frame = 0; frame < 3; ++frame) co_await nextFrame;
  Ref<TrainController> owner = train();
  if (!owner || owner->isPlayer || !reference[1] || !reference[1]->find<CompartmentController>()) co_return;
  isAI = true;
  aitrainmanager = owner->object().find<AITrainManager>();
}

void PhysicalPosition::onLateFrame() {
  if (isAI && aitrainmanager && !aitrainmanager->soundActive) {
    // The move is made once; later frames leave a parked model alone.
    if (isParked) return;
    isParked = true;
    object().setPosition(parkingPlace);
    if (rig_) rig_->model->setActive(false);  // or it would be drawn in the sky
    return;
  }
  if (isParked && rig_) rig_->model->setActive(true);
  isParked = false;
  if (!reference[0] || !reference[1]) return;
  Vector3 from = reference[0]->position(), chord = reference[1]->position() - from;
  // Points closer than 0.00001 units give no usable direction, so the last pose stays.
  if (squaredLength(chord) < 1e-10f) return;
  object().setRotation(lookRotation(normalized(chord)));
  // Points at 0 and 20 along the track put the model at 10.
  object().setPosition(from + chord / 2);
  if (rig_) rig_->steerBogies(reference[0]->forward(), reference[1]->forward(), length(chord));
}
