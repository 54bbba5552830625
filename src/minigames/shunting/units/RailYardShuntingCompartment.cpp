#include "minigames/shunting/units/RailYardShuntingCompartment.h"

#include "minigames/shunting/units/RailYardShuntingCouplingManager.h"
#include "platform/drawing/Renderer.h"

namespace shunting {

DESCRIPTION(CoachMarker, Component)
DESCRIPTION(RailYardShuntingCompartment, RailYardUnit, CompartmentLength)

namespace {

constexpr Color wantedColour{1, 0.92156863f, 0.015686275f, 1}, wrongColour{1, 0, 0, 1};

}  // namespace

Ref<Renderer> CoachMarker::renderer() const { return object().findBelow<Renderer>(Among::all); }
Color CoachMarker::Color() const { return renderer()->material()->color(); }
void CoachMarker::SetColor(platform::Color color) { renderer()->ownMaterial()->setColor(color); }

void RailYardShuntingCompartment::onEnabled() {
  CoupleCollider::OnCoupled.add(this, &RailYardShuntingCompartment::OnCoupled);
  RailYardShuntingCouplingManager::OnDecouple.add(this, &RailYardShuntingCompartment::OnDecouple);
  start(colourMarker());
}

void RailYardShuntingCompartment::onDisabled() {
  CoupleCollider::OnCoupled.remove(this, &RailYardShuntingCompartment::OnCoupled);
  RailYardShuntingCouplingManager::OnDecouple.remove(this, &RailYardShuntingCompartment::OnDecouple);
}

void RailYardShuntingCompartment::SetCompartmentStartPosition(float absolutePosition, Ref<Spline> spline,
                                                              const std::string& name) {
  place(spline, absolutePosition, name);
  _isRunning = true;
}

// A led coach gets its speed and direction from the unit that leads it.
void RailYardShuntingCompartment::onPhysicsStep() {
  if (!_isRunning) return;
  if (!_student || !_student->coupledWith) Stop();
  CorrectSplinePoints();
  UpdateTrainRotationAndPosition();
}

void RailYardShuntingCompartment::CorrectSplinePoints() {
  const DirectionEnum stop = springBack();
  if (stop == DirectionEnum::None) {
    stoppedDirection = blockedDirectionAfterTurning();
    return;
  }
  stoppedDirection = stop;
  OnCompartmentStopped.raise(this);
}

// Coupling ------------------------------------------------------------------------------------------------------------

void RailYardShuntingCompartment::OnCoupled(Ref<CoupleCollider> coupleCollider) {
  if (!ContainsCoupleCollider(coupleCollider)) return;
  connectionAt(coupleCollider) = coupleCollider->coupledWith->parentRailYardMinigameID;
  OnCoupledCompartment.raise(this);
}

void RailYardShuntingCompartment::UpdateStudentCoupleCollider(Ref<CoupleCollider> master,
                                                              Ref<CoupleCollider> newStudent) {
  if (!ContainsCoupleCollider(newStudent)) return logWarning("Something went wrong here");
  newStudent->coupledWith = master;
  _student = newStudent;
  if (_student == ForwardCollider())
    LengthCorrectionFromForwardCoupleCollider();
  else
    LengthCorrectionFromBackwardCoupleCollider();
  if (const Ref<CoupleCollider> end = otherEnd(_student); end->coupledWith)
    end->coupledWith->parentRailYardMinigameID->UpdateStudentCoupleCollider(end, end->coupledWith);
  UpdateCoachMarkerStatusOnCouplingToEngine();
}

void RailYardShuntingCompartment::OnDecouple(const CoupledConnection& coupledConnection) {
  CompareAndDecoupleConnection(coupledConnection.coupleCollider1);
  CompareAndDecoupleConnection(coupledConnection.coupleCollider2);
}

void RailYardShuntingCompartment::CompareAndDecoupleConnection(Ref<CoupleCollider> coupleCollider) {
  if (!ContainsCoupleCollider(coupleCollider)) return;
  connectionAt(coupleCollider) = nullptr;
  if (coupleCollider == _student) _student = nullptr;
}

void RailYardShuntingCompartment::cutLoose() {
  ForwardCollider()->breakCoupling();
  BackwardCollider()->breakCoupling();
  ForwardConnection = BackwardConnection = nullptr;
}

// The marker ----------------------------------------------------------------------------------------------------------

Sequence RailYardShuntingCompartment::colourMarker() {
  co_await nextFrame;  // the yard gives it its marker after spawning it
  if (!CoachMarker) co_return;
  CoachMarker->SetColor(ToBeAssembled ? wantedColour : wrongColour);
  CoachMarker->SetIsActive(ToBeAssembled);
}

void RailYardShuntingCompartment::UpdateCoachMarkerStatusOnCouplingToEngine() {
  if (CoachMarker) CoachMarker->SetIsActive(!ToBeAssembled);
}

void RailYardShuntingCompartment::UpdateCoachMarkerStatusOnDecouplingFromEngine() {
  if (CoachMarker) CoachMarker->SetIsActive(ToBeAssembled);
}

}  // namespace shunting
