// The quarry's first load for the cement works. The train creeps under the chute; two wagons are filled before the
// player's eyes. Then it leaves by itself, and the player takes over.
#pragma once

#include "missions/goods/GoodsMission.h"

namespace platform {
class ParticleEmitter;
class SoundSource;
class Timeline;
}  // namespace platform

class FirstdeliveryQuarryToCementFactory : public GoodsMission {
 public:
  enum State { EventStart, Phrase_Start, StartTrip, StationReached, EventFinished };

  float loadingPoint = 22;                // metres ahead of where the trip begins
  Ref<SceneObject> CalciteOnCompartment;  // one wagon's load
  Ref<SceneObject> Cement_loading;        // the chute, authored about the middle of the track
  Ref<ParticleEmitter> pouring;
  Ref<VirtualCamera> cementFactoryViewer;  // on a track over the works, where the train arrives
  Ref<VirtualCamera> fillingViewer;        // at the chute
  Ref<CanvasGroup> hiddenPanel;            // tells that the player takes over
  Ref<Image> fadeItem;                     // dims the picture behind it
  Ref<Phrase> phraseDeliverQuarry, phraseFinished;
  Ref<SoundSource> playBg, sandSound;

  Sequence StartEvent() override;

  DESCRIBED(FirstdeliveryQuarryToCementFactory)

 private:
  void stageBesideChute();
  Sequence MakeTrainMove();  // under the chute while they talk, and from wagon to wagon
  Sequence fill(Ref<SceneObject> load);
  Sequence leaveByItself();
  Sequence showWorks();
  Sequence ImageColor(float from, float to) const;
};
