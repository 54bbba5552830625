// Scenes: what is loaded and ends together. One main scene is current; others can be added to it.
//
// The scenes of the game stand in assets/scenes/scenes.json, by number. A scene's file holds a list of objects.
#pragma once

#include <memory>

#include "platform/scene/SceneObject.h"

namespace platform {

// A scene on its way. Loading goes on beside the frames and stops at 0.9 until activation is allowed; then the objects
// come to life within one frame. With a main scene the old ones end, and added ones that are still on their way are
// done without a scene. Whoever lets go of a held one gives it up.
class SceneLoad {
 public:
  virtual ~SceneLoad() = default;
  virtual float progress() const = 0;  // 0 to 1
  virtual bool done() const = 0;
  virtual void allowActivation() = 0;
  virtual Ref<Scene> scene() const = 0;  // once it is done; none when its file is missing or damaged
};

enum class Opening { main, added };

class Scene final : public Mortal {
 public:
  // An empty scene; objects made without a parent go into the current one.
  static Ref<Scene> make(std::string name);
  static Ref<Scene> current();
  // The objects that stay for the whole run; never among all().
  static Ref<Scene> surviving();
  static List<Ref<Scene>> all();
  static Ref<Scene> named(std::string_view name);

  // By number or by path ("scenes/menu"). Held: it waits for allowActivation.
  static std::shared_ptr<SceneLoad> open(int number, Opening opening = Opening::main, bool held = false);
  static std::shared_ptr<SceneLoad> open(std::string path, Opening opening = Opening::main, bool held = false);

  const std::string& name() const { return name_; }
  int number() const { return number_; }  // -1 when it has none
  List<Ref<SceneObject>> roots() const;
  void makeCurrent();
  // Takes a root object of another scene.
  void take(Ref<SceneObject> root);
  // Ends the scene with its objects, in a later frame. True once it is gone: ask the Ref.
  void close();

 private:
  friend class SceneObject;
  friend class Life;
  friend class Loading;

  friend void turnOfSceneLoads();

  explicit Scene(std::string name) : name_(std::move(name)) {}
  ~Scene() override = default;
  void enter(const List<SceneObject*>& objects);
  void end();

  std::string name_;
  int number_ = -1;
  List<SceneObject*> roots_;
};

// With a display, scenes are read and built beside the frames. Without one they are built within one frame, so that the
// same run always gives the same result.
void loadScenesBesideFrames(bool on);
bool loadsBesideFrames();  // packages follow it too

}  // namespace platform
