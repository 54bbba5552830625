// The page of a season that is played on a map. Every level has a flag at its place along the line: the next one waits to
// be started, finished ones can be played again. A level that was won in the last trip is claimed here, which opens those
// that depend on it.
#pragma once

#include "platform/platform.h"

class MapFlag;
class SeasonChapterLevel;
enum class State_Chapter_Level : int;

class MapPage : public Component {
 public:
  Ref<SceneObject> places;  // one child for each level, with the name of its story event
  Ref<MapFlag> flag;        // copied for each level
  Ref<Button> back;
  Ref<Label> season, score;
  // The card of the chosen level.
  Ref<CanvasGroup> card;
  Ref<Label> title, leg, description, startText;
  Ref<Button> startLevel, closeCard;

  void ShowLevel(int index);
  void HideLevel();
  void Leave();  // to the main menu

  int nextLevel() const;  // -1 once everything that is offered has been won

  DESCRIBED(MapPage)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence open();
  void claimWonLevels();
  void raiseFlags();
  void Start();

  List<Ref<MapFlag>> flags_;
  int shown_ = -1;
};
