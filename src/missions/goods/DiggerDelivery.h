// Diggers for the works. Two of them climb a ramp onto the last flat wagon while people talk; the others are on board
// already. At the other end they leave backwards.
#pragma once

#include "missions/goods/GoodsMission.h"

namespace platform {
class SoundSource;
class Timeline;
}  // namespace platform

// The loading set: authored about the middle of the wagon onto which its machines drive, with the train along z.
class JCBItemController : public Component {
 public:
  Ref<Timeline> _sequenceTimeline;          // the machines drive aboard
  List<Ref<VirtualCamera>> allCameras;      // the first shows the loading and the unloading
  Ref<VirtualCamera> lorryRamp, lorryTour;  // on tracks along the loaded train
  Ref<SceneObject> ramp;                    // hidden while the train runs

  DESCRIBED(JCBItemController)
};

class DiggerDelivery : public GoodsMission {
 public:
  enum State { EventStart, JCBConversationStart, StartGamePlay, StationReached, ConversationEnd };

  Ref<SceneObject> _jcbsOnCompartment;  // a parked digger, for the wagons in front
  Ref<SceneObject> JcbONTrackParent;    // the loading set
  Ref<Phrase> phraseDeliverJCBT, phraseDeliveredJCBT;

  DESCRIBED(DiggerDelivery)

 protected:
  Sequence load(int parked);                                // so many diggers are on board already
  Sequence tour(Ref<VirtualCamera> camera, float seconds);  // along the loaded train
  Sequence unload();                                        // with the last talk

  Ref<JCBItemController> loading_;

 private:
  void viewFromPlatform();
  Sequence driveOff();

  bool isMirrored_ = false;
};

// From the works to Surat, past cameras beside the line.
class FactoryToSurat : public DiggerDelivery {
 public:
  Ref<SoundSource> playBg;  // from the loading on

  Sequence StartEvent() override;

  DESCRIBED(FactoryToSurat)
};

// To the quarry. The train first comes to the ramp by itself.
class DeliverJCBToQuaryEvent : public DiggerDelivery {
 public:
  float loadingPoint = 20;  // metres ahead of where the trip begins

  Sequence StartEvent() override;

  DESCRIBED(DeliverJCBToQuaryEvent)
};
