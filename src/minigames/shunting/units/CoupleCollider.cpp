#include "minigames/shunting/units/CoupleCollider.h"

#include "minigames/shunting/units/RailYardUnit.h"
#include "platform/motion/Follower.h"

namespace shunting {

DESCRIPTION(CoupleCollider, Component)
DESCRIPTION(RailYardCompartmentBodyCollider, Component)

namespace {

// Less than the lever's slowest setting, and more than an engine has left a second after the lever was let go.
constexpr float couplingSpeed = 0.35f;

}  // namespace

void CoupleCollider::onEnabled() {
  _splineController = object().find<Follower>();
  parentRailYardMinigameID = object().findAbove<IRailYardShuntingID>();
  if (!parentRailYardMinigameID) logError(object().path() + ": an engine or a coach must be its parent");
}

void CoupleCollider::onDisabled() {
  _splineController = nullptr;
  parentRailYardMinigameID = nullptr;
}

bool CoupleCollider::IsActive() const { return object().find<Collider>()->enabled(); }
void CoupleCollider::SetIsActive(bool active) { object().find<Collider>()->setEnabled(active); }

Ref<Spline> CoupleCollider::Spline() const { return _splineController->spline; }
float CoupleCollider::AbsolutePosition() const { return _splineController->position; }

void CoupleCollider::placeAt(Ref<platform::Spline> spline, float absolutePosition) {
  _splineController->spline = spline;
  _splineController->position = absolutePosition;
  _splineController->refresh();
}

float CoupleCollider::Speed() const { return _splineController->speed; }
void CoupleCollider::SetSpeed(float speed) { _splineController->speed = speed; }

DirectionEnum CoupleCollider::MovementDirection() const {
  return _splineController->forward ? DirectionEnum::Forward : DirectionEnum::Backward;
}

void CoupleCollider::SetMovementDirection(DirectionEnum direction) {
  _splineController->forward = direction == DirectionEnum::Forward;
}

void CoupleCollider::Couple(Ref<CoupleCollider> coupleCollider) {
  coupledWith = coupleCollider;
  OnCoupled.raise(this);
}

void CoupleCollider::breakCoupling() {
  if (coupledWith) coupledWith->Decouple();
  Decouple();
}

void CoupleCollider::onEnter(Ref<Collider> other) {
  if (Ref<BranchChooser> trackSwitch = other->object().find<BranchChooser>()) _splineController->chooser = trackSwitch;
  meet(other);
}

// Ends that have just been uncoupled still touch. They couple again if one is pushed against the other.
void CoupleCollider::onInside(Ref<Collider> other) { meet(other); }

// The moving end registers both sides, its own first: an engine can only lead a coach through a connection that it
// already knows.
void CoupleCollider::meet(Ref<Collider> other) {
  if (coupledWith) return;
  const Ref<CoupleCollider> end = other->object().find<CoupleCollider>();
  if (!end || end->coupledWith || !runsInto(*end)) return;
  Couple(end);
  end->Couple(this);
}

bool CoupleCollider::runsInto(const CoupleCollider& other) const {
  const Ref<RailYardUnit> unit = parentRailYardMinigameID.as<RailYardUnit>();
  return unit && other.parentRailYardMinigameID != parentRailYardMinigameID && Speed() > couplingSpeed &&
         unit->endTowards(MovementDirection()) == this;
}

void RailYardCompartmentBodyCollider::onStart() {
  _unit = object().findAbove<IRailYardShuntingID>();
  if (!_unit) logError(object().path() + ": parent rail yard game id missing here");
}

void RailYardCompartmentBodyCollider::onInside(Ref<Collider> other) {
  const Ref<CoupleCollider> end = other->object().find<CoupleCollider>();
  if (!_unit || !end || !end->parentRailYardMinigameID || end->parentRailYardMinigameID == _unit) return;
  end->parentRailYardMinigameID->AdjustFromCoupleCollider(_unit->GetNearestCoupleCollider(end));
}

}  // namespace shunting
