// The horns of a train: which ones it has, and how their parts follow one another.
#include "presentation/sound/TrainSoundManager.h"
#include "content/AllAssetManager.h"
#include "core/records/BuilderData.h"
#include "garage/TrainBuilderRequirements.h"
#include "garage/TrainElements.h"
#include "network/followers/TrainController.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/InGameAudioController.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trains/faults/TrainFaultsInfo.h"
#include "trip/InputController.h"

using namespace stage;

namespace {

// The values index HornSoundInfo::hornSoundInfo, so they must keep the order of that list. A
// shorter list means that the later parts do not exist.
enum HornPart { startPart, middlePart, endPart };

constexpr float restingVolume = 0.4f;  // of the horn slider
constexpr float hornReach = 200;
constexpr float rampSeconds = 0.5f;
// A start clip of 2 s gives way once its position has passed 0.4 s.
constexpr float startPartShare = 0.2f;  // of the start clip plays before the middle takes over
constexpr float aiHornSeconds = 2;

void load(SoundSource& source, const HornSoundInfo& horn, HornPart part) {
  source.clip = horn.hornSoundInfo[part].soundClip;
  source.loop = horn.hornSoundInfo[part].isLoop;
}

void loadStart(SoundSource& source, const HornSoundInfo& horn) {
  source.stop();  // the end part may still run, and in a coach soundHorn starts only a silent source
  load(source, horn, startPart);
  if (const Ref<InGameAudioController> mixers = hub().inGameAudioController)
    source.group = mixers->_audioHornMixerGroup;
}

// Leaves the volume at 0, from which the next adjustHorn ramps up again.
void cutOff(SoundSource& source) {
  if (!source.isPlaying()) return;
  source.volume = 0;
  source.stop();
}

// Plays the horn's end part, as loud as the horn was. One without that part falls silent.
void dieAway(SoundSource& source, const HornSoundInfo& horn) {
  const bool hasEnd = horn.hornSoundInfo.count() > endPart && horn.hornSoundInfo[endPart].soundClip;
  if (!hasEnd || !source.isPlaying()) return cutOff(source);
  // Only clip and loop flag change here; the volume stays as the last ramp left it.
  load(source, horn, endPart);
  source.play();
}

// The Driver category also holds views from outside the cab; these four count as exterior, so the
// horn is louder and lower there.
bool isInCab(const CameraController& cameras) {
  using enum CameraPermitType;
  const CameraPermitType view = cameras.currentallAngle;
  return cameras._category == CameraCategory::Driver && view != Front && view != Pantograph && view != ThreeQuarter &&
         view != Reverse;
}

}  // namespace

void TrainSoundManager::setUpHorns() {
  if (!engineSoundInfo) throw Error(object().path() + ": the engine has no \"EnginePower/EngineSoundObject\"");
  engineSoundInfo->object().setParent(object());
  engineSoundInfo->object().setLocalPosition({});
  // Has to come before StartSound and DoubleHornStartSound, which load what is chosen here. Other
  // trains skip it and get the engine's first horn in StartSound.
  if (trainController->isPlayer) chooseHorns();

  hornSound = engineSoundInfo->hornClip;
  doubleHornSound = engineSoundInfo->doubleHornClip;
  for (const Ref<SoundSource>& source : {hornSound, doubleHornSound}) {
    source->volume = hornSlider() * restingVolume;
    source->priority = 0;
    source->maxDistance = hornReach;
    if (trainController->isPlayer) source->dopplerLevel = 0;  // the view sets its pitch, whatever the speed
  }
  StartSound();
  DoubleHornStartSound();
}

void TrainSoundManager::chooseHorns() {
  // An engine set for the current stop goes before the plan's; an id of 0 or less means that the
  // stop sets none.
  const int ofStop = trip().currentStop().engineId;
  const int engineId = ofStop > 0 ? ofStop : plan().engine_id;
  const int chosen = MainController::builderData->GetBuilderData(engineId)->customizationSelection.hornSelection;
  const SceneObject& entry = MainController::allAssetManager->GetAssetFromID(engineId)->object();
  const HornType type = entry.find<TrainBuilderRequirements>()->hornRequirementData[chosen]._hornType;

  const List<HornSoundInfo>& horns = engineSoundInfo->hornSoundInfo;
  // In season a train gets a double horn whatever was selected. Its single horn is then entry 0,
  // and the double one is drawn at random from the menu in TrainElements, or from the engine's own
  // list where there is no such menu.
  if (type == HornType::Double || inSeason()) {
    const Ref<TrainElements> extras = object().parent()->find<TrainElements>();
    const List<HornSoundInfo>& menu = extras && !extras->hornSoundMenu.empty() ? extras->hornSoundMenu : horns;
    hornSoundInfo = horns[0];
    doubleHornSoundInfo = menu[rng().integer(1, horns.count())];
  } else {
    // The player's selection doubles as the index into the engine's horns. The empty double horn
    // makes DoubleHornStartSound do nothing.
    hornSoundInfo = horns[chosen];
    doubleHornSoundInfo = {};
  }
}

void TrainSoundManager::StartSound() {
  if (!trainController->isPlayer) hornSoundInfo = engineSoundInfo->hornSoundInfo[0];
  loadStart(*hornSound, hornSoundInfo);
}

void TrainSoundManager::DoubleHornStartSound() {
  if (trainController->isPlayer && !doubleHornSoundInfo.hornSoundInfo.empty())
    loadStart(*doubleHornSound, doubleHornSoundInfo);
}

// Runs twice for a horn with a middle part: first for the start part, with the status at First,
// then from SecondPart with the status at Middle. In a coach a source that already plays is
// neither restarted nor adjusted.
void TrainSoundManager::soundHorn(Ref<SoundSource> source, HornType hornType, HornSoundInfo info) {
  if (!source) return;
  const CameraController& cameras = *hub().cameraController;
  const bool inCoach = cameras._category == CameraCategory::Passenger;
  if (!inCoach || !source->isPlaying()) {
    adjustHorn(source, inCoach || isInCab(cameras));
    source->play();
  }
  TrainSoundDatas& horn = hornState(hornType);
  // The handle check keeps repeated calls during the start part from launching a second hand-over.
  if (horn.trainSoundStatus == TrainSoundStatus::First && !horn.secondSound)
    horn.secondSound = start(SecondPart(source, hornType, std::move(info)));
}

// A horn fault outranks the view. With the slider at 0.5 the target volume is 0.15 for a faulty
// horn, 0.25 inside and 0.45 outside.
void TrainSoundManager::adjustHorn(Ref<SoundSource> source, bool interior) {
  const bool faulty = MainController::trainFaultsInfo->IsAvailableIssue(FaultAffectedItem::Horn);
  source->pitch = faulty ? 0.3f : interior ? 1 : 0.8f;
  start(RampVolume(source, source->volume, hornSlider() * (faulty ? 0.3f : interior ? 0.5f : 0.9f)));
}

// A ramp always runs to its end, so that a short tap is still heard in the horn's end part.
Sequence TrainSoundManager::RampVolume(Ref<SoundSource> source, float from, float to) {
  // Also ends when the source is destroyed in the middle of a ramp.
  for (float share = 0; share < 1 && source;) {
    share = std::min(share + frameTime() / rampSeconds, 1.0f);
    // The cube makes the rise slow at first: after 0.25 s, half the time, the volume has covered
    // only 0.125 of the way.
    source->volume = blend(from, to, share * share * share);
    co_await nextFrame;
  }
}

// Source and info are taken by value because the sequence outlives the call that started it.
Sequence TrainSoundManager::SecondPart(Ref<SoundSource> source, HornType hornType, HornSoundInfo info) {
  if (info.hornSoundInfo.count() <= middlePart) co_return;
  while (source->isPlaying() && source->position() <= source->clip->length() * startPartShare) co_await nextFrame;
  // The status may have changed during the wait; once the horn is released, the middle part must
  // not start.
  if (TrainSoundDatas& horn = hornState(hornType); horn.trainSoundStatus == TrainSoundStatus::First) {
    // Without this stop, soundHorn would not play the middle part in a coach, since it leaves a
    // playing source alone there.
    source->stop();
    load(*source, info, middlePart);
    // Set before the call below, so that soundHorn does not start another SecondPart.
    horn.trainSoundStatus = TrainSoundStatus::Middle;
    soundHorn(source, hornType, info);
  }
  hornState(hornType).secondSound = nullptr;
}

void TrainSoundManager::StopHorn(Ref<SoundSource> source, HornType hornType, const HornSoundInfo& info) {
  TrainSoundDatas& horn = hornState(hornType);
  // The hand-over is stopped first, or it could load the middle part over the end part that
  // dieAway starts.
  std::exchange(horn.secondSound, nullptr).stop();
  dieAway(*source, info);
  horn.trainSoundStatus = TrainSoundStatus::idle;
}

void TrainSoundManager::AIsoundHorn() {
  if (active() && hornSound) start(AIHorn());
}

// Uses the start part alone, without SecondPart: the blast is cut at aiHornSeconds and goes over
// into the end part, if there is one.
Sequence TrainSoundManager::AIHorn() {
  cutOff(*hornSound);
  hornSoundInfo = engineSoundInfo->hornSoundInfo[0];
  load(*hornSound, hornSoundInfo, startPart);
  hornSound->pitch = 1;
  for (const Ref<SoundSource>& source : {hornSound, doubleHornSound})
    start(RampVolume(source, 0, hornSlider() * restingVolume));
  hornSound->play();
  co_await seconds(aiHornSeconds);
  dieAway(*hornSound, hornSoundInfo);
}
