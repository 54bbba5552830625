#include "minigames/shunting/units/RailYardTrainEngine.h"

namespace shunting {

DESCRIPTION(RailYardTrainEngine, RailYardEngine, EngineLength, _maxSpeed)

namespace {

constexpr float cruising = 0.8f;  // of its top speed
constexpr float arrivalDistance = 2;

}  // namespace

void RailYardTrainEngine::SetTrainStartPosition(Ref<Spline> spline, float absolutePosition, const std::string& name) {
  place(spline, absolutePosition, name);
}

void RailYardTrainEngine::StartEngine(int requiredCoachCount, Ref<SceneObject> endPoint) {
  _compartments.clear();
  _requiredCoachCount = requiredCoachCount;
  _endPoint = endPoint;
  _isRunning = true;
  _speed = cruising * _maxSpeed;
  setDirection(DirectionEnum::Forward);
}

void RailYardTrainEngine::onPhysicsStep() {
  if (!_isRunning) return;
  SetSplineSpeed();
  UpdateTrainRotationAndPosition();
  if (isBlocked()) _speed = 0;
  if (distance(Position(), _endPoint->position()) >= arrivalDistance) return;
  _isRunning = false;
  DecoupleAllConnections();
  OnEndPointReached.raise(this);
}

void RailYardTrainEngine::OnCoupledCompartment(Coach coach) {
  if (!_isRunning || !(ForwardCollider()->coupledWith || BackwardCollider()->coupledWith)) return;
  if (!_compartments.contains(coach)) {
    pickUp(coach);
    while (_compartments.count() > _requiredCoachCount) {
      _compartments.back()->cutLoose();
      drop(_compartments.back());
    }
    if (_compartments.count() == _requiredCoachCount) setDirection(DirectionEnum::Backward);
  }
  UpdateStudentCoupleCollidersOfConnectedCompartments();
  setSpeed(_speed);  // or the last coach, still moving forward, would catch those that were cut loose
}

}  // namespace shunting
