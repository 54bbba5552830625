// A delivery that is all in its template: what stands on the wagons, how the last of it comes aboard (at once, by
// crane, or up a ramp on splines), what is said meanwhile, and whether a film ends it.
#pragma once

#include "missions/goods/CutSceneDialogue.h"
#include "missions/goods/GoodsMission.h"
#include "missions/goods/LoadingCraneController.h"

namespace platform {
class Follower;
class Timeline;
}  // namespace platform

// Somebody calls while the player drives.
struct CallOnTheWay {
  float at = 0;  // share of the way to the last station
  Ref<Phrase> phrase;
  DESCRIBED_RECORD
};

class Common_Event : public GoodsMission {
 public:
  enum ConvoEnum { Start, NextDialog };  // the drive begins with NextDialog

  Ref<Phrase> canvoStartPhrase, cutscenePhrase;
  // Cameras about the train. The first shows a loaded one before anybody speaks; a train that is being loaded is seen
  // by each in turn, once nobody does.
  Ref<SceneObject> clearShot;
  Ref<SceneObject> propsOnTrackParent;  // stands where the first wagon does
  int time = 12, cutSceneTime = 12;     // hours of the day

  // Goods with an OffsetController, used in turn. Those that come aboard in play go to the last wagons.
  List<Ref<SceneObject>> LoadList;
  int numOfLoadingObjs = 0;

  bool LoadingCrane = false;
  bool invert = false;  // the crane works on the left, where the platform is
  Ref<LoadingCraneController> craneController;
  Vector3 LoadingCranePosition;  // on its wagon

  bool SplineController = false;
  Ref<SceneObject> Ramp;           // authored about the last wagon but one
  List<Ref<Follower>> controller;  // below it, one for each load
  List<float> stopPos, unloadPos;  // metres along their splines: aboard, and back on the ground
  Vector3 RampPosition;

  // On the way. `followCamera` may show people who stand beside the line.
  List<CallOnTheWay> calls;
  List<AiStationDetails> trains;  // that come the player's way, one after the other
  Ref<Phrase> meetingPhrase;      // as the first is near
  Ref<SceneObject> meetingPlace;  // with the camera that films how they pass

  bool IsCutSceneEvent = false;
  Ref<SceneObject> CutSceneObject;  // the film's set, for placeAtPlatform
  Ref<SceneObject> distantViews;    // cameras of the film, about the stadium
  Ref<Timeline> cutSceneTimeline;
  CutSceneDialogue cutSceneDialogue;

  Sequence StartEvent() override;
  void OnCommunicationReceived(const CommData& _commonData) override;

  DESCRIBED(Common_Event)

 protected:
  void onFrame() override;  // the developers' key Enter ends the film

 private:
  void spawnLoads();
  void placeCrane();
  void placeRamp();
  void LoadObjectTotrain(const Ref<SceneObject>& load);
  Sequence loadAll();
  Sequence ride(int follower, float until, bool forward);  // a load on its spline
  Sequence cameraTour();                                   // of the loading
  Sequence show(Ref<VirtualCamera> camera);
  Sequence skipLoading();
  Sequence beginDriving();
  Sequence hearCalls();
  Sequence meetTrains();
  Sequence unload();
  Sequence showFilm();
  void setHour(int hour) const;
  int nextWagon() const;  // for the next load that comes aboard

  List<Ref<SceneObject>> loadingObjects_;
  int loadingObjCount_ = 0;
  bool readyToPlay_ = false;
  SequenceHandle loading_;
};
