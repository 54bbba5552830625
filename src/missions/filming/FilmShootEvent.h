// A dance for a film, on the wagons of the player's train: it stops for the dancers, holds between 35 and 50 past two
// cameras beside the line, and stops again. Above 50 for too long, and they fall.
#pragma once

#include "missions/StoryEvent.h"

namespace platform {
class ClipPlayer;
}

class FilmShootEvent : public StoryEvent {
 public:
  enum FilmShootEventState {
    State_GaurdWalkieTalkie,
    State_StopTrain,
    State_TrainStopped,
    State_ShowTrain,
    State_DirectorCommunication,
    State_MoveTrain,
    State_StartCamera,
    State_ShowActor,
    State_View1,
    State_View2,
    State_End,
    State_DirectorFinalMessage,
    State_LevelSucess,
    State_LevelEnd
  };

  Ref<Actor> player;

  // Beside the line. The train stops with its front at each set's origin.
  Ref<SceneObject> shootingPoint, stoppingPoint;
  Ref<SceneObject> firstCamera, secondCamera;  // sets of their own
  Ref<VirtualCamera> sideView, directorCamea, shotView1, shotView2, finalView;
  Ref<SceneObject> sideViewEnd;

  // On the wagons.
  List<Ref<SceneObject>> mainActors;  // one group for each wagon
  Ref<Actor> mainActor;
  List<Ref<Actor>> subActors;
  Ref<VirtualCamera> overallView;
  Ref<SceneObject> overallViewEnd;
  Ref<SoundSource> danceMusic;
  Ref<ClipPlayer> shootingCameraAnimation;  // the camera that follows the dance

  Ref<Phrase> gaurdWalkieTalkie, directorCommunication, startCameraPhrase, directorFinalCommunication;

  Sequence StartEvent() override;

  DESCRIBED(FilmShootEvent)

 protected:
  void onFrame() override;  // the developers' keys: Space begins anew, L begins the dance

 private:
  Sequence stopAtSpot();
  void PlaceShootingObj();
  Sequence reachShootingSpeed();
  Sequence ShowActors();
  Sequence StartDance();
  Sequence WaitAndDance(Ref<Actor> actor, std::string dance);
  void stopMusic();
  void StopDancer();
  Sequence CameraViewObj();
  Sequence LoadNearCamera(stage::Milestone place, Ref<VirtualCamera> camera);
  Sequence CheckSpeedLimit();
  Sequence lose();
  Sequence fall(Ref<Actor> actor);

  stage::Milestone end;
  SequenceHandle danceStart, cameraSeq;
};
