#include "missions/passenger/PregnantLadyEvent.h"

#include "platform/motion/Animator.h"
#include "platform/space/NavAgent.h"
#include "presentation/sound/HornButton.h"
#include "presentation/sound/TripVolumes.h"
#include "trip/hud/ObjectivesCanvasController.h"

DESCRIPTION(PregnantLadyAnimation, Component, pregnantLady, sitPoint, controller, agent)
DESCRIPTION(PregnantLadyEvent, StoryEvent, platformView, besideCoach, coach, passengerCamera, besideSeat, seat,
            lookPoints, lady, ambulance, ambulancePeople, coachDoor, ambulanceView, panel, findCoachBtn, enterCoachBtn,
            findSeatBtn, sitBtn, miniGame, horn, audioPlayer, tenseMusic, siren, firstCry, fanSound, bottleSound,
            countDownTimer)

using namespace stage;

namespace {

constexpr int coachNumber = 2;                          // the third behind the engine
constexpr float coachBehindFront = 38;                  // metres from the engine's front to its middle
constexpr float cruise = 70;                            // km/h
constexpr float nearestStop = 130, farthestStop = 300;  // metres to where the ambulance can stand
constexpr float heard = 150, seen = 60;                 // metres from there, as the train comes

}  // namespace

Sequence PregnantLadyEvent::StartEvent() {
  co_await begin();
  recordStep("Start");
  for (const Ref<SoundSource>& sound : {audioPlayer, tenseMusic, siren, firstCry}) sound->volume *= effectsSlider();
  EngineStartDoorControl();
  if (!hasPath()) {
    co_await until(hasPath);
    co_await nextFrame;  // in which the trip shows the HUD
  }
  eventState = State_PathFound;
  recordStep("PathFound");
  showHud(false);
  co_await findSeat();

  const SequenceHandle run = start(driveAt(cruise));
  co_await ShowTrainFromOutSide();
  co_await MiniGameStats();
  run.stop();
  if (eventState == State_MiniGameFailed) {
    emergencyBrake();
    co_return reportFailure();
  }
  objectives().ObjectiveCompleted();
  recordStep("Mini Game End");
  co_await ShowAmbulance();
  recordStep("Sucess");
  showReport(true);
}

void PregnantLadyEvent::PlaceCoach() {
  eventState = State_AddCoach;
  coach->setParent(emptyCoach(coachNumber), Keep::local);
  coach->resetTransform();
}

// Shows what there is to do, and 2 s later the button that does it.
Sequence PregnantLadyEvent::ShowObjective(int index, Ref<Button> button) {
  objectives().ObjectiveDisplay(_objectiveData[index]);
  co_await seconds(2);
  button->object().setActive(true);
  co_await untilPressed(button);
  button->object().setActive(false);
}

Sequence PregnantLadyEvent::findSeat() {
  PlaceCoach();
  stageAtPlatform();
  panel->setActive(true);
  eventState = State_IntroScene;
  film(platformView);
  co_await ShowObjective(0, findCoachBtn);
  co_await glide(platformView, besideCoach, 9);
  objectives().ObjectiveCompleted();

  co_await ShowObjective(1, enterCoachBtn);
  eventState = State_EnterCoach;
  recordStep("Enter Coach");
  strikeSet();
  coach->setActive(true);
  placeCutsceneRig();
  film(passengerCamera);
  objectives().ObjectiveCompleted();

  co_await ShowObjective(2, findSeatBtn);
  recordStep("Find Seat");
  eventState = State_FindSeat;
  co_await glide(passengerCamera, besideSeat, 5);
  objectives().ObjectiveCompleted();

  co_await ShowObjective(3, sitBtn);
  eventState = State_Sit;
  recordStep("Sit");
  co_await glide(passengerCamera, seat, 2.5f);
  objectives().ObjectiveCompleted();
}

Sequence PregnantLadyEvent::ShowTrainFromOutSide() {
  passengerCamera->lookAt = lookPoints[0];
  co_await seconds(3);
  passengerCamera->lookAt = lookPoints[1];
  co_await seconds(5);
  passengerCamera->lookAt = lookPoints[2];
  co_await seconds(3);

  eventState = State_ShowOutside;
  recordStep("Show Outside");
  start(PlayHornRoutine());
  removeCutsceneRig();
  showHud(false);
  showOrbitView();
  co_await seconds(8);
  eventState = State_ShowPregnantLady;
  placeCutsceneRig();
  passengerCamera->lookAt = lookPoints.back();
  film(passengerCamera);
  lady->act("labour");
  co_await seconds(2.5f);
}

Sequence PregnantLadyEvent::PlayHornRoutine() {
  horn->OnPointerDown();
  co_await seconds(5);
  horn->OnPointerUp();
}

// A wrong answer costs 3 s.
Sequence PregnantLadyEvent::MiniGameStats() {
  eventState = State_MiniGame;
  objectives().ObjectiveDisplay(_objectiveData[4]);
  const SequenceHandle clock = start(countDown(countDownTimer));
  miniGame->object().setActive(true);
  miniGame->Init();
  tenseMusic->play();
  while (eventState == State_MiniGame) {
    using enum ChooseMiniGameOptions;
    const ChooseMiniGameOptions option = std::exchange(miniGame->optionState, Option_None);
    if (!clock.running()) {
      eventState = State_MiniGameFailed;
    } else if (option == Option_Correct) {
      eventState = State_MiniGameEnd;
      clock.stop();
      hideCountDown();
      co_await seconds(1);
    } else if (option != Option_None) {
      audioPlayer->clip = option == Option_Wrong1 ? bottleSound : fanSound;
      audioPlayer->play();
      lady->act("refuse");
      co_await seconds(3);
      lady->act("labour");
    } else {
      co_await nextFrame;
    }
  }
  miniGame->object().setActive(false);
  tenseMusic->stop();
}

// The land beside the line is rarely level. Wherever the ambulance stands, it is seen from a little above.
void PregnantLadyEvent::levelAmbulanceView() const {
  constexpr float eyeHeight = 1.3f, targetHeight = 0.6f, clearance = 0.4f;  // world units
  const float ground = ambulance->child("van")->position().y;
  const auto raise = [&](SceneObject& piece, float height) {
    const Vector3 place = piece.position();
    piece.setPosition({place.x, std::max(ground + height, landAt(place) + clearance), place.z});
  };
  raise(ambulanceView->object(), eyeHeight);
  raise(*ambulanceView->lookAt, targetHeight);
}

// The train stops where there is room for an ambulance beside the coach.
Sequence PregnantLadyEvent::ShowAmbulance() {
  const float ahead = betweenMasts(levelGroundAhead(nearestStop, farthestStop, true));
  placeAlongPath(*ambulance, ahead);
  levelAmbulanceView();
  ambulance->setActive(true);
  removeCutsceneRig();
  showOrbitView();
  const Milestone stop(ahead + coachBehindFront);
  const SequenceHandle run = start(driveTo(stop, speed()));
  co_await until([&] { return stop.ahead() < heard; });
  siren->play();
  co_await until([&] { return stop.ahead() < seen; });
  recordStep("Ambulance Sequence");
  placeCutsceneRig();
  film(ambulanceView);
  co_await until([&] { return !run.running(); });
  co_await seconds(1);
  for (int i = 0; i < ambulancePeople.count(); ++i) start(ambulancePeople[i]->runTo(coachDoor[i]));
  co_await seconds(6);
  siren->stop();
  firstCry->play();
  co_await seconds(3.5f);
}
