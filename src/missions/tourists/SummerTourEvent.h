// Tourists in a coach of glass. The player gets on, finds a seat and sees Kashmir go by from it: a garden of tulips, a
// lake and a cable car. The train stops by itself at each, so nobody can lose.
#pragma once

#include "missions/StoryEvent.h"
#include "missions/tourists/GlassCoach.h"

class CommonMeter;
class WorkerManager;
namespace platform {
class Timeline;
}

// What the loudspeaker says after its chime. The subtitle, in the player's language, may tell more.
struct Commentary {
  Asset<SoundClip> clip;
  std::string subtitle;
  DESCRIBED_RECORD
};

class SummerTourEvent : public StoryEvent {
 public:
  enum SummerTourEventState {
    State_Start,
    State_PathFounded,
    State_IntroKashmir,
    State_IntroCharacter,
    State_ConvoWithRajendaran,
    State_EndConvoWithRajendaran,
    State_EnterCoach,
    State_EnterCoachFinished,
    State_OpenDoor,
    State_DoorOpened,
    State_EnteredIntoCoach,
    State_PlaceLuggageBag,
    State_LuggageBagPlaced,
    State_BeSeated,
    State_Seated,
    State_LookAround,
    State_LookAroundFinished,
    State_TurnOnLights,
    State_TurnOnLightsEnd,
    State_ShowGlassOpenBtn,
    State_OpenGlassWindows,
    State_WindowsOpened,
    State_ViewRoofTop,
    State_RoofTopViewEnd,
    State_StopAtSpot1,
    State_ShowSpot1,
    State_ShowSpot2,
    State_EnterObservationRoom,
    State_ObservationRoomEntered,
    State_GoToDoor,
    State_WentDoor,
    State_StopAtSpot3,
    State_ShowSpot3,
    State_ShowSpot4,
    State_ShowSpot5,
    State_End
  };

  Ref<Timeline> introKashmirTimeline, introCharacterTimeline, stationMasterTimeline;
  Ref<SoundSource> bgMusic, infoAudioSource;  // infoAudioSource: the loudspeaker
  Commentary welcomeSpeech, tulipGardenAudio, dalLakeAudio, cableCarAudio, endAudio;
  Ref<Actor> hero, stationMaster;
  Ref<SceneObject> stationMasterPos;  // his seat in the coach

  Ref<Phrase> startConvo, introPhrase, enterCoachPhrase, openGlassDoorPhrase, luggageTrackPhrase, beSeatedPhrase,
      lookAroundPhrase, roofTopInfo, showRoofTop, spot1Phrase, couplesPhrase, observationDeckPhrase,
      stationMasterExclaimPhrase, endPhrase;

  // On the platform.
  Ref<VirtualCamera> introCamera, playerPerspectiveEnterCoach;
  // In the coach, through the player's eyes.
  Ref<VirtualCamera> playerPerspectiveOpenDoors, playerPersLuggageBag, playerPersBeSeated, playerPersLookAround,
      playerPersObservation, freeLookObservationView, playerPersDoors, playerPersDoorView, stationMasterCabinView;
  // Tulips from two places, the lake, the cable car from two places.
  Ref<VirtualCamera> spot1, spot2, spot3, spot4, spot5;
  List<Ref<VirtualCamera>> allCameras;

  Ref<SceneObject> panel;  // the buttons and the meter
  Ref<SceneObject> enterCoachBtn, openDoorsBtn, enterLuggageCabinBtn, beSeatedBtn, lookAroundBtn, openBlindsBtn,
      enterObservationBtn, goToDoorBtn;
  List<Ref<SceneObject>> eventButtons;
  Ref<SceneObject> openDoors;  // the question whether the tourists may get off
  Ref<CommonMeter> visitedPlacesMeter;

  Ref<SceneObject> insideCoachView, glassView, lightsView, tvView, spot1LookAtPoint, spot2LookAtPoint, spot3LookAtPoint;

  Ref<GlassCoach> coachVistadomeCoach;

  // Where the coach stops: a set about it, and the way from there to the last station in metres.
  Ref<SceneObject> tulipGarden, lake;
  float tulipGardenToStation = 0, lakeToStation = 0;
  List<Ref<WorkerManager>> tourists;

  bool zoomInProgress = false, canOpenDoors = false, timeCrossed = false;

  Sequence StartEvent() override;

  // The buttons.
  void EnterCoachEvent() { eventState = State_EnterCoach; }
  void OpenDoorsEvent() { eventState = State_OpenDoor; }
  void PlaceBagEvent() { eventState = State_PlaceLuggageBag; }
  void BeSeatedEvent() { eventState = State_BeSeated; }
  void LookAroundEvent() { eventState = State_LookAround; }
  void OpenBlindsEvent() { eventState = State_OpenGlassWindows; }
  void GoToObservationEvent() { eventState = State_EnterObservationRoom; }
  void GoToDoorEvent() { eventState = State_GoToDoor; }

  // The timelines, and the answer to their question.
  void StartCharactersIntro() { eventState = State_IntroCharacter; }
  void StartSummerIntroCutScene();
  void StationMasterConversation();
  void OpenDoors();
  void CanOpenDoors() { canOpenDoors = true; }
  void DepartTrain();

  DESCRIBED(SummerTourEvent)

 protected:
  void onFrame() override;

 private:
  void AddCameras();
  void layOutSights();
  void ChangeCamera(const Ref<VirtualCamera>& camera);
  void ChangeBtn(const Ref<SceneObject>& button);
  void PlayAudio(const Commentary& commentary);

  Sequence showKashmir();
  Sequence boardCoach();
  Sequence leaveStation();
  Sequence visitTulipGarden();
  Sequence visitLake();
  Sequence visitCableCar();
  Sequence sayGoodbye();

  // Shows a button until it has been pressed, or is no longer needed. Then the mission presses it.
  Sequence offer(Ref<SceneObject> button, void (SummerTourEvent::*press)(), std::function<bool()> isTooLate = {});
  Sequence CutSceneEvent(Ref<VirtualCamera> camera, float timeToLerp, float endTime, float startPoint = 0,
                         float endPoint = 1);
  Sequence ZoomIn(Ref<VirtualCamera> camera, Ref<SceneObject> lookObj);
  Sequence LookAroundView(bool sideView);
  Sequence OpenGlassWindows();
  Sequence TurnOnLightsAndTv();
  Sequence askForDoors();

  void announce(const std::string& place, Vector3 position);  // on the meter
  bool isAnnouncing() const { return gameTime() < subtitleEnds_; }
  bool isStanding() const { return !ride_.running(); }

  bool isPlatformLeft_ = false;
  stage::Milestone tulipStop_, lakeStop_;
  SequenceHandle ride_;
  std::string subtitle_;
  double subtitleEnds_ = 0;
};
