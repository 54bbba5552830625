// Willow for the bat factory. After the delivery the player bowls the last balls of an over to Nasreen Dar, who has
// only ever hit sixes.
#pragma once

#include "missions/StoryEvent.h"

namespace platform {
class Timeline;
}
class CricketMiniGame;
class WorkerManager;

class WillowWoodEvent : public StoryEvent {
 public:
  enum CricketBatEventState {
    State_Start,
    State_PathFound,
    State_ShowWoodPickupView,
    State_EndWoodPickupView,
    State_InsideTrainConvo,
    State_Running,
    State_ShowWoodFactoryView,
    State_EndBatFactoryView,
    State_KarthickKhalidConvo,
    State_EndKarthickKhalidConvo,
    State_CelebrityKhalidConvo,
    State_EndCelebrityKhalidConvo,
    State_GameRunning,
    State_End
  };

  Ref<SceneObject> woodObj;  // one wagon's load

  // Three sets, each at a place that the route has: the sawmill, the factory and the cricket ground.
  Ref<SceneObject> pickupPoint, factory, ground;
  Ref<Timeline> pickupPointTimeline, batFactoryTimeline;  // they end with EndPickupPoint and EndFactoryPoint
  Ref<VirtualCamera> pickupPointView;                     // while the engine starts
  Ref<WorkerManager> woodPickupPointManager;

  Ref<Actor> heroInsideCabin, khalidInsideCabin;
  Ref<VirtualCamera> cabView;
  Ref<Phrase> insideTrainPhrase;

  Ref<SceneObject> karthickKhalidConvoObj, celebrityConvoObj;
  Ref<Timeline> karthickKhalidTimeline, karthickCelebrityTimeline;
  Ref<Phrase> karthickKhalidPhrase, karthickCelebrityPhrase;

  Ref<SceneObject> cricketGameCharacters;
  Ref<CricketMiniGame> cricketMiniGame;
  Ref<Timeline> cricketIntroTimeline, cricketGameTimeline, gameEndTimeline;
  Ref<Actor> karthick, celebrity;
  Ref<SceneObject> karthickAfterGame, celebrityAfterGame;  // where they talk about it
  Ref<Phrase> winPhrase, lostPhrase;

  bool isBrake = false;  // the train stops by itself

  Sequence StartEvent() override;
  void EndPickupPoint() { eventState = State_EndWoodPickupView; }
  void EndFactoryPoint() { eventState = State_EndBatFactoryView; }

  DESCRIBED(WillowWoodEvent)

 protected:
  void onFrame() override;

 private:
  void PathFound();
  void PlacementWood() const;
  void SetPlayerInsideEngine() const;
  void AutoBreak();
  void ChangeCutSceneCamera(bool changeCutScene, bool endScene) override;
  void show(const Ref<SceneObject>& place, const std::string& landmark);

  Sequence showPickupPoint();
  Sequence driveToFactory();
  Sequence showFactory();
  Sequence meetCelebrity();
  Sequence playCricket();
  Sequence pointAtBar();
  Sequence talkAboutGame();
};
