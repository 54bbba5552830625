// What the shunter and the station engine have in common: a speed, and the consist of coaches that they lead.
#pragma once

#include "minigames/shunting/units/RailYardShuntingCompartment.h"

namespace shunting {

class RailYardEngine : public RailYardUnit {
 public:
  using Coach = Ref<RailYardShuntingCompartment>;

  Ref<SceneObject> EngineTransform() const { return body(); }
  const List<Coach>& compartments() const { return _compartments; }  // in the order in which they joined

  void UpdateStudentCoupleCollider(Ref<CoupleCollider>, Ref<CoupleCollider>) override {}

  DESCRIBED(RailYardEngine)

 protected:
  void onEnabled() override;
  void onDisabled() override;

  // Gives the train the current speed, and stops it if the engine has run against a stop.
  void SetSplineSpeed();
  bool isBlocked() const { return stoppedDirection == direction(); }
  virtual void setOwnBlockedDirection(DirectionEnum blocked) { stoppedDirection = blocked; }

  // Called for every coupling of a coach in the yard.
  virtual void OnCoupledCompartment(Coach coach) = 0;
  void pickUp(Coach coach);  // with all coaches that are coupled to it
  void drop(Coach coach);
  static List<Coach> GetChainOfConnectedCompartments(Coach target);
  virtual void UpdateStudentCoupleCollidersOfConnectedCompartments();
  void DecoupleAllConnections();

  float _speed = 0;
  List<Coach> _compartments;

 private:
  void OnCoupled(Ref<CoupleCollider> coupleCollider);
  void OnCompartmentStopped(Coach coach);
};

}  // namespace shunting
