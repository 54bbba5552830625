#include "missions/inauguration/InaugurationEvent.h"

#include "events/help/HelpController.h"
#include "missions/filming/CameraFlash.h"
#include "platform/interface/Control.h"
#include "platform/motion/Tween.h"
#include "platform/sound/SoundSource.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/HornButton.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/loading/LoadRouteAssets.h"
#include "trip/loading/StationAssets.h"

DESCRIPTION(InaugurationEvent, StoryEvent, ministerObj, player, spgGaurd, inagurationCameraPan, ministerCamera,
            cabCamera, press, arrival, ministerOut, prologuePhoneCall, ministerSpeech, ministerMedal, ministerEndSpeech,
            ministerHornStart, ministerHornPressed, ministerWiperOn, ministerWiperOff, ministerHeadLightOn,
            ministerHeadLightOff, ministerFinalSpeech, clappingAudio, crowd, cameraClick)

using namespace stage;

namespace {

constexpr float pan = 4, look = 1.5f;  // seconds that a camera moves, and that it stays

bool isOn(const CabObject& control) { return cab().settings().switchedOn.contains(control._itemCategory); }
void deckStation() {
  for (const Ref<AssetDetail>& station : scenery()->essentials->findAllBelow<AssetDetail>())
    for (const Ref<SceneObject>& decoration : station->stationDecorations) decoration->setActive(true);
}
void toggle(const Ref<CabObject>& control) { cab().ComponentControlAccessPurchased(control, false, -1); }

}  // namespace

Sequence InaugurationEvent::StartEvent() {
  co_await begin();
  deckStation();
  train().engine->DecarationStatus(true, true);
  train().currentCoach->DecarationStatus(true, true);
  co_await talk(prologuePhoneCall);
  co_await holdCeremony();

  EngineStartDoorControl();
  co_await waitWithoutHud(hasPath);
  seatInCab(player, ministerObj);
  ministerObj->act("sit and look about");
  spgGaurd->takePlace(cabin()->child("guest_1"));
  strikeSet();
  showHud(true);
  offerLevers();
  cameras().cameraCanvasContainer->setEnabled(false);  // nobody leaves a guest alone in the cab
  showView(static_cast<int>(CameraPermitType::Driver));
  objectives().ObjectiveDisplay(_objectiveData[0]);
  co_await drivenUntil(isMoving);
  objectives().ObjectiveCompleted();
  co_await ride();

  objectives().ObjectiveCompleted();
  showHud(false);
  showCrew(false);
  set = arrival;
  stageAtPlatform();
  crowd->play();
  clappingAudio->play();
  const SequenceHandle pictures = start(takePictures());
  film(ministerOut);
  co_await roll(ministerOut, pan);
  co_await seconds(look);
  pictures.stop();
  clappingAudio->stop();
  crowd->stop();
  showReport(true);
}

Sequence InaugurationEvent::holdCeremony() {
  clappingAudio->volume *= effectsSlider();
  crowd->volume *= effectsSlider();
  cameraClick->volume *= effectsSlider();
  stageAtPlatform();
  crowd->play();
  const SequenceHandle pictures = start(takePictures());
  film(inagurationCameraPan);
  co_await roll(inagurationCameraPan, pan);
  co_await seconds(look);
  film(ministerCamera);
  co_await roll(ministerCamera, pan);
  pictures.stop();
  co_await talk(ministerSpeech);

  start(ClapAnimation());
  co_await player->walkUpTo(ministerObj);
  ministerObj->act("hand over");
  co_await seconds(2);
  cameraClick->play();
  press->picture = true;
  co_await talk(ministerMedal);
  co_await ClapAnimation();
  co_await talk(ministerEndSpeech);
  crowd->stop();
}

Sequence InaugurationEvent::ClapAnimation() {
  const auto everybody = [&](const char* motion) {
    for (const Ref<Actor>& guest : set->findAllBelow<Actor>())
      if (guest != ministerObj && guest != player && guest != spgGaurd) guest->act(motion);
  };
  everybody("clap");
  clappingAudio->play();
  co_await seconds(3);
  everybody("idle");
  clappingAudio->stop();
}

Sequence InaugurationEvent::takePictures() {
  for (;; co_await seconds(rng().real(0.15f, 1))) cameraClick->play();
}

// The ride ------------------------------------------------------------------------------------------------------------

Sequence InaugurationEvent::ride() {
  using enum CabItemCategory;
  distance = toStation();
  const auto covered = [this](float share) { return distance - toStation() > share * distance; };
  cab().cabButtonClickedDelegate.add(this, &InaugurationEvent::CabObjectClicked);

  co_await drivenUntil([&] { return covered(0.05f); });
  co_await talkOverRadio(ministerHornStart);
  co_await soundHorn();
  co_await drivenUntil([&] { return covered(0.25f); });
  co_await playWith(wiper, ministerWiperOn, ministerWiperOff, 1, 0.4f);
  co_await drivenUntil([&] { return covered(0.55f); });
  co_await playWith(headLight, ministerHeadLightOn, ministerHeadLightOff, 2, 0.7f);
  co_await drivenUntil([&] { return covered(0.85f) || hasArrived(); });
  co_await talkOverRadio(ministerFinalSpeech);

  objectives().ObjectiveDisplay(_objectiveData[3]);
  co_await drivenUntil([] { return hasArrived() || mustBrakeForStop(); });
  if (!hasArrived()) AutoBreakApplied(false);
  co_await until([] { return hasArrived(); });
}

Sequence InaugurationEvent::soundHorn() {
  const Ref<HornButton> horn = hub().FindCabObject(CabItemCategory::horn)->object().findBelow<HornButton>();
  horn->OnPointerDown();
  co_await filmCab(cabCamera, 3);
  SequenceHandle remark = start(talkOverRadio(ministerHornPressed));
  co_await seconds(0.5f);
  horn->OnPointerUp();
  co_await remark;
}

Sequence InaugurationEvent::playWith(CabItemCategory control, Ref<Phrase> before, Ref<Phrase> after, int objective,
                                     float share) {
  co_await talkOverRadio(before);
  const Ref<CabObject> touched = hub().FindCabObject(control);
  if (!isOn(*touched)) toggle(touched);
  objectives().ObjectiveDisplay(_objectiveData[objective]);
  cabObject = touched;
  co_await talkOverRadio(after);
  if (cabObject) hints().StartClickAnimation(touched->cabButton[0]->object());  // the hand has pointed at the reply
  co_await drivenUntil([&] { return !cabObject || distance - toStation() > share * distance; });
  if (!cabObject) co_return;
  hints().StopClickAnimation();
  toggle(std::exchange(cabObject, nullptr));
  objectives().ObjectiveFailed();
}

Sequence InaugurationEvent::IndicateCabObject(Ref<CabObject> control) {
  constexpr int pulses = 5;
  while (control->_status == CabObject::status::on) {
    co_await seconds(1.5f);
    for (int step = 0; step < 2 * pulses; ++step) {
      scaleTo(&control->object(), step % 2 ? 1 : 1.2f, 0.5f);
      co_await seconds(1);  // half of it at rest
    }
  }
}

// Whoever switches on something else has understood the game, too. That is then what has to be off in the end.
void InaugurationEvent::CabObjectClicked(Ref<CabObject> control, bool isClicked) {
  if (!isClicked || !cabObject) return;
  if (!isOn(*control) && control != cabObject) return;
  cabObject = isOn(*control) ? control : nullptr;
  hints().StopClickAnimation();
  objectives().ObjectiveCompleted();
}
