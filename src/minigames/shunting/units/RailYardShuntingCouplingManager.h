// The yard's couplings, with their sounds and buttons. A tap on the shunter's train shows a button over each of its
// couplings; taking the lever hides them again.
#pragma once

#include "minigames/shunting/ShuntingVocabulary.h"

namespace platform {
class Camera;
}

namespace shunting {

class RailYardShuntingUI;

struct CoupledConnection {
  Ref<CoupleCollider> coupleCollider1, coupleCollider2;
  Ref<Button> decoupleButton;

  bool operator==(const CoupledConnection&) const = default;
  bool IsAlreadyConnected(Ref<CoupleCollider> coupleCollider) const;
  Vector3 GetPosition() const;  // between the two ends
  void UpdateDecoupleButttonPositionAndRotation(const Camera& camera) const;
};

class RailYardShuntingCouplingManager : public Component {
 public:
  inline static Event<const CoupledConnection&> OnDecouple;

  // Uncouples, and leaves the list and the button alone. Works while the manager is inactive.
  void InvokeDecoupleEventForTutorial(const CoupledConnection& connection);

  DESCRIBED(RailYardShuntingCouplingManager)

 protected:
  void onEnabled() override;
  void onStart() override;
  void onFrame() override;
  void onDisabled() override;

 private:
  void OnCoupled(Ref<CoupleCollider> end);
  void OnClickedCompartment(Ref<IRailYardShuntingID> unit);
  void Decouple(CoupledConnection connection);
  void OnCompartmentsAssembled();
  static void announceDecoupling(const CoupledConnection& connection);

  Ref<RailYardShuntingUI> _railYardShuntingUI;
  Ref<Button> _decoupleButtonPrefab;  // copies go next to it

  List<CoupledConnection> _coupledConnections;
  bool _wasLeverHeld = false;
};

}  // namespace shunting
