// What engines and coaches have in common: a body carried by two ends, a length apart along the track.
//
// All splines of a yard run the same way, and a unit's forward end is the one further along. A unit notices a buffer
// stop, or a switch that is set against it, by being squeezed: its leading end stops with its spline, the other comes
// on.
#pragma once

#include "minigames/shunting/units/CoupleCollider.h"

namespace shunting {

class RailYardUnit : public Component, public IRailYardShuntingID {
 public:
  DirectionEnum stoppedDirection = DirectionEnum::None;  // it cannot move that way

  virtual float length() const = 0;
  Vector3 Position() const { return _body->position(); }
  Ref<SceneObject> body() const { return _body; }
  Ref<SceneObject> drawnBody() const { return _drawnBody; }  // holds the model; moves smoothly from frame to frame
  Ref<SceneObject> TransparencyLookAtPoint() const { return _transparencyLookAtPoint; }

  Ref<CoupleCollider> ForwardCollider() const { return _forwardCollider; }
  Ref<CoupleCollider> BackwardCollider() const { return _backwardCollider; }
  Ref<CoupleCollider> endTowards(DirectionEnum direction) const;
  Ref<CoupleCollider> otherEnd(Ref<CoupleCollider> end) const;
  bool ContainsCoupleCollider(Ref<CoupleCollider> coupleCollider) const;

  void SetModel(Ref<SceneObject> modelTransform);

  void AdjustFromCoupleCollider(Ref<CoupleCollider> coupleCollider) override;
  Ref<CoupleCollider> GetNearestCoupleCollider(Ref<CoupleCollider> coupleCollider) const override;

  DESCRIBED(RailYardUnit)

 protected:
  void onCreated() override;  // finds its parts, as shunting/units/unit.json names them
  void place(Ref<Spline> spline, float centre, const std::string& name);
  void UpdateTrainRotationAndPosition();
  virtual bool facesForward() const { return true; }

  // Sets both ends, and in the same step those of the coaches that it leads, so that a train moves as one.
  void setSpeed(float speed);
  void setDirection(DirectionEnum direction);
  DirectionEnum direction() const { return _forwardCollider->MovementDirection(); }
  virtual bool isLedThrough(Ref<CoupleCollider> /*end*/) const { return false; }

  // Restores the length of a squeezed unit, and sets back the train behind it. Returns the direction in which it has
  // run against a stop, or None.
  DirectionEnum springBack();
  DirectionEnum blockedDirectionAfterTurning() const;  // None once it moves away from the stop

  // Puts its own `end` on `target`, which lies on its way: nobody can throw a switch while a vehicle is near. The other
  // end may stand beyond a switch if it already does. Returns false, and stays, if there is no room.
  bool align(Ref<CoupleCollider> end, Ref<CoupleCollider> target);
  void adjustNeighbourAt(Ref<CoupleCollider> end);

  Ref<IRailYardShuntingID>& connectionAt(Ref<CoupleCollider> end);

 private:
  Ref<SceneObject> _body, _contact, _drawnBody, _transparencyLookAtPoint;
  Ref<CoupleCollider> _forwardCollider, _backwardCollider;
};

}  // namespace shunting
