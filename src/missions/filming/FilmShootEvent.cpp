#include "missions/filming/FilmShootEvent.h"

#include "events/conversations/CommunicationManager.h"
#include "missions/goods/GoodsTrain.h"
#include "platform/interface/Input.h"
#include "platform/motion/ClipPlayer.h"
#include "platform/motion/OverTime.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/TripVolumes.h"
#include "trip/InputController.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/hud/TextController.h"

DESCRIPTION(FilmShootEvent, StoryEvent, player, shootingPoint, stoppingPoint, firstCamera, secondCamera, sideView,
            directorCamea, shotView1, shotView2, finalView, sideViewEnd, mainActors, mainActor, subActors, overallView,
            overallViewEnd, danceMusic, shootingCameraAnimation, gaurdWalkieTalkie, directorCommunication,
            startCameraPhrase, directorFinalCommunication)

using namespace stage;

namespace {

// Metres.
constexpr float nearestSpot = 420, farthestSpot = 640;
constexpr float toFirstCamera = 130, betweenCameras = 100, toTheEnd = 100, searchFor = 140;
constexpr float inPicture = 50;

// As the HUD has them.
constexpr float shootingSpeed = 35, riskySpeed = 50;

constexpr float stepsPerDance = 5;  // seconds
constexpr int dances = 5;

}  // namespace

Sequence FilmShootEvent::StartEvent() {
  co_await begin();
  recordStep("Start");
  hud().leftUp->alpha = hud().stationParent->alpha = 0;
  danceMusic->volume *= effectsSlider();
  seatInCab(player, nullptr);
  EngineStartDoorControl();
  co_await until(hasPath);
  co_await nextFrame;
  showHud(true);
  recordStep("Gaurd WalkieTalkie");
  co_await talkOverRadio(gaurdWalkieTalkie);
  co_await stopAtSpot();

  // The director.
  placeCutsceneRig();
  film(sideView);
  recordStep("Show Shooting Spot");
  co_await glide(sideView, sideViewEnd, 5);
  eventState = State_DirectorCommunication;
  film(directorCamea);
  objectives().ObjectiveDisplay(_objectiveData[1]);
  recordStep("Director and Karthick Message");
  co_await talk(directorCommunication);
  objectives().ObjectiveCompleted();
  removeCutsceneRig();
  showCrew(true);
  showOrbitView();

  co_await reachShootingSpeed();
  eventState = State_StartCamera;
  recordStep("Shooting Start Message");
  co_await talkOverRadio(startCameraPhrase);
  recordStep("Dance Shooting Shot");
  co_await ShowActors();

  // Past the cameras.
  objectives().ObjectiveDisplay(_objectiveData[3]);
  const SequenceHandle watch = start(CheckSpeedLimit());
  cameraSeq = start(CameraViewObj());
  co_await drivenUntil([this] { return eventState == State_LevelEnd || eventState == State_DirectorFinalMessage; });
  watch.stop();
  if (eventState == State_LevelEnd) co_return co_await lose();

  // Cut.
  objectives().ObjectiveDisplay(_objectiveData[4]);
  co_await arriveAt(end);
  recordStep("Reached Shooting End Spot");
  eventState = State_LevelSucess;
  StopDancer();
  objectives().ObjectiveCompleted();
  // These two have climbed down, and are in the talks beside the line.
  mainActor->object().setActive(false);
  actor(*mainActors.back(), "Rajiv")->object().setActive(false);
  set = stoppingPoint;
  placeCutsceneRig();
  showCrew(false);
  film(finalView);
  recordStep("Pack Up Message");
  co_await talk(directorFinalCommunication);
  co_await seconds(0.5f);
  recordStep("Success");
  showReport(true);
}

void FilmShootEvent::onFrame() {
  StoryEvent::onFrame();
  if (keyWentDown(Key::space)) start(StartEvent());
  if (keyWentDown(Key('l'))) start(ShowActors());
}

Sequence FilmShootEvent::stopAtSpot() {
  const float ahead = levelGroundAhead(nearestSpot, farthestSpot, true);
  placeAlongPath(*shootingPoint, ahead);
  shootingPoint->setActive(true);
  set = shootingPoint;
  eventState = State_StopTrain;
  objectives().ObjectiveDisplay(_objectiveData[0]);
  recordStep("Throttle Show");
  const Milestone flag(ahead);
  co_await drivenUntil([] { return speed() > 0; });
  showOrbitView();
  co_await arriveAt(flag);
  recordStep("Stopped Train Near Shooting Spot");
  objectives().ObjectiveCompleted();
  PlaceShootingObj();
  showCrew(false);  // the driver stands beside the director
  eventState = State_ShowTrain;
}

// The dancers climb onto the wagon by the director, and onto those behind it.
void FilmShootEvent::PlaceShootingObj() {
  const auto toDirector = [this](int number) {
    return distance(wagon(number)->position(), directorCamea->object().position());
  };
  int nearest = 0;
  for (int number = 1; number + mainActors.count() < wagonCount(); ++number)
    if (toDirector(number) < toDirector(nearest)) nearest = number;
  for (int i = 0; i < mainActors.count(); ++i) {
    mainActors[i]->setParent(wagon(nearest + i)->child("load"), Keep::local);
    mainActors[i]->resetTransform();
    mainActors[i]->setActive(true);
  }
}

// Who doesn't set out, or takes too long, is driven.
Sequence FilmShootEvent::reachShootingSpeed() {
  offerLevers();
  showHud(true);
  eventState = State_MoveTrain;
  objectives().ObjectiveDisplay(_objectiveData[2]);
  recordStep("Throttle Show In Shooting Spot");
  co_await until([this] {
    return shownSpeed() >= shootingSpeed || _objectiveData[2]->objectiveStatus != ObjectiveStatusEnum::None;
  });
  if (shownSpeed() >= shootingSpeed) {
    objectives().ObjectiveCompleted();
  } else {
    const SequenceHandle run = start(driveAt(shootingSpeed + 3));
    co_await until([] { return shownSpeed() >= shootingSpeed; });
    run.stop();
    offerLevers();
  }
  recordStep("Reach35");
}

// The dance -----------------------------------------------------------------------------------------------------------

Sequence FilmShootEvent::ShowActors() {
  eventState = State_ShowActor;
  const SequenceHandle run = start(driveAt(shootingSpeed));
  danceStart = start(StartDance());
  shootingCameraAnimation->play();
  showHud(false);
  placeCutsceneRig();
  film(overallView);
  co_await glide(overallView, overallViewEnd, 9);
  removeCutsceneRig();
  run.stop();
  offerLevers();
  showHud(true);
  showOrbitView();
  eventState = State_View1;
}

// Never the same dance twice in a row. Nobody is quite in time.
Sequence FilmShootEvent::StartDance() {
  radio().ReduceSoundSystem();  // or nobody hears the song over the engine
  danceMusic->play();
  for (int last = 0, dance = 0;; last = dance) {
    while (dance == last) dance = rng().integer(1, dances + 1);
    const std::string steps = "dance " + text(dance);
    mainActor->act(steps);
    for (const Ref<Actor>& actor : subActors) start(WaitAndDance(actor, steps));
    co_await seconds(stepsPerDance);
  }
}

Sequence FilmShootEvent::WaitAndDance(Ref<Actor> actor, std::string dance) {
  co_await seconds(rng().real(0, 0.5f));
  if (danceStart.running()) actor->act(dance);
}

void FilmShootEvent::stopMusic() {
  danceStart.stop();
  danceMusic->stop();
  shootingCameraAnimation->stop();
  radio().IncreaseSoundSystem();
}

void FilmShootEvent::StopDancer() {
  stopMusic();
  mainActor->act("idle");
  for (const Ref<Actor>& actor : subActors) actor->act("clap");
}

// The cameras beside the line -----------------------------------------------------------------------------------------

Sequence FilmShootEvent::CameraViewObj() {
  const float first = levelGroundAhead(toFirstCamera, toFirstCamera + searchFor, true);
  const float second = levelGroundAhead(first + betweenCameras, first + betweenCameras + searchFor, true);
  const float last = levelGroundAhead(second + toTheEnd, second + toTheEnd + searchFor, true);
  for (const auto& [place, ahead] :
       {std::pair(firstCamera, first), std::pair(secondCamera, second), std::pair(stoppingPoint, last)}) {
    placeAlongPath(*place, ahead);
    place->setActive(true);
  }
  end = Milestone(last);
  const Milestone firstPicture(first), secondPicture(second);
  co_await LoadNearCamera(firstPicture, shotView1);
  eventState = State_View2;
  co_await LoadNearCamera(secondPicture, shotView2);
  objectives().ObjectiveCompleted();
  eventState = State_DirectorFinalMessage;
}

// Films the train from there while it passes.
Sequence FilmShootEvent::LoadNearCamera(Milestone place, Ref<VirtualCamera> camera) {
  co_await until([=] { return place.ahead() <= inPicture; });
  placeCutsceneRig();
  camera->lookAt = mainActors[0];
  film(camera);
  co_await until([=] { return place.ahead() <= -inPicture; });
  removeCutsceneRig();
}

Sequence FilmShootEvent::CheckSpeedLimit() {
  co_await untilTooFast(riskySpeed, "MAINTAIN SPEED BELOW 50");
  eventState = State_LevelEnd;
}

Sequence FilmShootEvent::lose() {
  cameraSeq.stop();
  stopMusic();
  showHud(false);
  placeCutsceneRig();
  film(overallView);
  emergencyBrake();
  for (const Ref<Actor>& actor : subActors) start(fall(actor));
  start(fall(mainActor));
  co_await until([] { return speed() <= 1; });
  objectives().ObjectiveFailed();
  co_await seconds(0.5f);
  recordStep("Failed");
  showReport(false);
}

// Onto the deck, and not off the wagon.
Sequence FilmShootEvent::fall(Ref<Actor> actor) {
  constexpr float time = 0.7f, lying = 84;
  co_await seconds(rng().real(0, 0.4f));
  actor->act("startle");
  const float heading = actor->object().angles().y;
  co_await overTime(time, [&](float share) { actor->object().setAngles({-lying * share * share, heading, 0}); });
}
