// The page of a season that is played on a map. Every level has a flag at its place along the line: the next one waits
// to be started, finished ones can be played again. A level that was won in the last trip is claimed here, which opens
// those that depend on it, and the small train runs its leg. Then the next level's card opens by itself.
#pragma once

#include <map>

#include "platform/platform.h"

class MapFlag;
class PinnedToMap;
class CameraControl;
namespace shunting {
class CameraControl;
}
enum class Payload : int;

// Where a level's flag stands.
class MapPlace : public Component {
 public:
  Payload load{};  // of the small train on the level's leg
  DESCRIBED(MapPlace)
};

class MapPage : public Component {
 public:
  Ref<SceneObject> places;           // one child for each level, with the name of its story event
  Ref<shunting::CameraControl> rig;  // the view, as the finger moves it
  Ref<::CameraControl> view;         // its state
  Ref<SoundSource> trainSound;       // of the small train on its way
  Ref<MapFlag> flag;                 // copied for each level
  Ref<PinnedToMap> stationName;      // copied for each station
  Ref<Button> back;
  Ref<Label> season, score;
  // The card of the chosen level.
  Ref<CanvasGroup> card;
  Ref<Label> title, leg, description, startText;
  Ref<Button> startLevel, closeCard;

  void ShowLevel(int index);
  void HideLevel();
  void Leave();  // to the main menu

  // Puts a place into the middle of the view from this height, as far as the view's bounds allow. They widen as the
  // view comes down, which takes some frames.
  Sequence lookAt(Vector3 place, float height);

  int nextLevel() const;  // -1 once everything that is offered has been won

  DESCRIBED(MapPage)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence open();
  int claimWonLevels();  // returns the last one, or -1
  void raiseFlags();
  void nameStations();
  void playMusic();
  void offerNextLevel();
  void Start();
  Sequence lockView();

  int lastWonLevel() const;  // -1: none
  void loadTrain(int level);
  void parkTrain();  // where its last leg ended
  bool isDragged() const;
  Sequence riseTo(Vector3 place);
  Sequence runTrain(int level);  // over the level's leg, and the view follows it

  List<Ref<MapFlag>> flags_;
  int shown_ = -1;                    // whose card is open
  std::map<int, Vector2> pressedAt_;  // where each finger's last touch began
  bool isPlayerBusy_ = false;         // has moved the view since the page opened, or leaves
};
