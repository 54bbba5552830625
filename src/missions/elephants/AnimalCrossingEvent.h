// Elephants stand on the line, and two rivals in one cab drive them off: with the horn, a torch and crackers. Each
// works while its button is held; whoever lets go has them back.
#pragma once

#include "missions/StoryEvent.h"
#include "missions/elephants/AnimalCrossingEventState.h"
#include "missions/elephants/Animals.h"

class AutoGenerate;
class BarFillSystem;
class HornButton;
namespace platform {
class ParticleEmitter;
}

class AnimalCrossingEvent : public StoryEvent {
 public:
  // On the line. The set's origin is where the herd begins.
  List<Ref<Animals>> animals;
  Ref<AutoGenerate> insideTrackAutoGenerate;
  List<Ref<AutoGenerate>> outsideTrackAutoGenerate;
  int animalsToMoveHorn = 0, animalsToMoveFlame = 0, animalsToMoveBomb = 0;
  Ref<Actor> playerWithFlameStick;
  Ref<SceneObject> flameStick, cracker;  // in the player's hand
  Ref<SceneObject> burst;                // what becomes of a cracker
  Ref<VirtualCamera> characterView, crackersView, overallView;
  Ref<SceneObject> overallViewEnd;  // to which the overall view glides past the herd

  // In the cab.
  Ref<SceneObject> cab;
  Ref<Actor> hero, rajiv;
  Ref<VirtualCamera> playerRajivView;

  // On the screen.
  Ref<SceneObject> canvasAnimalCrossing;
  Ref<BarFillSystem> barFillSystem;
  Ref<HornButton> horn;

  Ref<SoundSource> elephantNoise, puchAudioSource, torchAudioSource, crackerAudioSource;
  Ref<Phrase> rajivKarthickPhrase, warningPhrase, hornWarning, flameWarning, rajivKarthickInsideCabinPhrase,
      crakersWarning, rajivCabinPhrase;

  stage::Milestone herd;
  List<Vector3> insideTrackPoints, outsideTrackPoints;         // free places to stand
  List<Ref<Animals>> animalsInsideTrack, animalsOutsideTrack;  // the second have been driven off

  Sequence StartEvent() override;
  Sequence EndEvents();  // gives the view back and ends the story, whatever is playing. The game does not use it

  DESCRIBED(AnimalCrossingEvent)

 protected:
  void onFrame() override;

 private:
  void enter(AnimalCrossingEventState state) { eventState = static_cast<int>(state); }
  bool isIn(AnimalCrossingEventState state) const { return eventState == static_cast<int>(state); }

  Sequence talkInCab(Ref<Phrase> phrase);
  Sequence LeaveStation(float distance);
  void SpawnAnimals();
  void aimPastRadio(Vector3 elephants);
  Sequence StopTrain();
  Sequence MoveAnimals();
  Sequence ShowAnimals();

  // One of the three ways to drive them off: until the bar is full.
  void showBar(AnimalCrossingEventState action, int animalsToMove);
  void hideBar();
  Sequence fillBar();
  void CommonMove(int count);
  Sequence HornAction();
  Sequence FlameAction();
  Sequence BombAction();
  Sequence PlayAnimation();
  Sequence PlayParticle();

  int driven_ = 0;  // animals of the present action
};
