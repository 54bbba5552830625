// What the deliveries share: a train that is loaded before the player gets its levers, cameras beside the line, and a
// last stop that counts once the train stands there.
#pragma once

#include "missions/StoryEvent.h"
#include "stage/EventCustom.h"

class AITrainManager;

class GoodsMission : public StoryEvent {
 public:
  Ref<SceneObject> receivers;  // the people at the last station, in a set
  // Cameras beside the line, each as far along the way as its z says. They look at the train while it passes.
  Ref<SceneObject> followCamera;

  DESCRIBED(GoodsMission)

 protected:
  void setOut();         // starts the engine; these levels have no timetable, so the clock stays hidden
  void clearPlatform();  // whoever waits elsewhere on it would walk through the pictures of the loading
  void openCurtain();    // for levels whose loading screen waits for the mission
  // Shows the train, before anybody speaks. A tap beside the buttons ends it.
  Sequence showTrain(Ref<VirtualCamera> view);
  void beginDrive();  // the player gets the levers, and the first objective
  void meetReceivers();
  bool isPlatformLeft() const;  // of the train; the set has been staged
  // Each camera has the view while the train is that near. The player drives on.
  Sequence filmPassing(float metres);
  // An ordinary train of the line leaves the next station for the one that the player comes from. It needs a free
  // platform that is not in the player's way, and stays away if there is none.
  Sequence sendTrain(AiStationDetails details);
  Ref<AITrainManager> comingTrain;  // the last one that was sent
  // Films from beside the line how the player and that train pass each other.
  Sequence filmMeeting(Ref<AITrainManager> other, Ref<SceneObject> place);
  // Ends once the train stands at the last station. Whoever comes too fast is braked, that many metres before its stop
  // point and one more for each km/h.
  Sequence brakeAtStation(float margin = 30);

 private:
  void PathFoundUi();  // starting the engine and finding a path bring the HUD back; it waits for the player's turn
  void hideClock();

  bool isDriving_ = false;
};
