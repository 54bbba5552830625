#include "missions/elephants/AnimalCrossingEvent.h"

#include "core/utilities/CommonFunctions.h"
#include "events/help/HelpController.h"
#include "missions/elephants/BarFillSystem.h"
#include "platform/motion/Animator.h"
#include "platform/space/NavAgent.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/HornButton.h"
#include "presentation/sound/TripVolumes.h"
#include "stations/people/AutoGenerate.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/hud/TextController.h"

DESCRIPTION(AnimalCrossingEvent, StoryEvent, animals, insideTrackAutoGenerate, outsideTrackAutoGenerate,
            animalsToMoveHorn, animalsToMoveFlame, animalsToMoveBomb, playerWithFlameStick, flameStick, cracker, burst,
            characterView, crackersView, overallView, overallViewEnd, cab, hero, rajiv, playerRajivView,
            canvasAnimalCrossing, barFillSystem, horn, elephantNoise, puchAudioSource, torchAudioSource,
            crackerAudioSource, rajivKarthickPhrase, warningPhrase, hornWarning, flameWarning,
            rajivKarthickInsideCabinPhrase, crakersWarning, rajivCabinPhrase)

using namespace stage;
using enum AnimalCrossingEventState;

namespace {

// Metres.
constexpr float nearestHerd = 620, farthestHerd = 900;
constexpr float lookOut = 320;
constexpr float inSight = 150;      // of the herd: the train is stopped from here on
constexpr float standsBefore = 13;  // where it stands in the end
constexpr float clearOfMasts = 11, behindMiddle = 4.5f;  // so that no mast hides an elephant
constexpr float walkableLength = 70, walkableWidth = 14;
constexpr float clearOfTrains = 2.2f;  // from the middle of the track

constexpr float creeping = 40, underWay = 15;  // km/h
constexpr float patience = 25;                 // seconds until somebody else holds the button

}  // namespace

Sequence AnimalCrossingEvent::StartEvent() {
  co_await begin();
  recordStep("Start");
  hud().leftUp->alpha = hud().stationParent->alpha = 0;
  for (const Ref<SoundSource>& sound : {elephantNoise, puchAudioSource, torchAudioSource, crackerAudioSource})
    sound->volume *= effectsSlider();

  // Two in a cab.
  const Ref<SceneObject> cabin = train().engine->trainModel[0]->object().child("model/cabin");
  cab->setParent(cabin, Keep::local);
  cab->setActive(true);
  seatInCab(hero, rajiv);
  recordStep("Rajiv Player Message");
  start(warmUp());  // with the cab's lamp on, one sees who talks
  co_await talkInCab(rajivKarthickPhrase);
  cab->child("lamp")->setActive(false);

  // Out of the station.
  recordStep("Engine Start");
  co_await until(hasPath);
  recordStep("Path Found");
  showHud(true);
  objectives().ObjectiveDisplay(_objectiveData[0]);
  const float distance = toStation();
  start(LeaveStation(distance));
  recordStep("Train Leave Station Message");
  co_await drivenUntil([] { return speed() >= 0.1f; });
  showOrbitView();
  recordStep("Warning Phrase");
  co_await talk(warningPhrase);
  closeWalkieTalkie();

  // The herd comes onto the line.
  co_await drivenUntil([=] { return distance - toStation() > distance * 0.05f; });
  SpawnAnimals();
  recordStep("Spawn Animal");
  co_await drivenUntil([this] { return herd.ahead() <= lookOut; });
  showView(static_cast<int>(CameraPermitType::Dashboard));  // from the outside nobody sees what stands ahead
  co_await drivenUntil([this] { return herd.ahead() <= inSight; });
  start(MoveAnimals());
  co_await StopTrain();
  co_await until([this] { return !isIn(State_ShowAnimals); });
  recordStep("Horn Warning Message");
  co_await talk(hornWarning);
  closeWalkieTalkie();
  recordStep("Horn Action Start");
  co_await HornAction();
  recordStep("Horn Action Done");

  recordStep("Flame Warning Message");
  co_await talk(flameWarning);
  closeWalkieTalkie();
  elephantNoise->stop();
  recordStep("Rajivi Karthick Message");
  co_await talkInCab(rajivKarthickInsideCabinPhrase);
  recordStep("Flame Action Start");
  co_await FlameAction();
  recordStep("Flame Action End");

  recordStep("Cracker Warning Message");
  co_await talk(crakersWarning);
  closeWalkieTalkie();
  recordStep("Cracker Action Start");
  co_await BombAction();
  recordStep("Cracker Action End");

  // They have earned a fist.
  objectives().ObjectiveDisplay(_objectiveData[4]);
  recordStep("Rajiv Cabin Final Message");
  co_await talkInCab(rajivCabinPhrase);
  puchAudioSource->play();
  objectives().ObjectiveCompleted();
  recordStep("karthi Puch Rajiv");
  const auto isOffTheLine = [](const Ref<Animals>& animal) {
    return std::abs(animal->object().parent()->toLocal(animal->object().position()).x) > clearOfTrains;
  };
  // Two that were in each other's way may both have given up. Whoever has the shorter way goes first.
  co_await until([&] {
    List<Ref<Animals>> late = animals;
    std::erase_if(late, isOffTheLine);
    if (!late.empty()) (*std::ranges::min_element(late, {}, &Animals::toOutside))->walkOn();
    return late.empty();
  });
  showOrbitView();
  set->setParent(tripRoot());  // they go on eating beside the line
  const SequenceHandle departure = start(driveAt(creeping));
  co_await until([] { return speed() >= underWay; });
  departure.stop();
  recordStep("Success");
  showReport(true);
}

void AnimalCrossingEvent::onFrame() {}  // whoever sits or waves a torch does not gesture

Sequence AnimalCrossingEvent::EndEvents() {
  co_await nextFrame;
  removeCutsceneRig();
  EndEvent();
}

Sequence AnimalCrossingEvent::talkInCab(Ref<Phrase> phrase) {
  showHud(false);
  showOrbitView();  // from within, one would not see them
  placeCutsceneRig();
  film(playerRajivView);
  hero->lookAt(rajiv->object());
  rajiv->lookAt(hero->object());
  co_await talk(phrase);
  removeCutsceneRig();
}

Sequence AnimalCrossingEvent::LeaveStation(float distance) {
  co_await until([=] { return distance - toStation() > distance * 0.005f; });
  objectives().ObjectiveCompleted();
}

// The herd ------------------------------------------------------------------------------------------------------------

void AnimalCrossingEvent::SpawnAnimals() {
  const float ahead = betweenMasts(levelGroundAhead(nearestHerd, farthestHerd), clearOfMasts) - behindMiddle;
  herd = Milestone(ahead);
  placeAlongPath(*set, ahead);
  aimPastRadio(overallView->lookAt->position());
  makeWalkable(*set, ahead, walkableLength, walkableWidth);
  set->setActive(true);
  playerWithFlameStick->object().setActive(false);

  insideTrackAutoGenerate->Init();
  insideTrackPoints = insideTrackAutoGenerate->GetIdlePositions({});
  outsideTrackPoints = {};
  for (const Ref<AutoGenerate>& grid : outsideTrackAutoGenerate) {
    grid->Init();
    outsideTrackPoints.addAll(grid->GetIdlePositions({}));
  }
  CommonFunctions::Randomize(insideTrackPoints);
  CommonFunctions::Randomize(outsideTrackPoints);

  animalsInsideTrack = animals;
  animalsOutsideTrack = {};
  for (const Ref<Animals>& animal : animals) {
    animal->occupiedPosition = insideTrackPoints.takeFirst();
    animal->object().setPosition(animal->occupiedPosition);
    animal->object().setRotation(rotationOf({0, static_cast<float>(rng().integer(0, 360)), 0}));
    animal->agent->setEnabled(true);
    animal->isAnimalRunning = true;
    start(animal->StartAnimation());
  }
  enter(State_StopTrain);
}

// The radio's panel fills the lower left of the picture, so that whom it speaks of has to stand above it and to its
// right, on whichever side of the line the camera is.
void AnimalCrossingEvent::aimPastRadio(Vector3 elephants) {
  constexpr float aside = 0.14f, below = 0.08f;  // of the way to them
  const Vector3 way = elephants - overallViewEnd->position();
  overallView->lookAt->setPosition(elephants + Vector3{-way.z, 0, way.x} * aside - Vector3{0, below * length(way), 0});
}

// The nearer it comes, the harder it brakes. Who has stopped too far off is taken closer.
Sequence AnimalCrossingEvent::StopTrain() {
  co_await until([this] {
    const int distance = truncated(herd.ahead() - 20), now = truncated(speed());
    return speed() <= 0 || distance < now;
  });
  showHud(false);
  enter(State_ShowAnimals);
  recordStep("Show Animal");
  elephantNoise->play();
  showOrbitView();
  start(ShowAnimals());
  co_await driveTo(Milestone(herd.ahead() - standsBefore), std::max(speed(), creeping));
}

// They mill about while they block the line. The last one stands and thinks.
Sequence AnimalCrossingEvent::MoveAnimals() {
  for (; animalsInsideTrack.count() > 1; co_await seconds(5)) {
    const List<Ref<Animals>> herdNow = animalsInsideTrack;
    for (const Ref<Animals>& animal : herdNow) {
      const bool wantsTo = animal->isAnimalRunning && rng().integer(0, 10) >= 7;
      if (wantsTo && !insideTrackPoints.empty() && animalsInsideTrack.contains(animal)) {
        const Vector3 place = insideTrackPoints.takeFirst();
        insideTrackPoints.add(std::exchange(animal->occupiedPosition, place));
        start(animal->MoveToPosition(place));
      }
      co_await nextFrame;
    }
  }
}

Sequence AnimalCrossingEvent::ShowAnimals() {
  placeCutsceneRig();
  film(overallView);
  co_await glide(overallView, overallViewEnd, 10);
  enter(State_HornWarning);
}

// Driving them off ----------------------------------------------------------------------------------------------------

void AnimalCrossingEvent::CommonMove(int count) {
  driven_ = count;
  for (int sent = 1; sent <= count && !animalsInsideTrack.empty(); ++sent) {
    const Ref<Animals> animal = animalsInsideTrack.takeFirst();
    const float minPer = std::nearbyint(100.0f / static_cast<float>(count) * 0.5f * static_cast<float>(sent));
    animal->StartMoving(this, minPer, animal->occupiedPosition, outsideTrackPoints.takeFirst());
    animalsOutsideTrack.add(animal);
  }
}

void AnimalCrossingEvent::showBar(AnimalCrossingEventState action, int animalsToMove) {
  enter(action);
  showHud(false);
  canvasAnimalCrossing->setActive(true);
  barFillSystem->ChangeBarColor(action);
  barFillSystem->Reset();
  CommonMove(animalsToMove);
  hints().StartClickAnimation(barFillSystem->barPressBtn->object());
}

// Holds the button for a player who does not.
Sequence AnimalCrossingEvent::fillBar() {
  for (float idle = 0; barFillSystem->currentPercentage < 100; co_await nextFrame) {
    if (barFillSystem->currentPercentage > 10) hints().StopClickAnimation();
    idle = barFillSystem->IsAnimationPlay ? 0 : idle + frameTime();
    if (idle > patience) barFillSystem->OnClickBarFillButton();
  }
}

void AnimalCrossingEvent::hideBar() {
  barFillSystem->StopAllBarFunction();
  hints().StopClickAnimation();
  for (int i = 1; i <= driven_; ++i) animalsOutsideTrack[animalsOutsideTrack.count() - i]->StopMoving();
  canvasAnimalCrossing->setActive(false);
  const bool isCut = VirtualCamera::chosen() != overallView;
  if (isCut && !animalsInsideTrack.empty()) aimPastRadio(animalsInsideTrack[0]->occupiedPosition);
  film(overallView);
  objectives().ObjectiveCompleted();
}

Sequence AnimalCrossingEvent::HornAction() {
  objectives().ObjectiveDisplay(_objectiveData[1]);
  showBar(State_HornAction, animalsToMoveHorn);
  const SequenceHandle filling = start(fillBar());
  for (; filling.running(); co_await nextFrame)
    barFillSystem->IsAnimationPlay ? horn->OnPointerDown() : horn->OnPointerUp();
  horn->OnPointerUp();
  hideBar();
  co_await seconds(4);
  enter(State_FlameWarning);
}

Sequence AnimalCrossingEvent::FlameAction() {
  placeCutsceneRig();
  playerWithFlameStick->object().setActive(true);
  showCrew(false);
  film(characterView);
  objectives().ObjectiveDisplay(_objectiveData[2]);
  showBar(State_FlameAction, animalsToMoveFlame);
  const SequenceHandle filling = start(fillBar());
  co_await until([this] { return barFillSystem->currentPercentage > 0; });
  flameStick->setActive(true);
  torchAudioSource->play();
  for (bool isWaving = false; filling.running(); co_await nextFrame) {
    if (barFillSystem->IsAnimationPlay == isWaving) continue;
    isWaving = !isWaving;
    playerWithFlameStick->act(isWaving ? "wave torch" : "idle");
  }
  torchAudioSource->stop();
  hideBar();
  co_await seconds(4);
  flameStick->setActive(false);
  enter(State_CrackersWarning);
}

Sequence AnimalCrossingEvent::BombAction() {
  playerWithFlameStick->act("idle");
  film(characterView);
  objectives().ObjectiveDisplay(_objectiveData[3]);
  showBar(State_CrackersAction, animalsToMoveBomb);
  SequenceHandle filling = start(fillBar());
  co_await until([this] { return barFillSystem->currentPercentage > 0; });
  start(PlayAnimation());
  co_await filling;
  hideBar();
  co_await seconds(4);
  removeCutsceneRig();
  playerWithFlameStick->object().setActive(false);
  showCrew(true);
  enter(State_RajivCabin);
}

Sequence AnimalCrossingEvent::PlayAnimation() {
  while (isIn(State_CrackersAction)) {
    co_await PlayParticle();
    co_await seconds(1);
    if (isIn(State_CrackersAction) && canvasAnimalCrossing->isActive()) film(crackersView);
  }
}

// One throw.
Sequence AnimalCrossingEvent::PlayParticle() {
  constexpr float release = 1.05f, flight = 1.05f;  // seconds
  constexpr float throwSpeed = 5, gravity = 9.81f;
  playerWithFlameStick->act("throw");
  cracker->setActive(true);
  co_await seconds(release);

  const Ref<SceneObject> hand = cracker->parent();
  const Vector3 rest = cracker->localPosition(), from = cracker->position();
  const Vector3 velocity = (playerWithFlameStick->object().forward() + Vector3{0, 1, 0}) * throwSpeed;
  cracker->setParent(object());
  for (float time = 0; time < flight; co_await nextFrame) {
    time += frameTime();
    cracker->setPosition(from + velocity * time - Vector3{0, gravity * time * time / 2, 0});
  }
  burst->setPosition(cracker->position());
  cracker->setActive(false);
  cracker->setParent(hand);
  cracker->setLocalPosition(rest);
  burst->setActive(true);
  crackerAudioSource->play();
  co_await seconds(1);
  burst->setActive(false);
}
