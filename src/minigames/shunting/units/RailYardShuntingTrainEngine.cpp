#include "minigames/shunting/units/RailYardShuntingTrainEngine.h"

#include "minigames/shunting/RailYardShuntingManager.h"
#include "minigames/shunting/hud/RailYardShuntingUI.h"
#include "minigames/shunting/units/RailYardShuntingCouplingManager.h"

namespace shunting {

DESCRIPTION(RailYardShuntingTrainEngine, RailYardEngine, _engineLength, _maxForwardSpeed, _maxReverseSpeed)

namespace {

constexpr float deadZoneFrom = 0.48f, deadZoneTo = 0.52f;
constexpr float coasting = 0.9f;  // the share of its speed that it keeps from one physics step to the next
constexpr float moveAwayTime = 1;

}  // namespace

void RailYardShuntingTrainEngine::onEnabled() {
  RailYardEngine::onEnabled();
  RailYardShuntingUI::OnLeverMoved.add(this, &RailYardShuntingTrainEngine::UpdateSpeed);
  RailYardShuntingCouplingManager::OnDecouple.add(this, &RailYardShuntingTrainEngine::OnDecouple);
  RailYardShuntingManager::OnCompartmentsAssembled.add(this, &RailYardShuntingTrainEngine::OnCompartmentsAssembled);
}

void RailYardShuntingTrainEngine::onDisabled() {
  RailYardEngine::onDisabled();
  RailYardShuntingUI::OnLeverMoved.remove(this, &RailYardShuntingTrainEngine::UpdateSpeed);
  RailYardShuntingCouplingManager::OnDecouple.remove(this, &RailYardShuntingTrainEngine::OnDecouple);
  RailYardShuntingManager::OnCompartmentsAssembled.remove(this, &RailYardShuntingTrainEngine::OnCompartmentsAssembled);
}

void RailYardShuntingTrainEngine::SetTrainStartPosition(Ref<Spline> spline, float absolutePosition) {
  place(spline, absolutePosition, "Shunting Engine");
  _isPlaced = _isRespondingToUserInput = true;
}

// Driving -------------------------------------------------------------------------------------------------------------

void RailYardShuntingTrainEngine::UpdateSpeed(float value) {
  SetSplineDirection(value);
  _inputValue = value;
}

// At neutral it coasts on in the direction that it had.
void RailYardShuntingTrainEngine::SetSplineDirection(float value) {
  if (value != neutral) setDirection(value > neutral ? DirectionEnum::Forward : DirectionEnum::Backward);
}

void RailYardShuntingTrainEngine::onPhysicsStep() {
  if (!_isPlaced) return;
  SetSplineSpeed();
  UpdateTrainRotationAndPosition();
  if (!_isRespondingToUserInput) return;

  if (_inputValue > deadZoneFrom && _inputValue < deadZoneTo)
    _speed *= coasting;
  else
    _speed = std::abs(remap(_inputValue, 0, 1, _maxReverseSpeed, _maxForwardSpeed));
  if (isBlocked()) {
    _speed = 0;
    _inputValue = neutral;
  }
}

void RailYardShuntingTrainEngine::OnCompartmentsAssembled() {
  DecoupleAllConnections();
  start(MoveAwayFromCompartmentsABit());
}

// Makes room for the station engine, which pushes the coaches together before it pulls them away.
Sequence RailYardShuntingTrainEngine::MoveAwayFromCompartmentsABit() {
  const auto setInService = [this](bool on) {
    _isRespondingToUserInput = on;
    ForwardCollider()->SetIsActive(on);
    BackwardCollider()->SetIsActive(on);
  };
  setInService(false);
  setDirection(DirectionEnum::Forward);
  _speed = std::abs(_maxReverseSpeed);
  co_await seconds(moveAwayTime);
  _speed = 0;
  setInService(true);
}

// The consist ---------------------------------------------------------------------------------------------------------

bool RailYardShuntingTrainEngine::IsIDEngineOrCompartmentConnectedToEngine(Ref<IRailYardShuntingID> unit) const {
  return unit == this || _compartments.contains(unit.as<RailYardShuntingCompartment>());
}

void RailYardShuntingTrainEngine::OnCoupledCompartment(Coach coach) {
  pickUp(coach);
  UpdateStudentCoupleCollidersOfConnectedCompartments();
}

RailYardEngine::Coach RailYardShuntingTrainEngine::FindCompartemnt(Ref<CoupleCollider> coupleCollider) const {
  const Coach coach = coupleCollider->parentRailYardMinigameID.as<RailYardShuntingCompartment>();
  return _compartments.contains(coach) ? coach : nullptr;
}

// The coaches have heard of it first, and have cleared their connections: a chain now ends at the break.
void RailYardShuntingTrainEngine::OnDecouple(const CoupledConnection& coupledConnection) {
  const Ref<CoupleCollider> first = coupledConnection.coupleCollider1, second = coupledConnection.coupleCollider2;
  if (ContainsCoupleCollider(first) || ContainsCoupleCollider(second)) {
    const bool firstIsOwn = ContainsCoupleCollider(first);
    connectionAt(firstIsOwn ? first : second) = nullptr;
    return FindAndRemoveCompartmentFromEngine(firstIsOwn ? second : first);
  }
  const Coach one = FindCompartemnt(first), other = FindCompartemnt(second);
  if (!one || !other) return;
  DecoupleCompartments(distance(one->Position(), Position()) > distance(other->Position(), Position()) ? one : other);
}

void RailYardShuntingTrainEngine::FindAndRemoveCompartmentFromEngine(Ref<CoupleCollider> coupleCollider) {
  if (const Coach coach = FindCompartemnt(coupleCollider)) DecoupleCompartments(coach);
}

void RailYardShuntingTrainEngine::DecoupleCompartments(Coach coach) {
  for (const Coach& link : GetChainOfConnectedCompartments(coach)) {
    drop(link);
    link->UpdateCoachMarkerStatusOnDecouplingFromEngine();
  }
}

}  // namespace shunting
