#include "minigames/shunting/units/RailYardUnit.h"

#include "core/utilities/CommonFunctions.h"
#include "platform/motion/Spline.h"

namespace shunting {

DESCRIPTION(RailYardUnit, Component)

namespace {

constexpr float slack = 0.005f;    // added to a restored length, so that it doesn't count as squeezed again
constexpr float bodyInset = 0.6f;  // at each end: room for a coupled neighbour's end

void setLength(const SceneObject& trigger, float length) {
  BoxCollider& box = *trigger.find<BoxCollider>();
  box.setSize({box.size().x, box.size().y, length});
}

}  // namespace

void RailYardUnit::onCreated() {
  const auto part = [&](const char* path) { return CommonFunctions::FindChild(object(), path); };
  _forwardCollider = part("forward end")->find<CoupleCollider>();
  _backwardCollider = part("backward end")->find<CoupleCollider>();
  _body = part("body");
  _contact = part("body/contact");
  _drawnBody = part("body/drawn");
  _transparencyLookAtPoint = part("body/look-at point");
}

Ref<CoupleCollider> RailYardUnit::endTowards(DirectionEnum direction) const {
  return direction == DirectionEnum::Forward ? _forwardCollider : _backwardCollider;
}

Ref<CoupleCollider> RailYardUnit::otherEnd(Ref<CoupleCollider> end) const {
  return end == _forwardCollider ? _backwardCollider : _forwardCollider;
}

bool RailYardUnit::ContainsCoupleCollider(Ref<CoupleCollider> coupleCollider) const {
  return coupleCollider == _forwardCollider || coupleCollider == _backwardCollider;
}

Ref<CoupleCollider> RailYardUnit::GetNearestCoupleCollider(Ref<CoupleCollider> coupleCollider) const {
  const auto distanceTo = [&](const Ref<CoupleCollider>& end) {
    return distance(end->object().position(), coupleCollider->object().position());
  };
  return distanceTo(_forwardCollider) < distanceTo(_backwardCollider) ? _forwardCollider : _backwardCollider;
}

Ref<IRailYardShuntingID>& RailYardUnit::connectionAt(Ref<CoupleCollider> end) {
  return end == _forwardCollider ? ForwardConnection : BackwardConnection;
}

void RailYardUnit::SetModel(Ref<SceneObject> modelTransform) {
  CommonFunctions::SetParent_Reset_Position_Rotation(modelTransform, _drawnBody);
}

void RailYardUnit::place(Ref<Spline> spline, float centre, const std::string& name) {
  _forwardCollider->placeAt(spline, centre + length() / 2);
  _backwardCollider->placeAt(spline, centre - length() / 2);
  setLength(*_contact, length() - 2 * bodyInset);
  setLength(*_body, length());
  UpdateTrainRotationAndPosition();
  object().rename(name);
  _forwardCollider->object().rename(name + " fwd collider");
  _backwardCollider->object().rename(name + " bwd collider");
}

void RailYardUnit::UpdateTrainRotationAndPosition() {
  const Vector3 front = _forwardCollider->object().position(), back = _backwardCollider->object().position();
  _body->setPosition((front + back) / 2);
  _body->setRotation(lookRotation(facesForward() ? front - back : back - front));
}

void RailYardUnit::setSpeed(float speed) {
  for (const Ref<CoupleCollider>& end : {_forwardCollider, _backwardCollider}) {
    end->SetSpeed(speed);
    if (!end->coupledWith || isLedThrough(end)) continue;
    const Ref<RailYardUnit> neighbour = end->coupledWith->parentRailYardMinigameID.as<RailYardUnit>();
    if (!neighbour || !neighbour->isLedThrough(end->coupledWith)) continue;
    neighbour->setDirection(direction());
    neighbour->setSpeed(speed);
  }
}

void RailYardUnit::setDirection(DirectionEnum direction) {
  _forwardCollider->SetMovementDirection(direction);
  _backwardCollider->SetMovementDirection(direction);
}

DirectionEnum RailYardUnit::springBack() {
  // Distances along two splines cannot be compared. No spline is so short that a unit on a switch could reach its end.
  const Ref<Spline> spline = _forwardCollider->Spline();
  if (spline != _backwardCollider->Spline()) return DirectionEnum::None;
  const float front = _forwardCollider->AbsolutePosition(), back = _backwardCollider->AbsolutePosition();
  if (CommonFunctions::Round(std::abs(front - back), 2) >= CommonFunctions::Round(length(), 2))
    return DirectionEnum::None;

  // The place tells which end has stopped; the lever may have been reversed since.
  const bool atStart = back < spline->length() - front;
  const Ref<CoupleCollider> freeEnd = atStart ? _forwardCollider : _backwardCollider;
  freeEnd->placeAt(spline, atStart ? back + length() + slack : front - length() - slack);
  adjustNeighbourAt(freeEnd);
  return atStart ? DirectionEnum::Backward : DirectionEnum::Forward;
}

DirectionEnum RailYardUnit::blockedDirectionAfterTurning() const {
  return stoppedDirection == direction() ? stoppedDirection : DirectionEnum::None;
}

bool RailYardUnit::align(Ref<CoupleCollider> end, Ref<CoupleCollider> target) {
  const Ref<Spline> spline = target->Spline();
  const float near = target->AbsolutePosition();
  Ref<Spline> farSpline = spline;
  float far = near + (end == _forwardCollider ? -length() : length());
  if (far < 0 || far > spline->length()) {
    farSpline = otherEnd(end)->Spline();
    if (farSpline == spline) return false;
    far += far < 0 ? farSpline->length() : -spline->length();
  }
  end->placeAt(spline, near);
  otherEnd(end)->placeAt(farSpline, far);
  return true;
}

void RailYardUnit::AdjustFromCoupleCollider(Ref<CoupleCollider> coupleCollider) {
  const Ref<CoupleCollider> end = GetNearestCoupleCollider(coupleCollider);
  if (align(end, coupleCollider)) adjustNeighbourAt(otherEnd(end));
}

void RailYardUnit::adjustNeighbourAt(Ref<CoupleCollider> end) {
  if (end->coupledWith) end->coupledWith->parentRailYardMinigameID->AdjustFromCoupleCollider(end);
}

}  // namespace shunting
