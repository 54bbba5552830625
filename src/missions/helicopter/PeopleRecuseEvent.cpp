#include "missions/helicopter/PeopleRecuseEvent.h"

#include "events/conversations/CommunicationManager.h"
#include "network/laying/PlacedPieces.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/interface/Control.h"
#include "platform/motion/OverTime.h"
#include "presentation/sound/TripVolumes.h"

DESCRIPTION(PeopleRecuseEvent, StoryEvent, player, playerendPos, playerHeadView, chopperPlayerView, howlingSound,
            phoneSound, tenseSound, chopperSound, valley, camp, campLength, campWidth, rescuePeopleCam,
            chopperPlayerOutsideView, chopperAgainPlayerView, chopperPlatformView, longShoot, downAngle, topAngleAgain,
            chopperRopeView, grabView, endAngle, playerStart, playerDestination, waiting, chopperObject, chopperView,
            topAngle, doorAngleBottom, raisingView, chopperFinalAngle, choppersAngle, playerSeat, playerSeatNearRope,
            peoplePosHeli, groundPeople, flamingParticles, emergencyAnim, controllerSimple, holdingPeople, target,
            resueObj, countDownTimer, doorOpen, grapPeople, ropeButton, doorOpenCanvas, grapPeopleCanvas,
            ropeMovementCanvas, _commonCanvas, barSystem, _commonMeter, khalid_Karthik, khalid_ShouldKarthik,
            chopper_Message, findingmessage, pilotRope, againRope, endGame, counted, playerDoorDestination,
            chopperPlayerInside)

using namespace stage;

namespace {

constexpr float rotorSpeed = 1200;  // degrees per second
// Of the course, per second.
constexpr float landingSpeed = 0.012f, climbingSpeed = 0.02f, cruisingSpeed = 0.035f;
constexpr float approachFrom = 0.45f, landingYaw = 0, outwardYaw = 180;
constexpr float ropeWidth = 0.02f;
constexpr Vector3 behindPlayer{-0.7f, 0.58f, 1.4f};  // in the valley, whichever platform he stands on
constexpr float missSeconds = 0.4f;                  // for which the pointer shows where it missed
constexpr float patience = 20;                       // seconds after which the crew does what the player leaves undone

}  // namespace

Sequence PeopleRecuseEvent::StartEvent() {
  co_await begin();
  recordStep("Start");
  pitchCamp();
  stageAtPlatform();

  eventState = State_PlayerMovement;
  co_await PeopleResuceCam();
  co_await callPlayer();
  co_await ChopperSequence();
  co_await climbAboard();
  recordStep("Take Off");
  co_await ChopperFlyAgain();
  co_await lowerRope();
  if (eventState == State_Failed) co_return lose();
  recordStep("Rope Down");
  co_await rescue();
  recordStep("All Aboard");
  co_await skippable(flyBack());
  co_await meetFarida();
  recordStep("Success");
  showReport(true);
}

void PeopleRecuseEvent::lose() {
  ropeButton->release();  // somebody may still hold it
  howlingSound->stop();
  start(fadeMusic(chopperSound, 0.15f));
  ControlCanvasGroup(ropeMovementCanvas, 0, false);
  ControlCanvasGroup(_commonCanvas, 0, false);
  reportFailure();
}

// The camp ------------------------------------------------------------------------------------------------------------

void PeopleRecuseEvent::pitchCamp() {
  const Matrix dam = PlacedPieces::copiesOf("models/landmarks/great_dam.glb")[0];
  valley->setPosition(dam.origin);
  valley->setRotation(lookRotation(dam.z));

  Terrain& land = *Terrain::all()[0];
  const auto onLand = [&](float along) { return camp->toWorld({along, 0, 0}) - land.object().position(); };
  land.lines.add(
      {.points = {onLand(-campLength / 2), onLand(campLength / 2)}, .width = campWidth, .slope = 8, .cover = "yard"});
  land.renew();
  valley->setActive(true);
  chopperObject->object().setActive(false);
  waiting->setActive(false);
  FlamingControl(true);
}

void PeopleRecuseEvent::FlamingControl(bool flamingStatus) {
  for (const Ref<ParticleEmitter>& flames : flamingParticles) flamingStatus ? flames->play() : flames->stop();
}

Sequence PeopleRecuseEvent::EmergencyAnim() {
  for (const Ref<SceneObject>& tent : emergencyAnim) {
    co_await seconds(1);
    tent->setActive(true);
  }
}

Sequence PeopleRecuseEvent::zoom(Ref<VirtualCamera> camera, float from, float to, float seconds) {
  co_await overTime(seconds, [&](float share) { camera->fieldOfView = blend(from, to, share); });
}

Sequence PeopleRecuseEvent::PeopleResuceCam() {
  howlingSound->volume = 0.45f * effectsSlider();
  howlingSound->play();
  film(rescuePeopleCam);
  co_await skippable(zoom(rescuePeopleCam, 80, 30, 6));
  howlingSound->stop();
}

// At the station ------------------------------------------------------------------------------------------------------

Sequence PeopleRecuseEvent::callPlayer() {
  film(playerHeadView);
  co_await player->walkTo(playerendPos);
  eventState = State_Kalid_Karthik;
  co_await answerPhone(phoneSound, player);
  co_await talk(khalid_Karthik);
  co_await talk(khalid_ShouldKarthik);
  player->emptyHands();
  player->act("idle");
}

Sequence PeopleRecuseEvent::ChopperSequence() {
  eventState = State_HelicopterFly;
  tenseSound->volume *= effectsSlider();
  tenseSound->play();
  chopperSound->volume *= effectsSlider();
  chopperSound->play();
  co_await skippable(land());
  chopperObject->hover(0, landingYaw);
}

Sequence PeopleRecuseEvent::land() {
  Follower& way = *chopperObject->helicopterSpline;
  way.position = approachFrom;
  way.forward = false;
  way.speed = cruisingSpeed;
  chopperObject->object().setActive(true);
  chopperObject->turnRotors(rotorSpeed);
  co_await nextFrame;  // in which it gets to the start of its course, and the camera with it
  film(chopperView);
  co_await until([&] { return way.position < 0.4f; });
  chopperPlayerView->object().setPosition(player->object().position() + valley->rotation() * behindPlayer);
  cut(chopperPlayerView, 0.16f);
  player->lookAt(chopperObject->object());
  player->turnTo(chopperObject->object().position());
  chopperObject->HeliCopter(5, landingSpeed);
  chopperObject->HeliCopterRotate(5, landingYaw);
  co_await until([&] { return way.position <= 0.075f; });
  film(chopperPlayerOutsideView);
  co_await until([&] { return way.position <= 0; });
}

Sequence PeopleRecuseEvent::climbAboard() {
  eventState = State_MovePlayer;
  film(chopperAgainPlayerView);
  player->lookAt(nullptr);
  player->takePlace(playerStart);
  co_await player->runTo(playerDestination);

  eventState = State_DoorOpen;
  objectives().ObjectiveDisplay(_objectiveData[0]);
  ControlCanvasGroup(doorOpenCanvas, 1, true);
  co_await untilPressed(doorOpen);
  ControlCanvasGroup(doorOpenCanvas, 0, false);
  co_await chopperObject->DoorOpenFun();
  objectives().ObjectiveCompleted();
  eventState = State_MoveDoorPlayer;

  co_await nextFrame;
  player->takePlace(playerSeat);
  player->act("sit");
  eventState = State_HelicopterFlyAgain;
}

// The flights ---------------------------------------------------------------------------------------------------------

Sequence PeopleRecuseEvent::flown(float position) {
  const Follower& way = *chopperObject->helicopterSpline;
  co_await until([&] { return way.forward ? way.position >= position : way.position <= position; });
}

void PeopleRecuseEvent::cut(const Ref<VirtualCamera>& camera, float position) {
  chopperObject->helicopterSpline->position = position;
  film(camera);
}

Sequence PeopleRecuseEvent::ChangeCameraAutomatically() {
  constexpr float viewSeconds = 5, arriving = 0.9f;  // of the course
  List<Ref<VirtualCamera>> unseen;
  while (chopperObject->helicopterSpline->position < arriving) {
    co_await seconds(viewSeconds);
    if (eventState == State_RopeAngle) co_return;
    if (unseen.empty()) unseen = choppersAngle;
    const int drawn = rng().integer(0, unseen.count());
    film(unseen[drawn]);
    unseen.removeAt(drawn);
  }
}

Sequence PeopleRecuseEvent::MovePlayerToDoor() {
  constexpr float time = 5;
  SceneObject& person = player->object();
  const Vector3 from = person.position();
  co_await overTime(time,
                    [&](float share) { person.setPosition(blend(from, playerDoorDestination->position(), share)); });
  person.setParent(playerDoorDestination);
  person.setLocalPosition({});
  person.setAngles({0, -90, 0});
  film(chopperPlayerInside);
  eventState = State_HelicopterFlyAgain;
}

// Over the radio. Its panel then leaves the view.
Sequence PeopleRecuseEvent::tell(Ref<Phrase> phrase) {
  say(phrase);
  co_await until([] { return !isQuiet(); });
  co_await until(isQuiet);
  co_await seconds(1);
  closeWalkieTalkie();
}

Sequence PeopleRecuseEvent::ChopperFlyAgain() {
  co_await skippable(flyOut());
  chopperObject->hover(1, outwardYaw);
  film(topAngleAgain);
  eventState = State_RopeAngle;
  co_await seconds(2);
}

Sequence PeopleRecuseEvent::flyOut() {
  Helicopter& chopper = *chopperObject;
  chopper.helicopterSpline->forward = true;
  chopper.helicopterSpline->speed = 0;
  chopper.HeliCopter(5, climbingSpeed);
  film(chopperPlatformView);
  co_await flown(0.05f);
  start(tell(chopper_Message));
  film(choppersAngle[2]);
  chopper.HeliCopterRotate(5, outwardYaw);
  chopper.HeliCopter(5, cruisingSpeed);
  co_await flown(0.13f);
  cut(chopperView, 0.2f);
  co_await flown(0.35f);
  film(choppersAngle[0]);
  co_await flown(0.5f);
  cut(longShoot, 0.6f);
  co_await flown(0.72f);
  cut(choppersAngle[1], 0.75f);
  co_await flown(0.82f);
  cut(downAngle, 0.9f);
  chopper.HeliCopter(5, climbingSpeed);
  co_await flown(1);
  film(topAngle);
  start(tell(findingmessage));
  co_await zoom(topAngle, 44, 24, 2.5f);
  co_await seconds(2);
}

Sequence PeopleRecuseEvent::flyBack() {
  Helicopter& chopper = *chopperObject;
  player->takePlace(playerSeat);
  player->act("sit");
  waiting->setActive(true);
  start(tell(endGame));
  chopper.helicopterSpline->forward = false;
  chopper.HeliCopter(5, cruisingSpeed);
  film(chopperFinalAngle);
  co_await flown(0.92f);
  film(downAngle);
  chopper.HeliCopterRotate(5, landingYaw);
  co_await flown(0.8f);
  cut(choppersAngle[0], 0.7f);
  co_await flown(0.6f);
  film(longShoot);
  co_await flown(0.5f);
  cut(choppersAngle[1], 0.4f);
  co_await flown(0.3f);
  cut(chopperPlatformView, 0.1f);
  chopper.HeliCopter(5, landingSpeed);
  co_await flown(0.02f);
  film(endAngle);
  co_await flown(0);
}

Sequence PeopleRecuseEvent::meetFarida() {
  chopperObject->hover(0, landingYaw);
  film(endAngle);
  radio().breakOff();  // whoever has skipped the flight has not heard it all
  start(fadeMusic(chopperSound, 0.15f));
  co_await seconds(1);
  set = waiting;
  co_await talk(counted);
  co_await seconds(1);
}

// The rope ------------------------------------------------------------------------------------------------------------

Sequence PeopleRecuseEvent::lowerRope() {
  closeWalkieTalkie();
  film(doorAngleBottom);
  co_await chopperObject->DoorBottomStatus(true);

  holdingPeople->setPosition(controllerSimple->whatTheRopeIsConnectedTo->position());
  holdingPeople->setActive(true);
  controllerSimple->ropeWidth = ropeWidth;
  player->takePlace(playerSeatNearRope);
  player->act("kneel");
  FlamingControl(false);
  start(EmergencyAnim());
  resueObj->setActive(true);
  film(chopperRopeView);
  howlingSound->play();

  objectives().ObjectiveDisplay(_objectiveData[1]);
  ControlCanvasGroup(_commonCanvas, 1, true);
  ControlCanvasGroup(ropeMovementCanvas, 1, true);
  start(tell(pilotRope));
  ropeButton->lowered.add(this, &PeopleRecuseEvent::offerGrab);
  ropeButton->raised.add(this, std::function([this] { start(RopeDown()); }));
  const SequenceHandle clock = start(countDown(countDownTimer));
  co_await until([&] { return ropeButton->isUp || !clock.running(); });
  eventState = clock.running() ? State_Grab : State_Failed;
  clock.stop();
  hideCountDown();
}

// Who does nothing has it done for them.
Sequence PeopleRecuseEvent::rescue() {
  objectives().ObjectiveCompleted();
  objectives().ObjectiveDisplay(_objectiveData[2]);
  grapPeople->pressed.add(this, &PeopleRecuseEvent::GrapPeople);
  Ref<Actor> before;
  for (float idle = 0; eventState == State_Grab; co_await nextFrame) {
    const bool isBusy = ropeButton->ropeMovement.running() || before != selectedPeople;
    before = selectedPeople;
    idle = isBusy ? 0 : idle + frameTime();
    if (idle > patience) help();
  }
  grapPeople->pressed.removeAll(this);
  co_await chopperObject->DoorBottomStatus(false);
}

void PeopleRecuseEvent::help() {
  if (selectedPeople || !ropeButton->isUp)
    ropeButton->press();
  else if (barSystem->currentHit == GrabStatus::grab)
    GrapPeople();
}

void PeopleRecuseEvent::offerGrab() {
  closeWalkieTalkie();  // its panel lies over the bar
  film(grabView);
  ControlCanvasGroup(ropeMovementCanvas, 0, false);
  ControlCanvasGroup(grapPeopleCanvas, 1, true);
  ControlCanvasGroup(barSystem->barSystemCanvas, 1, true);
  barSystem->Init();
}

// One person each time that the rope comes down, however often the button is tapped.
void PeopleRecuseEvent::GrapPeople() {
  if (!barSystem->canMove) return;
  if (barSystem->GetMarkerStatus() == GrabStatus::far) {
    start([this]() -> Sequence {
      co_await seconds(missSeconds);
      barSystem->Init();
    });
    return;
  }
  selectedPeople = groundPeople[peopleCount];
  barSystem->StopCheckMarker();
  ControlCanvasGroup(grapPeopleCanvas, 0, false);
  ControlCanvasGroup(barSystem->barSystemCanvas, 0, false);
  start(climbOn(selectedPeople));
}

Sequence PeopleRecuseEvent::climbOn(Ref<Actor> person) {
  co_await person->runTo(target);
  person->takePlace(target);
  person->act("sit");
  film(raisingView);
  ControlCanvasGroup(ropeMovementCanvas, 1, true);
}

Sequence PeopleRecuseEvent::RopeDown() {
  ControlCanvasGroup(ropeMovementCanvas, 0, false);
  co_await seconds(1);
  const Ref<Actor> person = std::exchange(selectedPeople, nullptr);
  person->takePlace(peoplePosHeli[peopleCount]);
  person->act("sit and look about");
  _commonMeter->ChangeStatus();
  ropeButton->startOver();
  if (++peopleCount < groundPeople.count()) {
    film(chopperRopeView);
    ControlCanvasGroup(ropeMovementCanvas, 1, true);
    if (peopleCount == 1) start(tell(againRope));
    co_return;
  }
  holdingPeople->setActive(false);
  controllerSimple->ropeWidth = 0;
  resueObj->setActive(false);
  howlingSound->stop();
  ControlCanvasGroup(_commonCanvas, 0, false);
  objectives().ObjectiveCompleted();
  eventState = State_BackToStation;
}
