// The flag of a level on the map. It stands over the level's place, and opens the level's card.
#pragma once

#include "platform/platform.h"

enum class State_Chapter_Level : int;

class MapFlag : public Component {
 public:
  Ref<SceneObject> place;  // in the world
  Ref<Button> button;
  Ref<SceneObject> won, next, locked;  // one of them shows
  List<Ref<Label>> numbers;            // one on each

  void show(int level, State_Chapter_Level state, bool isNext);

  DESCRIBED(MapFlag)

 protected:
  void onCameraFrame() override;
};
