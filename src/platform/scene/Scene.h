// Scenes: sets of objects that are loaded and destroyed together. One main scene is current; others can be added to it.
//
// assets/scenes/scenes.json lists the scenes by number. A scene file is a list of objects.
#pragma once

#include <memory>

#include "platform/scene/SceneObject.h"

namespace platform {

// An asynchronous scene load. Progress stops at 0.9 until activation is allowed; then all objects are activated in one
// frame. Activating a main scene destroys the old scenes, and pending added loads finish without a scene. Dropping the
// last pointer to a held load cancels it.
class SceneLoad {
 public:
  virtual ~SceneLoad() = default;
  virtual float progress() const = 0;  // 0 to 1
  virtual bool done() const = 0;
  virtual void allowActivation() = 0;
  virtual Ref<Scene> scene() const = 0;  // null until done, and if the file is missing or damaged
};

enum class Opening { main, added };

class Scene final : public RefTarget {
 public:
  // An empty scene; objects made without a parent go into the current one.
  static Ref<Scene> make(std::string name);
  static Ref<Scene> current();
  // The scene of the objects that survive scene changes; not listed in all().
  static Ref<Scene> surviving();
  static List<Ref<Scene>> all();
  static Ref<Scene> named(std::string_view name);

  // By number or by path ("scenes/menu"). A held load waits for allowActivation().
  static std::shared_ptr<SceneLoad> open(int number, Opening opening = Opening::main, bool held = false);
  static std::shared_ptr<SceneLoad> open(std::string path, Opening opening = Opening::main, bool held = false);

  const std::string& name() const { return name_; }
  int number() const { return number_; }  // -1 when it has none
  List<Ref<SceneObject>> roots() const;
  void makeCurrent();
  // Moves a root object here from another scene.
  void take(Ref<SceneObject> root);
  // Destroys the scene and its objects in a later frame; Refs to it become null then.
  void close();

 private:
  friend class SceneObject;
  friend class Lifecycle;
  friend class Loading;

  friend void updateSceneLoads();

  explicit Scene(std::string name) : name_(std::move(name)) {}
  ~Scene() override = default;
  void enter(const List<SceneObject*>& objects);
  void end();

  std::string name_;
  int number_ = -1;
  List<SceneObject*> roots_;
};

// On with a display: scenes are read and built over several frames. Off when headless: they are built in one frame, so
// that runs are reproducible.
void setAsyncLoading(bool on);
bool asyncLoading();  // also applies to packages

}  // namespace platform
