// The triggers of a unit. Its two ends ride the splines independently and carry the body between them.
#pragma once

#include "minigames/shunting/ShuntingVocabulary.h"
#include "platform/space/Collider.h"

namespace platform {
class Follower;
class Spline;
}  // namespace platform

namespace shunting {

// One end of a unit. Its object also has the trigger and the follower.
class CoupleCollider : public Component, public ContactListener {
 public:
  // Raised for each of the two ends of a new coupling.
  inline static Event<Ref<CoupleCollider>> OnCoupled;

  Ref<CoupleCollider> coupledWith;
  Ref<IRailYardShuntingID> parentRailYardMinigameID;  // its unit

  // Whether the trigger is on.
  bool IsActive() const;
  void SetIsActive(bool active);

  Ref<platform::Spline> Spline() const;
  float AbsolutePosition() const;  // along the spline
  void placeAt(Ref<platform::Spline> spline, float absolutePosition);
  float Speed() const;
  void SetSpeed(float speed);
  DirectionEnum MovementDirection() const;
  void SetMovementDirection(DirectionEnum direction);

  void Couple(Ref<CoupleCollider> coupleCollider);
  void Decouple() { coupledWith = nullptr; }
  void breakCoupling();  // frees its partner too

  void onEnter(Ref<Collider> other) override;
  void onInside(Ref<Collider> other) override;

  DESCRIBED(CoupleCollider)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void meet(Ref<Collider> other);
  bool runsInto(const CoupleCollider& other) const;

  Ref<Follower> _splineController;
};

// A trigger in a unit's body, shorter than the unit. It sets back any end that intrudes, so that units cannot run
// through one another.
class RailYardCompartmentBodyCollider : public Component, public ContactListener {
 public:
  void onEnter(Ref<Collider> other) override { onInside(other); }
  void onInside(Ref<Collider> other) override;

  DESCRIBED(RailYardCompartmentBodyCollider)

 protected:
  void onStart() override;

 private:
  Ref<IRailYardShuntingID> _unit;
};

}  // namespace shunting
