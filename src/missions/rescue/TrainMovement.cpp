/*
 * Moves one unit of a story's train along its spline and keeps its entry on the network in step.
 * AssignSpline comes first, since it sets the track, the resting place and the network entry that
 * the rest uses. After that, coroutines change the follower's speed or position, and onFrame turns
 * the resulting movement into wheel rotation.
 */
#include "missions/rescue/TrainMovement.h"

#include "network/followers/CompartmentController.h"
#include "network/routing/StrandedTrain.h"
#include "platform/motion/Follower.h"
#include "platform/motion/OverTime.h"
#include "trains/parts/WiperAnim.h"

DESCRIPTION(TrainMovement, Component, position, splineController, unit)

using namespace stage;

namespace {

void collectWheels(const Ref<SceneObject>& part, List<Ref<SceneObject>>& wheels) {
  if (part->name().starts_with("wheels_")) wheels.add(part);
  for (const Ref<SceneObject>& child : part->children()) collectWheels(child, wheels);
}

}  // namespace

// Meant to be called once per unit, as components and wheels are added, not replaced. With the
// place at 800, way 1, an offset of 10 and 200 short, the unit rests at 810 and starts at 1010,
// running backwards along the spline towards the player.
void TrainMovement::AssignSpline(const RailPoint& place, float shortOfPlace, const Ref<TrainMovement>& ahead) {
  Follower& follower = *splineController;
  follower.spline = place.track;
  place_ = place.position + place.way * position;
  follower.position = place_ + place.way * shortOfPlace;
  follower.forward = place.way < 0;
  enterNetwork(ahead);
  unit->setAngles({0, place.way > 0 ? 180.0f : 0, 0});
  collectWheels(unit, wheel);
}

void TrainMovement::enterNetwork(const Ref<TrainMovement>& ahead) {
  if (ahead) {
    onNetwork_ = object().add<CompartmentController>();
  } else {
    onNetwork_ = object().add<TrainController>();
    object().add<StrandedTrain>()->rescuer = &stage::follower();
  }
  onNetwork_->SetDirection(splineController->forward ? Direction::forward : Direction::backward, false);
  const Ref<TrackItem> marker = object().add<TrackItem>();
  marker->trackItemType = ahead ? TrackItemType::Compartment : TrackItemType::Train;
  // Needs the network entry of the unit ahead, so units must be assigned from front to rear.
  if (ahead) ahead->onNetwork_->connected_items[1] = marker;
}

void TrainMovement::arrive() {
  // The running speed change goes first, or it would overwrite the zero in the next frame.
  splineSpeedCoroutine.stop();
  splineController->speed = 0;
  splineController->position = place_;
}

void TrainMovement::WiperAnimation() {
  for (const Ref<WiperAnim>& wiper : unit->findAllBelow<WiperAnim>()) wiper->WiperMovement();
}

void TrainMovement::AvalancheTrainMovement(float achieveSpeed, float totalTimer) {
  // Only one change may write the speed at a time; the new one starts from whatever speed was
  // reached.
  splineSpeedCoroutine.stop();
  splineSpeedCoroutine = start(changeSpeed(splineController->speed, achieveSpeed, totalTimer));
}

Sequence TrainMovement::changeSpeed(float from, float to, float seconds) {
  co_await overTime(seconds, [&](float share) { splineController->speed = blend(from, to, share); });
}

void TrainMovement::CoachShake(float overlap) { start(shake(0.03f + overlap)); }

Sequence TrainMovement::shake(float way) {
  constexpr float time = 0.15f;  // seconds
  Follower& follower = *splineController;
  // The push goes against the unit's own direction of travel, away from the player's train.
  const float from = follower.position, push = follower.forward ? -way : way;
  co_await overTime(time, [&](float share) { follower.position = from + push * share; });
}

void TrainMovement::couple() { start(follow()); }

Sequence TrainMovement::follow() {
  const Follower& engine = *stage::follower().mysplinewalkerdistance;
  // Signed, so the unit stays on its side of the engine. While the two are on different splines
  // their positions cannot be compared, and the unit waits.
  const float gap = splineController->position - engine.position;
  for (;; co_await nextFrame)
    if (engine.spline == splineController->spline) splineController->position = engine.position + gap;
}

void TrainMovement::onFrame() {
  constexpr float radius = 0.23f;
  // before_ is NaN in the first frame, which must count as no movement rather than spoil the wheel
  // rotation.
  const float now = splineController->position, moved = std::isnan(before_) ? 0 : now - before_;
  before_ = now;
  if (moved == 0) return;
  if (onNetwork_->marker() && onNetwork_->marker()->isInitialized)
    onNetwork_->reseat(splineController->spline, now, onNetwork_->direction);
  // Moving by one radius, 0.23 m, turns a wheel by one radian, about 57.3 degrees. The sign flips
  // for a model that AssignSpline turned round.
  const float turn = moved / radius * toDegrees * (unit->angles().y > 90 ? -1 : 1);
  for (const Ref<SceneObject>& axle : wheel) axle->setLocalRotation(axle->localRotation() * rotationOf({turn, 0, 0}));
}
