// Snow leopards that walk about beside the line, and the places where they do. Each can be aimed at once.
#pragma once

#include "platform/platform.h"
#include "platform/space/Collider.h"

class AutoGenerate;
class SpawnLeopard;
class SpawnLeopardEvent;
namespace platform {
class Animator;
class NavAgent;
}  // namespace platform

class Leopard : public Component {
 public:
  Ref<NavAgent> agent;
  Ref<Animator> animator;
  Ref<Collider> meshCollider;         // the body
  List<Ref<SceneObject>> nearPoints;  // on the body
  Ref<SceneObject> lookPoint;         // where the aiming camera looks
  Ref<Canvas> spotButtonCanvas;
  Ref<SceneObject> aimButton;
  Ref<SoundSource> steps;

  Vector3 occupiedPosition;
  Ref<SpawnLeopard> spawnLeopardEvent;
  SequenceHandle moveLeopards;
  bool wasAimedAt = false;

  void StartMove(Ref<SpawnLeopard> spawnLeopard);
  void StopMove() { moveLeopards.stop(); }  // the game does not use it
  void AimLeopard();                        // the button's click
  Sequence growl();                         // at whoever has hit it; then it walks on

  DESCRIBED(Leopard)

 protected:
  void onLateFrame() override;

 private:
  Sequence wander();
  void walk(bool isWalking);
  bool hasArrived() const;
};

// One place beside the line, authored for placeAlongPath.
class SpawnLeopard : public Component {
 public:
  Ref<SceneObject> leopardModel;
  Ref<AutoGenerate> autoGenerate;  // where leopards may stand

  List<Vector3> idlePositions;  // the free ones
  List<Ref<Leopard>> animals;
  Ref<SpawnLeopardEvent> leopardEvent;

  void Spawn(Ref<SpawnLeopardEvent> event);  // one or two

  DESCRIBED(SpawnLeopard)
};
