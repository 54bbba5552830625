// What the map's page shows over places in the world.
#pragma once

#include "platform/platform.h"

enum class State_Chapter_Level : int;

// Keeps its widget over a place in the world.
class PinnedToMap : public Component {
 public:
  Ref<SceneObject> place;
  DESCRIBED(PinnedToMap)

 protected:
  void onCameraFrame() override;
};

// A level's flag. It opens the level's card.
class MapFlag : public PinnedToMap {
 public:
  Ref<Button> button;
  Ref<SceneObject> won, next, locked;  // one of them shows
  List<Ref<Label>> numbers;            // one on each

  void show(int level, State_Chapter_Level state, bool isNext);

  DESCRIBED(MapFlag)
};
