// A suit that is far too large, and a tailor who closes soon: the telephone rings, a courier brings a parcel to the
// engine, and the train has to reach the next station in time.
#pragma once

#include "missions/StoryEvent.h"

class PackageDeliveryEvent : public StoryEvent {
 public:
  enum PackageDeliveryState {
    None,
    PhoneRing,
    ConversationEnd,
    State_DeliveryMoveToPlayer,
    deliverPersonMoved,
    packageGiven,
    engineStart,
    stationReached,
    inagurationSuitDelivered,
    levelFailed
  };

  Ref<SoundSource> phoneRingSound;
  Ref<Phrase> conversion_PhoneRing, conversion_Player_LocoPilot, packageDelivery, inagurationSuit;  // as they are said
  Ref<Actor> deliveryPerson, player, locoPilot;
  Ref<VirtualCamera> deliveryPersonCamera, playerCameraView;
  Ref<SceneObject> tailors;    // the set in Palwal
  float countDownTimer = 120;  // seconds: about 1.3 times what an ordinary driver needs

  Sequence StartEvent() override;

  DESCRIBED(PackageDeliveryEvent)

 private:
  Sequence takeParcel();
};
