#include "minigames/shunting/units/RailYardShuntingCouplingManager.h"

#include "minigames/shunting/RailYardShuntingManager.h"
#include "minigames/shunting/camera/CameraControl.h"
#include "minigames/shunting/hud/RailYardShuntingUI.h"
#include "minigames/shunting/surroundings/AudioManager.h"
#include "minigames/shunting/units/RailYardShuntingTrainEngine.h"

namespace shunting {

DESCRIPTION(RailYardShuntingCouplingManager, Component, _railYardShuntingUI, _decoupleButtonPrefab)

namespace {

constexpr float buttonHeight = 2.8f;

RailYardShuntingManager& game() { return *RailYardShuntingManager::instance; }

}  // namespace

bool CoupledConnection::IsAlreadyConnected(Ref<CoupleCollider> coupleCollider) const {
  return coupleCollider == coupleCollider1 || coupleCollider == coupleCollider2;
}

Vector3 CoupledConnection::GetPosition() const {
  return (coupleCollider1->object().position() + coupleCollider2->object().position()) / 2;
}

void CoupledConnection::UpdateDecoupleButttonPositionAndRotation(const Camera& camera) const {
  SceneObject& button = decoupleButton->object();
  button.setPosition(GetPosition() + Vector3{0, buttonHeight, 0});
  button.setRotation(lookRotation(button.position() - camera.object().position()));
}

void RailYardShuntingCouplingManager::onEnabled() {
  CoupleCollider::OnCoupled.add(this, &RailYardShuntingCouplingManager::OnCoupled);
  RailYardShuntingManager::OnCompartmentsAssembled.add(this, &RailYardShuntingCouplingManager::OnCompartmentsAssembled);
  RailYardShuntingUI::OnClickedCompartment.add(this, &RailYardShuntingCouplingManager::OnClickedCompartment);
  if (!_decoupleButtonPrefab) return logError(object().path() + ": the decouple-button template is missing");
  game().CameraControl()->Camera()->object().setActive(false);
}

void RailYardShuntingCouplingManager::onStart() { game().CameraControl()->Camera()->object().setActive(true); }

void RailYardShuntingCouplingManager::onDisabled() {
  CoupleCollider::OnCoupled.remove(this, &RailYardShuntingCouplingManager::OnCoupled);
  RailYardShuntingManager::OnCompartmentsAssembled.remove(this,
                                                          &RailYardShuntingCouplingManager::OnCompartmentsAssembled);
  RailYardShuntingUI::OnClickedCompartment.remove(this, &RailYardShuntingCouplingManager::OnClickedCompartment);
}

void RailYardShuntingCouplingManager::onFrame() {
  const bool isHeld = _railYardShuntingUI->InputFlag(), wasHeld = std::exchange(_wasLeverHeld, isHeld);
  const bool hides = (isHeld && !wasHeld) || game().GameState() != GameState::Playing;
  for (const CoupledConnection& connection : _coupledConnections) {
    if (hides) connection.decoupleButton->object().setActive(false);
    // The train may still be coasting, and the camera moves.
    if (connection.decoupleButton->object().isActive())
      connection.UpdateDecoupleButttonPositionAndRotation(*game().CameraControl()->Camera());
  }
}

void RailYardShuntingCouplingManager::OnCoupled(Ref<CoupleCollider> end) {
  if (std::ranges::any_of(_coupledConnections, [&](const auto& known) { return known.IsAlreadyConnected(end); }))
    return;
  const SceneObject& prefab = _decoupleButtonPrefab->object();
  const CoupledConnection connection{end, end->coupledWith, prefab.copy(prefab.parent())->find<Button>()};
  connection.decoupleButton->clicked.add(this, [this, connection] { Decouple(connection); });
  _coupledConnections.add(connection);
  game().AudioManager()->PlayCouplingSound();
}

void RailYardShuntingCouplingManager::OnClickedCompartment(Ref<IRailYardShuntingID> unit) {
  const auto isInTrain = [engine = game().RailYardShuntingTrainEngine()](const Ref<IRailYardShuntingID>& which) {
    return engine->IsIDEngineOrCompartmentConnectedToEngine(which);
  };
  if (game().GameState() != GameState::Playing || !isInTrain(unit)) return;
  for (const CoupledConnection& connection : _coupledConnections) {
    if (!isInTrain(connection.coupleCollider1->parentRailYardMinigameID) &&
        !isInTrain(connection.coupleCollider2->parentRailYardMinigameID))
      continue;
    connection.decoupleButton->object().setActive(true);
    connection.UpdateDecoupleButttonPositionAndRotation(*game().CameraControl()->Camera());
  }
}

void RailYardShuntingCouplingManager::Decouple(CoupledConnection connection) {
  if (_coupledConnections.remove(connection)) connection.coupleCollider1->breakCoupling();
  connection.decoupleButton->object().destroy();
  announceDecoupling(connection);
}

void RailYardShuntingCouplingManager::InvokeDecoupleEventForTutorial(const CoupledConnection& connection) {
  connection.coupleCollider1->breakCoupling();
  announceDecoupling(connection);
}

void RailYardShuntingCouplingManager::announceDecoupling(const CoupledConnection& connection) {
  OnDecouple.raise(connection);
  game().AudioManager()->PlayDecouplingSound();
}

void RailYardShuntingCouplingManager::OnCompartmentsAssembled() {
  for (const CoupledConnection& connection : _coupledConnections) connection.decoupleButton->object().destroy();
  _coupledConnections.clear();
}

}  // namespace shunting
