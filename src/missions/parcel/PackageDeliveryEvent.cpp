#include "missions/parcel/PackageDeliveryEvent.h"

#include "platform/sound/SoundSource.h"
#include "presentation/sound/TripVolumes.h"

DESCRIPTION(PackageDeliveryEvent, StoryEvent, phoneRingSound, conversion_PhoneRing, conversion_Player_LocoPilot,
            packageDelivery, inagurationSuit, deliveryPerson, player, locoPilot, deliveryPersonCamera, playerCameraView,
            tailors, countDownTimer)

using namespace stage;

namespace {

constexpr float brakingMargin = 30;  // metres, on top of one for each km/h

}  // namespace

Sequence PackageDeliveryEvent::StartEvent() {
  co_await begin();
  co_await takeParcel();

  strikeSet();
  EngineStartDoorControl();
  co_await until(hasPath);
  seatInCab(player, locoPilot);
  showHud(true);
  co_await seconds(1);
  objectives().ObjectiveDisplay(_objectiveData[0]);
  eventState = engineStart;
  co_await race(countDownTimer, brakingMargin);
  if (isLate) co_return reportFailure();

  objectives().ObjectiveCompleted();
  co_await until(isCardGone);
  showHud(false);
  set = tailors;
  stageAtPlatform();
  eventState = stationReached;
  co_await talk(inagurationSuit);
  showReport(true);
}

Sequence PackageDeliveryEvent::takeParcel() {
  stageAtPlatform();
  film(playerCameraView);
  co_await talk(conversion_PhoneRing);
  phoneRingSound->volume *= effectsSlider();
  phoneRingSound->play();
  co_await until([this] { return !phoneRingSound->isPlaying(); });
  co_await talk(conversion_Player_LocoPilot);

  deliveryPerson->object().setActive(true);
  deliveryPerson->hold("parcel");
  film(deliveryPersonCamera);
  co_await deliveryPerson->walkUpTo(player);
  deliveryPerson->act("hold parcel");
  eventState = deliverPersonMoved;
  film(playerCameraView);
  co_await talk(packageDelivery);
}
