#include "minigames/shunting/units/RailYardEngine.h"

namespace shunting {

DESCRIPTION(RailYardEngine, RailYardUnit)

void RailYardEngine::onEnabled() {
  CoupleCollider::OnCoupled.add(this, &RailYardEngine::OnCoupled);
  RailYardShuntingCompartment::OnCoupledCompartment.add(this, &RailYardEngine::OnCoupledCompartment);
}

void RailYardEngine::onDisabled() {
  CoupleCollider::OnCoupled.remove(this, &RailYardEngine::OnCoupled);
  RailYardShuntingCompartment::OnCoupledCompartment.remove(this, &RailYardEngine::OnCoupledCompartment);
}

void RailYardEngine::SetSplineSpeed() {
  const DirectionEnum stop = springBack();
  setOwnBlockedDirection(stop != DirectionEnum::None ? stop : blockedDirectionAfterTurning());
  setSpeed(stop != DirectionEnum::None || isBlocked() ? 0 : _speed);
}

void RailYardEngine::OnCompartmentStopped(Coach coach) {
  if (stoppedDirection == DirectionEnum::None) stoppedDirection = coach->stoppedDirection;
}

void RailYardEngine::OnCoupled(Ref<CoupleCollider> coupleCollider) {
  if (ContainsCoupleCollider(coupleCollider))
    connectionAt(coupleCollider) = coupleCollider->coupledWith->parentRailYardMinigameID;
}

void RailYardEngine::pickUp(Coach coach) {
  for (const Coach& link : GetChainOfConnectedCompartments(coach)) {
    if (_compartments.contains(link)) continue;
    _compartments.add(link);
    link->OnCompartmentStopped.add(this, &RailYardEngine::OnCompartmentStopped);
  }
}

void RailYardEngine::drop(Coach coach) {
  if (!_compartments.remove(coach)) return logWarning("Compartment is not present the list already to be removed!");
  coach->OnCompartmentStopped.remove(this, &RailYardEngine::OnCompartmentStopped);
}

// The target, the coaches ahead of it, then those behind it.
List<RailYardEngine::Coach> RailYardEngine::GetChainOfConnectedCompartments(Coach target) {
  List<Coach> chain{target};
  for (const auto connection : {&IRailYardShuntingID::ForwardConnection, &IRailYardShuntingID::BackwardConnection}) {
    const auto next = [&](const Coach& coach) { return ((*coach).*connection).as<RailYardShuntingCompartment>(); };
    for (Coach coach = next(target); coach && !chain.contains(coach); coach = next(coach)) chain.add(coach);
  }
  return chain;
}

void RailYardEngine::UpdateStudentCoupleCollidersOfConnectedCompartments() {
  for (const Ref<CoupleCollider>& end : {ForwardCollider(), BackwardCollider()})
    if (const Ref<IRailYardShuntingID> unit = connectionAt(end))
      unit->UpdateStudentCoupleCollider(end, end->coupledWith);
}

// The consist stays as it is; its coaches stand because nothing leads them.
void RailYardEngine::DecoupleAllConnections() {
  setSpeed(_speed = 0);
  ForwardConnection = BackwardConnection = nullptr;
  ForwardCollider()->breakCoupling();
  BackwardCollider()->breakCoupling();
}

}  // namespace shunting
