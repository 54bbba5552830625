#include "missions/parcel/PackageDeliveryEvent.h"

#include "platform/sound/SoundSource.h"
#include "presentation/sound/TripVolumes.h"
#include "stations/stops/StationStopController.h"
#include "trains/driver/PlayerTrainManager.h"

DESCRIPTION(PackageDeliveryEvent, StoryEvent, phoneRingSound, conversion_PhoneRing, conversion_Player_LocoPilot,
            packageDelivery, inagurationSuit, deliveryPerson, player, deliveryPersonCamera, playerCameraView,
            countDownTimer)

using namespace stage;

namespace {

constexpr float brakingMargin = 30;  // metres, on top of one for each km/h

}  // namespace

Sequence PackageDeliveryEvent::StartEvent() {
  start(EventBaseClass::StartEvent());
  co_await until(isCurtainUp);
  showHud(false);
  co_await takeParcel();

  strikeSet();
  EngineStartDoorControl();
  co_await until(hasPath);
  showHud(true);
  co_await seconds(1);
  objectives().ObjectiveDisplay(_objectiveData[0]);
  co_await drive();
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

Sequence PackageDeliveryEvent::drive() {
  eventState = engineStart;
  const SequenceHandle clock = start(countDown(countDownTimer));
  co_await until([&] { return !clock.running() || toStopPoint() < truncated(speed() + brakingMargin); });
  const bool isLate = !clock.running();
  AutoBreakApplied(false);
  co_await until([] { return speed() <= 1; });
  co_await seconds(0.5f);
  if (isLate || !clock.running()) {
    objectives().ObjectiveFailed();
    co_return showReport(false);
  }

  clock.stop();
  hideCountDown();
  objectives().ObjectiveCompleted();
  co_await until([] { return !objectives().completedAnim; });
  showHud(false);
  co_await talk(inagurationSuit);
  showReport(true);
}
