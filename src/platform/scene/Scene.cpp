/*
 * Keeps the list of open scenes and carries scene loads from file to activation. Scene::open()
 * queues a Loading, and each updateSceneLoads() gives it one share of work: wait for the file,
 * build the objects as inactive templates, then activate them once that is allowed. Activating a
 * main scene ends the others. Scenes are held by raw pointers in the shared state below and delete
 * themselves in Scene::end(), so other code should hold Refs.
 */
#include "platform/scene/Scene.h"

#include <chrono>
#include <future>

#include "platform/assets/TemplateBuilder.h"
#include "platform/basics/Log.h"
#include "platform/scene/Lifecycle.h"

namespace platform {

class Loading;

namespace {

struct Scenes {
  List<Scene*> open;
  Scene* current = nullptr;
  List<std::shared_ptr<Loading>> loading;
  List<Ref<Scene>> closing;
  bool besideFrames = false;
};
Scenes& scenes() {
  static Scenes all;
  return all;
}

// Errors here reach the caller of Scene::open(int), whereas a missing scene file is logged later
// by update() and leaves the load without a scene.
std::string pathOf(int number) {
  auto bytes = readAssetBytes("scenes/scenes.json");
  if (!bytes) throw Error("there is no scenes/scenes.json, which lists the scenes");
  auto file = AssetFile::parse("scenes/scenes.json", *bytes);
  AssetNode list = file->content();
  if (number < 0 || number >= static_cast<int>(list.size())) list.failWith("there is no scene " + text(number));
  return list.item(number).text();
}

}  // namespace

// Loading -------------------------------------------------------------------------------------------------------------

class Loading final : public SceneLoad {
 public:
  Loading(std::string path, int number, Opening opening, bool held)
      : path_(std::move(path)), number_(number), opening_(opening), allowed_(!held) {
    // The path is copied into the function, so the reading thread doesn't touch this object.
    auto read = [path = path_]() -> std::shared_ptr<AssetFile> {
      auto bytes = readAssetBytes(path + ".json");
      if (!bytes) throw Error("there is no scene " + path);
      return AssetFile::parse(path + ".json", *bytes);
    };
    // A deferred read runs inside file_.get() in build(), on the calling thread.
    file_ = std::async(scenes().besideFrames ? std::launch::async : std::launch::deferred, read);
  }

  float progress() const override {
    if (done_) return 1;
    if (built_) return 0.9f;
    // Reading counts as 0.1 and building runs from 0.2 to 0.89; a builder that is half done gives
    // 0.2 + 0.345 = 0.545.
    return builder_ ? 0.2f + 0.69f * builder_->progress() : 0.1f;
  }
  bool done() const override { return done_; }
  void allowActivation() override { allowed_ = true; }
  Ref<Scene> scene() const override { return scene_; }

  bool isHeld() const { return !allowed_; }
  // Finishes the load with a null scene. Whoever waits for done() is released in this case too.
  void giveUp() {
    builder_ = nullptr;
    done_ = true;
  }

  // Does one frame's share of the loading.
  void update() {
    if (done_) return;
    try {
      if (!built_) build();
      if (built_ && allowed_) activate();
    } catch (const std::exception& error) {
      logError(error.what());
      giveUp();
    }
  }

 private:
  void build() {
    using Clock = std::chrono::steady_clock;
    auto until = Clock::now() + std::chrono::milliseconds(4);
    if (!builder_) {
      if (scenes().besideFrames && file_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
      // get() rethrows whatever the read threw, which update() then logs.
      builder_ = std::make_unique<TemplateBuilder>(file_.get());
    }
    // The time is checked after a step, so a call that gets this far makes progress even if one
    // step takes longer than the 4 ms.
    while (builder_->step())
      if (scenes().besideFrames && Clock::now() > until) return;
    built_ = true;
  }

  void activate() {
    Ref<Scene> scene = Scene::make(path_);
    scene->number_ = number_;
    if (opening_ == Opening::main) {
      // Cancel pending added loads: they belonged to the old scene.
      for (const auto& other : scenes().loading)
        if (other->opening_ == Opening::added) other->giveUp();
      // A copy, because end() removes scenes from the open list. The new scene becomes current
      // first, so that objects made by the old scenes' last callbacks land in it.
      List<Scene*> old = scenes().open;
      scene->makeCurrent();
      for (Scene* other : old)
        if (other != scene.get()) other->end();
      setTimeScale(1);
    }
    // Comes after the old scenes have ended, so the new components' first callbacks don't find
    // their objects.
    scene->enter(builder_->take());
    builder_ = nullptr;
    sceneOpened();
    scene_ = scene;
    done_ = true;
  }

  std::string path_;
  int number_;
  Opening opening_;
  bool allowed_, built_ = false, done_ = false;
  std::future<std::shared_ptr<AssetFile>> file_;
  std::unique_ptr<TemplateBuilder> builder_;
  Ref<Scene> scene_;
};

std::shared_ptr<SceneLoad> Scene::open(std::string path, Opening opening, bool held) {
  auto loading = std::make_shared<Loading>(std::move(path), -1, opening, held);
  scenes().loading.add(loading);
  return loading;
}

std::shared_ptr<SceneLoad> Scene::open(int number, Opening opening, bool held) {
  auto loading = std::make_shared<Loading>(pathOf(number), number, opening, held);
  scenes().loading.add(loading);
  return loading;
}

void setAsyncLoading(bool on) { scenes().besideFrames = on; }
bool asyncLoading() { return scenes().besideFrames; }

void updateSceneLoads() {
  // Scenes closed during these calls wait for the next update. A scene closed twice, or ended by a
  // main load, is null here and skipped.
  auto closing = std::move(scenes().closing);
  scenes().closing.clear();
  for (const Ref<Scene>& scene : closing)
    if (scene) scene->end();
  // Drop held loads that nobody refers to any more; they could never be activated.
  std::erase_if(scenes().loading, [](const auto& loading) { return loading->isHeld() && loading.use_count() == 1; });
  // Iterates over a copy, as callbacks during activation may open further scenes; those get their
  // first share in the next call.
  for (const auto& loading : List<std::shared_ptr<Loading>>(scenes().loading)) loading->update();
  std::erase_if(scenes().loading, [](const auto& loading) { return loading->done(); });
}

// Scenes --------------------------------------------------------------------------------------------------------------

Ref<Scene> Scene::make(std::string name) {
  auto* scene = new Scene(std::move(name));
  scenes().open.add(scene);
  // The first scene becomes current by itself; later ones need makeCurrent().
  if (!scenes().current) scenes().current = scene;
  return scene;
}

Ref<Scene> Scene::current() {
  if (!scenes().current) make("empty");
  return scenes().current;
}

// This scene stays out of the open list, which is why activating a main scene doesn't end it.
Ref<Scene> Scene::surviving() {
  static Scene* scene = new Scene("surviving");
  return scene;
}

List<Ref<Scene>> Scene::all() { return {scenes().open.begin(), scenes().open.end()}; }

// Names needn't be unique; the scene that was opened first wins.
Ref<Scene> Scene::named(std::string_view name) {
  for (Scene* scene : scenes().open)
    if (scene->name_ == name) return scene;
  return nullptr;
}

List<Ref<SceneObject>> Scene::roots() const { return {roots_.begin(), roots_.end()}; }

void Scene::makeCurrent() { scenes().current = this; }

void Scene::take(Ref<SceneObject> root) {
  if (root->parent_) throw Error(root->path() + " hangs below another object, so it can't change its scene");
  if (root->scene_ == this) return;
  // Whether an object is active depends on having a scene, not on which one, so the move triggers
  // no callbacks.
  root->detach();
  root->scene_ = this;
  roots_.add(root.get());
}

// Adds all objects before activating the first, so that they can find one another.
void Scene::enter(const List<SceneObject*>& objects) {
  List<Ref<Component>> components;
  for (SceneObject* object : objects) {
    object->scene_ = this;
    roots_.add(object);
    // Must precede spreadActive(), since templates count as inactive.
    object->setTemplate(false);
    object->spreadActive(components);
  }
  // Callbacks start here, when the flags of the whole scene are settled.
  Lifecycle::refresh(components);
}

void Scene::close() { scenes().closing.add(this); }

void Scene::end() {
  // Walks a copy made of Refs, because destroying one root may destroy or move others.
  for (const Ref<SceneObject>& root : roots())
    if (root) root->destroyNow();
  scenes().open.remove(this);
  // With no scene left, current stays null until Scene::current() or make() creates one.
  if (scenes().current == this) scenes().current = scenes().open.empty() ? nullptr : scenes().open[0];
  invalidateRefs();
  // Also destroy the objects that were created during the destruction.
  while (!roots_.empty()) roots_[0]->destroyNow();
  // Callers must not touch the scene after end().
  delete this;
}

List<Ref<SceneObject>> allRoots() {
  List<Ref<SceneObject>> roots = Scene::surviving()->roots();
  for (const Ref<Scene>& scene : Scene::all()) roots.addAll(scene->roots());
  return roots;
}

}  // namespace platform
