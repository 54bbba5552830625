// The shunter, which the player drives with the HUD's lever.
#pragma once

#include "minigames/shunting/units/RailYardEngine.h"

namespace shunting {

class RailYardShuntingTrainEngine : public RailYardEngine {
 public:
  float length() const override { return _engineLength; }
  void SetTrainStartPosition(Ref<Spline> spline, float absolutePosition);

  // The lever: 0 is full speed backward, 0.5 neutral and 1 full speed forward.
  void UpdateSpeed(float value);

  bool IsIDEngineOrCompartmentConnectedToEngine(Ref<IRailYardShuntingID> unit) const;

  DESCRIBED(RailYardShuntingTrainEngine)

 protected:
  void onEnabled() override;
  void onPhysicsStep() override;
  void onDisabled() override;
  void OnCoupledCompartment(Coach coach) override;

 private:
  static constexpr float neutral = 0.5f;

  void SetSplineDirection(float value);
  void OnDecouple(const CoupledConnection& coupledConnection);
  Coach FindCompartemnt(Ref<CoupleCollider> coupleCollider) const;  // in the consist, or null
  void FindAndRemoveCompartmentFromEngine(Ref<CoupleCollider> coupleCollider);
  void DecoupleCompartments(Coach coach);  // with its chain
  void OnCompartmentsAssembled();
  Sequence MoveAwayFromCompartmentsABit();

  float _engineLength = 1;
  float _maxForwardSpeed = 10, _maxReverseSpeed = -10;  // world units per second

  float _inputValue = neutral;
  bool _isPlaced = false, _isRespondingToUserInput = false;
};

}  // namespace shunting
