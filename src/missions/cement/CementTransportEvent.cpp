#include "missions/cement/CementTransportEvent.h"

#include "core/texts/Amounts.h"
#include "events/conversations/CommunicationManager.h"
#include "events/help/HelpController.h"
#include "missions/goods/GoodsTrain.h"
#include "network/cities/CityClass.h"
#include "network/cities/StationListClass.h"
#include "network/laying/PlacedPieces.h"
#include "platform/drawing/Renderer.h"
#include "platform/interface/Tweens.h"
#include "platform/motion/OverTime.h"
#include "platform/motion/Spline.h"
#include "platform/sound/SoundSource.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GamePlayTripData.h"
#include "trains/ai/AITrainManager.h"
#include "trip/Game.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/driver/PlayerTrainManager.h"
#include "ui/ScreenTools.h"

DESCRIPTION(CementTransportEvent, GoodsMission, yard, markerAhead, indicationMarker, parent, coachUpdate, coachDistance,
            minDistance, goodsCoach, coachMeter, _commonMeter, doorOpen, doorOpenBtnCanvas, woodPlank, sRampPosPoint,
            ePos, workers, ways, FCement, BCement, OFCement, OBCement, player, engineerAtWork, stationAngles,
            heroConversation, markerAngle, wholeWagon, doorOnly, cabAngle, damAngles, arrivals, atTheLine, aheadAngle,
            otherTrain, meetingPlace, heroEngineerPhrase, heroEngineerAgainPhrase, whileEngineerPhrase, nearDamPhrase,
            factoryAudio, endGameAudio, doorOpenAudio, rampAudio)

using namespace stage;

namespace {

constexpr int coachesToLoad = 2;
constexpr float lostFrom = 20;  // metres between the wagon and the line

// Metres. On a platform to the right, lorry and crane stand where the talk would be.
constexpr float roomForTalk = 6.5f;

constexpr float tourSeconds = 2.5f;    // for each camera
constexpr float wide = 50, near = 40;  // fields of view at the line

constexpr Vector3 overLine{0.2f, 2.2f, 0};  // the board's place in the yard
constexpr Vector3 aim{-0.5f, 0.75f, 0};  // beyond the wagons' doors, so that the HUD leaves them free

// While it exists, the engine moves at a walk, and the levers answer finely.
class WalkingPace {
 public:
  WalkingPace() {
    engine_->top_speed = PlayerTrainManager::maxspeed = kmh;
    engine_->max_power *= 2;
  }
  ~WalkingPace() {
    PlayerTrainManager::maxspeed = maxspeed_;
    if (!engine_) return;  // the trip is over
    engine_->top_speed = topSpeed_;
    engine_->max_power = power_;
  }

 private:
  static constexpr int kmh = 12;
  const Ref<EnginePowerCalculation> engine_ = driver().powerCalculator;
  const int topSpeed_ = engine_->top_speed, power_ = engine_->max_power, maxspeed_ = PlayerTrainManager::maxspeed;
};

void clearFurniture(Vector3 place) {
  constexpr float reach = 8;
  PlacedPieces::clear("models/station/", place, reach);
}

// Turns a camera in the cab so that somebody ahead stands right of the radio's panel.
Sequence keepBesideRadio(Ref<VirtualCamera> camera, Ref<SceneObject> person) {
  constexpr float aside = 7, nearBy = 5;  // degrees, metres
  SceneObject& eye = camera->object();
  for (; distance(eye.position(), person->position()) > nearBy; co_await nextFrame)
    eye.setRotation(lookRotation(person->position() - eye.position()) * rotationOf({0, -aside, 0}));
}

}  // namespace

Sequence CementTransportEvent::StartEvent() {
  co_await begin();
  recordStep("Start");
  stageAtPlatform();
  if (!isPlatformLeft()) set->setPosition(set->toWorld({0, 0, -roomForTalk}));
  layOutYard();
  const SequenceHandle engine = start(warmUp()), tour = start(AutoSwitchAngle());
  co_await waitWithoutHud([&] { return !engine.running() && !tour.running(); });
  recordStep("PathFound");

  eventState = State_HeroEngineerSpeech;
  const SequenceHandle views = start(StationAngleSwitch());
  co_await talk(heroEngineerPhrase);
  views.stop();
  PlacementPlayer();

  co_await RemainingCoachFill();
  if (eventState == State_End) co_return lose();
  co_await driveToDam();
  objectives().ObjectiveCompleted();
  co_await AutoSwitchDamAngle();
  recordStep("Success");
  showReport(true);
}

void CementTransportEvent::lose() {
  emergencyBrake();
  removeCutsceneRig();
  reportFailure();
}

// The loading place ---------------------------------------------------------------------------------------------------

void CementTransportEvent::layOutYard() {
  const bool isLeft = isPlatformLeft();
  const Ref<SceneObject> first = wagon(0);
  yard->setPosition(first->toWorld({0, 0, markerAhead}));
  yard->setRotation(first->rotation() * rotationOf({0, isLeft ? 180.0f : 0.0f, 0}));
  clearFurniture(yard->toWorld({2.85f, 0, 2}));
  clearPlatform();
  yard->setActive(true);
  parent->setActive(false);
  woodPlank->setActive(false);
  for (const Ref<SoundSource>& sound : {factoryAudio, doorOpenAudio, rampAudio}) sound->volume *= effectsSlider();
  factoryAudio->play();

  for (int i = 0; i < wagonCount() - 1; ++i) {
    coachController.add(goodsCoach->object().copy()->find<CoachController>());
    coachController.back()->fit(wagon(i), isLeft);
  }
}

Sequence CementTransportEvent::AutoSwitchAngle() {
  for (const Ref<VirtualCamera>& view : stationAngles) {
    film(view);
    co_await seconds(tourSeconds);
  }
}

// While Farida speaks of the yellow line, one sees it. The talk goes on, so each change goes through a moment of dark.
Sequence CementTransportEvent::StationAngleSwitch() {
  constexpr float dark = 0.1f, lineSeconds = 5;
  cutsceneController->fadeIn_out->fadeInDelegate.add(this, &CementTransportEvent::FadeInCamera);
  film(heroConversation);
  co_await until([] { return radio().speaker == CharacterName::playerSummer; });
  co_await until([] { return radio().speaker == CharacterName::engineer; });
  for (const auto& [view, time] : {std::pair(stationAngles.back(), lineSeconds), {heroConversation, 0.0f}}) {
    cutsceneController->fadeIn_out->FadeInOut(true, false);
    co_await seconds(dark);
    film(view);
    co_await seconds(time);
  }
}

void CementTransportEvent::FadeInCamera() {
  after(0.1f, this, [this] {
    if (cutsceneController) cutsceneController->fadeIn_out->FadeInOut(false, false);
  });
}

void CementTransportEvent::PlacementPlayer() {
  closeWalkieTalkie();
  strikeSet();
  clearPlatform();
  seatInCab(player, nullptr);
  engineerAtWork->object().setActive(true);
}

// Two wagons ----------------------------------------------------------------------------------------------------------

Sequence CementTransportEvent::RemainingCoachFill() {
  placeCutsceneRig().cutscensCanvas->setEnabled(false);  // its bars lie over the levers
  film(markerAngle);
  for (; coachStopCount < coachesToLoad; ++coachStopCount) {
    CoachController& coach = *coachController[coachStopCount];
    const bool isFirst = coachStopCount == 0;
    give(isFirst ? Park : SecondCoach);
    co_await CoachMovement();
    if (eventState == State_End) co_return;
    if (isFirst) settle(Park), give(OpenDoors);
    co_await DoorStatusController();
    if (isFirst) settle(OpenDoors), give(Sacks);
    WoodRampStatus(State_ShiftCementAgain);
    co_await until([this] { return eventState == State_ShiftCementAgain; });
    co_await ShiftCement();
    RampPlacement(true, State_ShiftedAgain);
    co_await until([this] { return eventState == State_ShiftedAgain; });
    settle(isFirst ? Sacks : SecondCoach);
    start(ShowCoachZoomIn_Out(false));
    doorOpenAudio->play();
    co_await coach.OpenCloseDoor();
    coach.showLoaded();
    _commonMeter->ChangeStatus();
    if (levers().isReverseImage) levers().FwdRevBtnFunc(false, 1, false);
  }
  CementLoadedRemaningCoach();
  ControlCanvasGroup(coachMeter, 0, false);
  removeCutsceneRig();
}

void CementTransportEvent::give(Objective objective) { objectives().ObjectiveDisplay(_objectiveData[objective]); }

// Quick hands settle an objective before its card has come.
void CementTransportEvent::settle(Objective objective) {
  if (objectives().objectiveData == _objectiveData[objective])
    objectives().ObjectiveCompleted();
  else
    objectives().ObjectiveCompleted(_objectiveData[objective]);
}

float CementTransportEvent::metresToMarker() const {
  return wagon(coachStopCount)->toLocal(indicationMarker->position()).z;
}

// Parks the wagon that is due, or loses it.
Sequence CementTransportEvent::CoachMovement() {
  eventState = State_MoveToMarkerAgainCoach;
  CoachController& coach = *coachController[coachStopCount];
  const WalkingPace pace;
  coach.ShowIndication();
  start(MarkerShow(true));
  parent->setActive(true);
  coachUpdate->text = formatText(screens::translated("Park Coach {0} Here"), {text(coachStopCount + 1)});
  ControlCanvasGroup(coachMeter, 1, false);
  showHud(true);
  offerLevers();
  cameras().cameraCanvasContainer->setEnabled(false);

  const auto isDecided = [this] {
    const float left = metresToMarker();
    if (std::abs(left) >= lostFrom) eventState = State_End;
    if (eventState == State_End) return true;
    showMarker(left);
    pointOutReverser(left);
    return !isMoving() && std::abs(left) < minDistance;
  };
  levers().hasToSetBack = true;  // this part points at the reverser by itself
  co_await drivenUntil(isDecided);
  levers().hasToSetBack = false;
  showHud(false);
  hints().StopClickAnimation();
  coach.StopIndication();
  parent->setActive(false);
  if (eventState == State_End) co_return;
  levers().ResetAllDataAfterStopped();  // nothing moves the wagon while people are in it
  levers().autoShaftMovement();
  start(MarkerShow(false));
  eventState = State_DoorOpenAgainCoach;
}

// The camera keeps the line and the wagon's door in the picture.
void CementTransportEvent::showMarker(float left) {
  constexpr Color before{0.976f, 0.741f, 0.235f}, there{0.38f, 0.87f, 0.72f}, behind{1, 0.5f, 0.42f};
  coachDistance->text = amounts::metres(std::abs(left), 1);
  coachDistance->color = std::abs(left) < minDistance ? there : left > 0 ? before : behind;
  const Vector3 line = indicationMarker->position(), wagon = stage::wagon(coachStopCount)->position();
  const float towardsCamera = std::min(yard->toLocal(wagon).z, 0.0f);
  const Vector3 besideHud{-0.13f * towardsCamera, 0, 0};  // or a line that is far behind the wagon lies under it
  markerAngle->lookAt->setPosition(blend(line, wagon, 0.5f) + yard->rotation() * (aim + besideHud));
  markerAngle->object().setPosition(yard->toWorld(wholeWagon->localPosition() + Vector3{0, 0, towardsCamera}));
  const Vector3 board = cutsceneController->cutsceneCamera->worldToScreen(yard->toWorld(overLine));
  parent->setPosition({board.x, board.y, 0});
}

// Who is past the line has to go back.
void CementTransportEvent::pointOutReverser(float left) {
  const bool isPast = left < -minDistance;
  const bool isBefore = left > minDistance;
  const bool isWrong = levers().isReverseImage ? isBefore : isPast;
  if (isPast && !levers().isReverseImage && isMoving() && !isWarning())
    warnOfSpeed(10, 0, "Too far. Stop, then reverse.");
  const bool points = isWrong && !isMoving();
  if (points == isPointing_) return;
  isPointing_ = points;
  if (points)
    hints().StartClickAnimation(cab().reverser->button->object());
  else
    hints().StopClickAnimation();
}

Sequence CementTransportEvent::DoorStatusController() {
  CoachController& coach = *coachController[coachStopCount];
  start(ShowCoachZoomIn_Out(true));
  ControlCanvasGroup(doorOpenBtnCanvas, 1, true);
  co_await untilPressed(doorOpen);
  ControlCanvasGroup(doorOpenBtnCanvas, 0, false);
  doorOpenAudio->play();
  co_await coach.OpenCloseDoor();
  eventState = State_RampPlacementAgain;
}

void CementTransportEvent::WoodRampStatus(CementTransportState cementTransportState) {
  RampPlacement(false, cementTransportState);
}

void CementTransportEvent::RampPlacement(bool isForward, CementTransportState cementTransportState) {
  if (!rampPlacement_.running()) rampPlacement_ = start(WoodRampPlacement(isForward, cementTransportState));
}

Sequence CementTransportEvent::WoodRampPlacement(bool isForward, CementTransportState cementTransportState) {
  const float time = isForward ? 1 : 1.5f;
  woodPlank->setParent(coachController[coachStopCount]->pos, Keep::local);
  woodPlank->setLocalRotation({});
  woodPlank->setActive(true);
  rampAudio->play();
  const Vector3 from = isForward ? ePos : sRampPosPoint, to = isForward ? sRampPosPoint : ePos;
  co_await overTime(time, [&](float share) { woodPlank->setLocalPosition(blend(from, to, share)); });
  if (isForward) {
    woodPlank->setActive(false);
    woodPlank->setParent(yard);  // the wagon leaves
  }
  eventState = cementTransportState;
}

// The second worker sets out while the first comes back.
Sequence CementTransportEvent::ShiftCement() {
  constexpr float apart = 5;  // seconds
  workerMovement = 0;
  ways->setPosition(coachController[coachStopCount]->object().position());
  for (const Ref<WorkerMovement>& worker : workers) {
    worker->start(worker->PeopleMovement());
    co_await seconds(apart);
  }
  co_await until([this] { return std::ranges::none_of(workers, &WorkerMovement::isProgress); });
}

Ref<Spline> CementTransportEvent::wayOf(bool isForward) const {
  const bool isFirstHalf = workerMovement < 6;
  return isForward ? isFirstHalf ? FCement : OFCement : isFirstHalf ? BCement : OBCement;
}

void CementTransportEvent::sacksArrived() { coachController[coachStopCount]->showSacks(workerMovement += 2); }
bool CementTransportEvent::needsSacks() const {
  return workerMovement < coachController[coachStopCount]->cementAssets.count();
}

void CementTransportEvent::CementLoadedRemaningCoach() {
  for (const Ref<CoachController>& coach : coachController) coach->showLoaded();
}

Sequence CementTransportEvent::MarkerShow(bool isShown) {
  constexpr float fadeSeconds = 2.5f;
  const Asset<Material> paint = indicationMarker->findBelow<Renderer>(Among::all)->ownMaterial();
  co_await overTime(fadeSeconds, [&](float share) { paint->setColor({1, 1, 1, isShown ? share : 1 - 0.5f * share}); });
}

Sequence CementTransportEvent::ShowCoachZoomIn_Out(bool isZoomed) {
  start(glide(markerAngle, isZoomed ? doorOnly : wholeWagon, 1));
  co_await overTime(
      1, [&](float share) { markerAngle->fieldOfView = blend(isZoomed ? wide : near, isZoomed ? near : wide, share); });
}

// To the dam ----------------------------------------------------------------------------------------------------------

Sequence CementTransportEvent::driveToDam() {
  constexpr float chat = 0.05f, people = 0.2f, bend = 0.7f;  // shares of the way
  engineerAtWork->emptyHands();
  engineerAtWork->takePlace(cabin()->child("guest_1"));
  engineerAtWork->act("hands on hips");
  eventState = State_ShiftedAgain;
  const float distance = toStation();
  placeAlongPath(*atTheLine, people * distance + 90);
  atTheLine->setActive(true);

  showOrbitView();
  beginDrive();
  give(Drive);
  const auto covers = [distance](float share) { return [=] { return distance - toStation() >= share * distance; }; };
  co_await drivenUntil(covers(chat));
  eventState = State_PlayerEngineer;
  yard->setActive(false);
  const SequenceHandle passing = start(filmPassing(20)), meeting = start(meetOtherTrain());
  start(filmCab(cabAngle, 7));
  co_await talkOverRadio(heroEngineerAgainPhrase);

  co_await drivenUntil(covers(people));
  start(filmCab(aheadAngle, 9));
  start(keepBesideRadio(aheadAngle, atTheLine->child("three")));
  co_await talkOverRadio(whileEngineerPhrase);

  co_await drivenUntil(covers(bend));
  co_await talkOverRadio(nearDamPhrase);

  co_await drivenUntil([] { return hasArrived() || mustBrakeForStop(); });
  if (!hasArrived()) AutoBreakApplied(false);
  co_await until(hasArrived);
  passing.stop();
  meeting.stop();
  eventState = State_StationReached;
}

Sequence CementTransportEvent::meetOtherTrain() {
  co_await sendTrain(otherTrain);
  co_await filmMeeting(comingTrain, meetingPlace);
}

// The two who have come stand between the last camera and the dam, on whichever platform the train has stopped. The
// station's hall would hide it.
void CementTransportEvent::lookAtDam() {
  constexpr float nearBy = 100;
  clearFurniture(arrivals->position());
  const List<Matrix> dams = PlacedPieces::copiesOf("models/landmarks/great_dam.glb");
  if (dams.empty()) return;
  const Vector3 way = dams[0].origin - arrivals->position();
  arrivals->setRotation(lookRotation({way.x, 0, way.z}));
  PlacedPieces::clear("models/landmarks/hall_dam.glb", arrivals->position(), nearBy);
  for (const Ref<Spline>& rail : arrivals->findAllBelow<Spline>(Among::all)) rail->refresh();
}

Sequence CementTransportEvent::AutoSwitchDamAngle() {
  constexpr float time = 7;
  endGameAudio->volume *= effectsSlider() / 2;
  endGameAudio->play();
  meetReceivers();
  showCrew(false);
  lookAtDam();
  for (const Ref<VirtualCamera>& view : damAngles) {
    film(view);
    co_await roll(view, time);
  }
  eventState = State_FinishedLevel;
}
