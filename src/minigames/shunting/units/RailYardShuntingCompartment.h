// A coach in the yard. It stands until an engine leads it, directly or through other coaches.
#pragma once

#include "content/Vocabulary.h"
#include "minigames/shunting/units/RailYardUnit.h"

namespace platform {
class Renderer;
}

namespace shunting {

struct CoupledConnection;

// The sign above a coach: yellow on one that is wanted and not yet picked up, red on a wrong one in the train.
class CoachMarker : public Component {
 public:
  platform::Color Color() const;
  void SetColor(platform::Color color);
  bool IsActive() const { return object().isActive(); }
  void SetIsActive(bool active) { object().setActive(active); }

  DESCRIBED(CoachMarker)

 private:
  Ref<Renderer> renderer() const;
};

class RailYardShuntingCompartment : public RailYardUnit {
 public:
  inline static Event<Ref<RailYardShuntingCompartment>> OnCoupledCompartment;  // one of its ends has coupled
  Event<Ref<RailYardShuntingCompartment>> OnCompartmentStopped;                // it has run against a stop

  float CompartmentLength = 3;
  TrainCoach CoachType = TrainCoach::None;
  bool ToBeAssembled = false;
  Ref<shunting::CoachMarker> CoachMarker;

  float length() const override { return CompartmentLength; }
  void SetCompartmentStartPosition(float absolutePosition, Ref<Spline> spline, const std::string& name);
  void Stop() { setSpeed(0); }
  void cutLoose();  // from both neighbours
  // These close the gap to the unit that is coupled at that end.
  void LengthCorrectionFromForwardCoupleCollider() { align(ForwardCollider(), ForwardCollider()->coupledWith); }
  void LengthCorrectionFromBackwardCoupleCollider() { align(BackwardCollider(), BackwardCollider()->coupledWith); }

  void UpdateStudentCoupleCollider(Ref<CoupleCollider> master, Ref<CoupleCollider> newStudent) override;
  void UpdateCoachMarkerStatusOnCouplingToEngine();
  void UpdateCoachMarkerStatusOnDecouplingFromEngine();

  DESCRIBED(RailYardShuntingCompartment)

 protected:
  void onEnabled() override;
  void onPhysicsStep() override;
  void onDisabled() override;
  bool facesForward() const override { return false; }
  bool isLedThrough(Ref<CoupleCollider> end) const override { return end == _student; }

 private:
  Sequence colourMarker();
  void OnCoupled(Ref<CoupleCollider> coupleCollider);
  void OnDecouple(const CoupledConnection& coupledConnection);
  void CompareAndDecoupleConnection(Ref<CoupleCollider> coupleCollider);
  void CorrectSplinePoints();

  Ref<CoupleCollider> _student;  // its own end through which it is led
  bool _isRunning = false;       // it has been placed
};

}  // namespace shunting
