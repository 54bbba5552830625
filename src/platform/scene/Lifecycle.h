// Runs the components' life cycle callbacks. Internal to this folder.
#pragma once

#include "platform/scene/Scene.h"

namespace platform {

// The components that receive one kind of update, in creation order. They may be added and removed during the update.
class UpdateList {
 public:
  void add(Component& component);
  void remove(Component& component);

  template <class Update>
  void run(const char* name, Update update);

 private:
  struct Entry {
    std::uint64_t order;
    Component* component;
  };
  void tidy();

  std::vector<Entry> entries_, added_;
  bool gaps_ = false;
};

class Lifecycle {
 public:
  // Enables or disables components after their object's active state has changed.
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
  static void notifyQuit();
  static void notifyBackground(bool away);

 private:
  static void setUpdating(Component& component, bool on);
  static void gather(SceneObject& object, List<Ref<Component>>& components);
  static void notifyDestroyed(Component& component);
  static void deferDelete(SceneObject& object);
  static void deferDelete(Component& component);
  static List<Ref<Component>> allComponents();
};

// Logs the exception being handled, with the step and component that it came from.
void reportError(const char* step, const Component* component);

void resumeSequences();
void resumeEndOfFrameSequences();
void stopSequencesOf(RunningSequence*& first);

void updateSceneLoads();
// Makes this frame and the next count as 1/60 s, however long the load took.
void sceneOpened();

}  // namespace platform
