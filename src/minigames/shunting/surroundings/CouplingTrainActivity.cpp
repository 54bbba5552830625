#include "minigames/shunting/surroundings/CouplingTrainActivity.h"

#include "core/utilities/CommonFunctions.h"
#include "minigames/shunting/yard/YardInputTrainSet.h"

namespace shunting {

DESCRIPTION(CouplingTrainActivity, Component, _trackSpline, _engineSplineController, _engineParent, _compartmentsParent,
            _switchPoint, _noOfCompartments, _endPointWaitMinRange, _endPointWaitMaxRange)

void CouplingTrainActivity::StartActivity(Ref<YardInputTrainSet> set) {
  Follower& follower = *_engineSplineController;
  set->engineModel->copy(_engineParent)->resetTransform();
  SetPositionAndRotation(follower.position - set->engineLength / 2, *_engineParent);

  const float first = _trackSpline->nearestTo(_switchPoint->position()) + set->coachLength / 2;
  for (int i = 0; i < roundedUp(_noOfCompartments); ++i)
    SetPositionAndRotation(first + static_cast<float>(i) * set->coachLength,
                           *set->compartmentModel->copy(_compartmentsParent));

  _isInitialized = true;
  _areCompartmentsCoupledToEngine = false;
  follower.endReached.add(this, &CouplingTrainActivity::OnEndReached);
  _engineParentToSplineControllerDistance = distance(_engineParent->position(), follower.object().position());
  _startCompartmentsPosition = _compartmentsParent->position();
  _compartmentsStartRotation = _compartmentsParent->rotation();
}

void CouplingTrainActivity::Reset() {
  if (!_isInitialized) return;
  _isInitialized = false;
  endWait_.stop();
  _engineSplineController->endReached.remove(this, &CouplingTrainActivity::OnEndReached);
  CommonFunctions::DestroyAllChild(_engineParent);
  CommonFunctions::DestroyAllChild(_compartmentsParent);
  dropCompartments();
  _engineSplineController->position = _engineSplineControllerStartPosition;
  _engineSplineController->forward = true;
  _engineSplineController->refresh();
}

void CouplingTrainActivity::SetPositionAndRotation(float absolutePos, SceneObject& targetTransform) const {
  targetTransform.setPosition(_trackSpline->positionAt(absolutePos));
  targetTransform.setRotation(_trackSpline->rotationAt(absolutePos));
}

void CouplingTrainActivity::onFrame() {
  if (!_isInitialized) return;
  const bool isNear =
      distance(_engineSplineController->object().position(), _switchPoint->position()) < SWTICH_POINT_DISTANCE;
  // Once for each arrival: after a long frame, the step back may end inside the radius.
  const bool hasArrived = isNear && !isAtSwitchPoint_;
  isAtSwitchPoint_ = isNear;
  if (hasArrived) turn();
}

void CouplingTrainActivity::turn() {
  Follower& follower = *_engineSplineController;
  follower.position += follower.forward ? -SWTICH_POINT_DISTANCE : SWTICH_POINT_DISTANCE;
  reverse();
  placeEngine();
  if (_areCompartmentsCoupledToEngine) {
    dropCompartments();
  } else {
    // The engine has stopped short of the switch point, so the coaches close up.
    _compartmentsParentToSplineControllerDistance = distance(_startCompartmentsPosition, _switchPoint->position());
    placeCompartments();
    _compartmentsParent->setParent(&follower.object());
  }
  _areCompartmentsCoupledToEngine = !_areCompartmentsCoupledToEngine;
}

Sequence CouplingTrainActivity::EndWaitCoroutine() {
  co_await seconds(rng().real(_endPointWaitMinRange, _endPointWaitMaxRange));
  reverse();
  co_await nextFrame;
  placeEngine();
  if (_areCompartmentsCoupledToEngine) placeCompartments();
}

void CouplingTrainActivity::reverse() {
  _engineSplineController->forward = !_engineSplineController->forward;
  _engineSplineController->refresh();
}

void CouplingTrainActivity::placeEngine() {
  const Vector3 coupler = _engineSplineController->object().position();
  _engineParent->setPosition(coupler + _switchPoint->forward() * _engineParentToSplineControllerDistance);
  _engineParent->setRotation(_switchPoint->rotation());
}

void CouplingTrainActivity::placeCompartments() {
  const Vector3 coupler = _engineSplineController->object().position();
  _compartmentsParent->setPosition(coupler - _switchPoint->forward() * _compartmentsParentToSplineControllerDistance);
  _compartmentsParent->setRotation(_compartmentsStartRotation);
}

void CouplingTrainActivity::dropCompartments() {
  _compartmentsParent->setParent(_engineSplineController->object().parent());
  _compartmentsParent->setPosition(_startCompartmentsPosition);
  _compartmentsParent->setRotation(_compartmentsStartRotation);
}

}  // namespace shunting
