// How components come to life, take their turns and end. Only for this folder.
#pragma once

#include "platform/scene/Scene.h"

namespace platform {

// The components that take one kind of turn, in order of creation. They may come and go during a turn.
class Turns {
 public:
  void add(Component& component);
  void remove(Component& component);

  template <class Turn>
  void run(const char* name, Turn turn);

 private:
  struct Entry {
    std::uint64_t order;
    Component* component;
  };
  void tidy();

  std::vector<Entry> entries_, added_;
  bool gaps_ = false;
};

class Life {
 public:
  // Brings components to life or to rest, after their object's state has changed.
  static void refresh(const List<Ref<Component>>& components);
  static void refresh(Component& component);

  static void end(SceneObject& object);
  static void end(Component& component);
  static void endLater(Ref<SceneObject> object);
  static void endLater(Ref<Component> component);

  static void startSteps();
  static void physicsStep();
  static void perFrameSteps();
  static void lateSteps();
  static void endOfFrame();
  static void tellQuit();
  static void tellBackground(bool away);

 private:
  static void takeTurns(Component& component, bool on);
  static void gather(SceneObject& object, List<Ref<Component>>& components);
  static void sayFarewell(Component& component);
  static void bury(SceneObject& object);
  static void bury(Component& component);
  static List<Ref<Component>> everyone();
};

// Runs one of a component's own steps; logs what goes wrong.
void reportError(const char* step, const Component* component);

void turnOfSequences();
void sequencesAfterDrawing();
void stopSequencesOf(Run*& first);

void turnOfSceneLoads();
// This frame and the next count as ordinary ones, however long opening took.
void sceneOpened();

}  // namespace platform
