/*
 * Moves birds, cars and animals from point to point with two states: Running towards
 * targetAIPoint, and Idle at it. The base class makes the state changes and the single steps,
 * while each kind's MyUpdate decides when to change and its StateChanged resets timers or
 * animation. MyUpdate works with the frame time, so it has to be called once per frame.
 */
#include "mapview/life/MiniMapRoamingAI.h"

DESCRIPTION(MiniMapRoamingAI, Component, walkSpeed, turnSpeedValue)
DESCRIPTION(BirdMiniMapAI, MiniMapRoamingAI)
DESCRIPTION(CarMiniMapAI, MiniMapRoamingAI, _reverseLinkingMinWaitTime, _reverseLinkingMaxWaitTime, _carMaterials,
            _meshRenderer)
DESCRIPTION(LandAnimalMiniMapAI, MiniMapRoamingAI, _waitTime, _animator)

float MiniMapRoamingAI::TurnSpeed() const { return frameTime() * 0.9f * blend(1.0f, walkSpeed, turnSpeedValue); }

void MiniMapRoamingAI::SetRunningState(AIPoint* point) {
  // Frees the point being left, which must happen before the target is replaced. The new point is
  // marked only on arrival.
  if (targetAIPoint) targetAIPoint->isOccuppied = false;
  _state = AIState::Running;
  targetAIPoint = point;
  // Comes after the new target is set, because the animals' StateChanged reads the terrain from
  // it.
  StateChanged(_state);
}

void MiniMapRoamingAI::SetIdleState() {
  _state = AIState::Idle;
  targetAIPoint->isOccuppied = true;
  StateChanged(_state);
}

void MiniMapRoamingAI::turnToTarget() {
  const Vector3 way = targetAIPoint->position - object().position();
  // Covers only a share of the remaining turn. With walkSpeed 3, turnSpeedValue 0.5 and a frame of
  // 0.02 s, the share is 0.02 * 0.9 * 2 = 0.036.
  object().setRotation(blend(object().rotation(), lookRotation(way), TurnSpeed()));
}

void MiniMapRoamingAI::moveToTarget() {
  const Vector3 way = targetAIPoint->position - object().position();
  // The cap matters in long frames: at speed 10 a frame of 0.05 s would allow 0.5, but with 0.3
  // left the step is 0.3.
  object().setPosition(object().position() + normalized(way) * std::min(length(way), walkSpeed * frameTime()));
}

// Birds --------------------------------------------------------------------------------------------------------------

void BirdMiniMapAI::MyUpdate() {
  if (State() == AIState::Idle) {
    // Idle lasts only until the next update, so a bird flies on at once. At the end of a chain it
    // stays Idle.
    if (targetAIPoint && targetAIPoint->nextTargetPoint) SetRunningState(targetAIPoint->nextTargetPoint);
  } else if (isFar()) {
    turnToTarget();
    // Goes where the bird faces, not straight to the target. As the turn lags behind, the path
    // becomes a curve.
    object().setPosition(object().position() + object().forward() * (walkSpeed * frameTime()));
  } else if (hasArrived()) {
    SetIdleState();
  }
}

// Cars ---------------------------------------------------------------------------------------------------------------

void CarMiniMapAI::OnEnabled() {
  if (!_meshRenderer) logError("Assign the meshRenderer from inspector");
  if (_carMaterials.empty()) return logError("Assign atleast one car material from inspector");
  // Index 0 means that no material has been given yet, so enabling the car again doesn't change
  // its colour.
  if (_materialArrayIndex == 0) ChangeToNextMaterial();
}

void CarMiniMapAI::ChangeToNextMaterial() {
  if (!_meshRenderer || _carMaterials.empty()) return;
  // The index only grows, and the remainder wraps it: with 3 materials, index 3 gives the first
  // one again.
  _meshRenderer->setMaterial(_carMaterials[_materialArrayIndex % _carMaterials.count()]);
  ++_materialArrayIndex;
}

// Setting off clears the wait, so at points along the road the car drives on with the next update.
// Arriving restarts the timer, against which a wait drawn at the road's end is measured.
void CarMiniMapAI::StateChanged(AIState state) {
  (state == AIState::Running ? _reverseLinkingWaitTime : _waitTimer) = 0;
}

void CarMiniMapAI::MyUpdate() {
  if (State() == AIState::Running) {
    if (isFar()) {
      turnToTarget();
      moveToTarget();
    } else if (hasArrived()) {
      SetIdleState();
    }
    return;
  }
  _waitTimer += frameTime();
  if (!targetAIPoint) return;
  if (!targetAIPoint->nextTargetPoint) {
    if (AIPoint* second = targetAIPoint->ReverseLinkedPoints()) targetAIPoint = second;
    // Drawn after the reversal, for this stop alone; StateChanged sets it back to 0 on departure.
    _reverseLinkingWaitTime = rng().real(_reverseLinkingMinWaitTime, _reverseLinkingMaxWaitTime);
    ChangeToNextMaterial();
  }
  if (_waitTimer >= _reverseLinkingWaitTime && targetAIPoint->nextTargetPoint)
    SetRunningState(targetAIPoint->nextTargetPoint);
}

// Animals ------------------------------------------------------------------------------------------------------------

void LandAnimalMiniMapAI::stayOnGround() {
  // Without a terrain the animal keeps the height that moveToTarget gave it.
  if (targetAIPoint->terrain) object().setPosition(onTerrain(*targetAIPoint->terrain, object().position()));
}

void LandAnimalMiniMapAI::SetAnimationState(AIState aiState) {
  // The animator receives the state as a number, so the order of AIState's values matters to its
  // transitions.
  if (_animator) _animator->set("state", static_cast<float>(aiState));
}

void LandAnimalMiniMapAI::StateChanged(AIState state) {
  if (state == AIState::Running)
    stayOnGround();
  else
    _waitTimer = 0;
  SetAnimationState(state);
}

void LandAnimalMiniMapAI::MyUpdate() {
  if (State() == AIState::Running) {
    if (isShowing(ANIMATOR_IDLE_NAME)) return;  // it still gets up
    if (isFar()) {
      turnToTarget();
      moveToTarget();
      stayOnGround();
    } else if (hasArrived()) {
      SetIdleState();
    }
  } else if (!isShowing(ANIMATOR_RUNNING_NAME)) {
    _waitTimer += frameTime();
    AIPoint* next = targetAIPoint ? targetAIPoint->nextTargetPoint : nullptr;
    // If the next point is occupied, the animal stays and tries again in each update, without a
    // new wait.
    if (_waitTimer >= _waitTime && next && !next->isOccuppied) SetRunningState(next);
  }
}
