// The things of a scene: a tree of named objects, each with a place, a state and components.
#pragma once

#include <string>

#include "platform/scene/Component.h"

namespace platform {

class Scene;

// Which objects a search looks at.
enum class Among { active, all };
// What stays the same when an object changes its parent.
enum class Keep { world, local };

class SceneObject final : public Mortal {
 public:
  // Making and ending ------------------------------------------------------------------------------------------
  // An empty object below a parent, or in the current scene.
  static Ref<SceneObject> make(std::string name, Ref<SceneObject> parent = nullptr);
  // A copy of this object with all that it holds. References inside the tree point into the copy, others stay. What
  // runs (sequences, tweens, handlers added by code) is not copied. Its name gets "(Clone)" appended.
  Ref<SceneObject> copy(Ref<SceneObject> parent = nullptr) const;
  Ref<SceneObject> copyAt(Vector3 position, Quaternion rotation, Ref<SceneObject> parent = nullptr) const;
  // At the end of the frame; until then it works as before.
  void destroy();
  // At once: references to it and what it holds are empty when this returns.
  void destroyNow();

  // Name, layer, tag -------------------------------------------------------------------------------------------
  const std::string& name() const;
  void rename(std::string name);
  int layer() const { return layer_; }  // cameras choose layers
  void setLayer(int layer) { layer_ = layer; }
  void setLayerBelow(int layer);  // and that of all that it holds
  const std::string& tag() const { return tag_; }
  void setTag(std::string tag) { tag_ = std::move(tag); }

  // The tree ---------------------------------------------------------------------------------------------------
  Ref<SceneObject> parent() const { return parent_; }
  Ref<SceneObject> root() const;
  // Becomes the last child. No parent: the object moves to the top of its scene.
  void setParent(Ref<SceneObject> parent, Keep keep = Keep::world);
  int childCount() const { return children_.count(); }
  Ref<SceneObject> child(int i) const;                  // an Error when there is none
  Ref<SceneObject> child(std::string_view path) const;  // "door/handle"; none when there is none
  List<Ref<SceneObject>> children() const;              // safe to walk while the tree changes
  int placeAmongSiblings() const;
  void setPlaceAmongSiblings(int i);  // beyond the last is the last
  Ref<Scene> scene() const;
  std::string path() const;  // for messages
  // Rises whenever any object gets another parent or place among its siblings: whoever keeps a list of a tree compares.
  static std::uint32_t treeVersion() { return treeVersion_; }

  // State ------------------------------------------------------------------------------------------------------
  bool isActive() const { return active_; }                // its own flag
  bool isActiveInScene() const { return activeInScene_; }  // and that of all above it
  void setActive(bool active);
  // Templates are trees outside of every scene: they can be read and copied, and nothing in them runs.
  bool isTemplate() const { return template_; }
  // Stays when the scene changes. Only an object at the top of its scene can; below another it goes with that one.
  void surviveSceneChanges();

  // Place ------------------------------------------------------------------------------------------------------
  Vector3 position() const { return parent_ ? world().origin : place_.position; }
  Quaternion rotation() const;
  Vector3 worldScale() const;
  void setPosition(Vector3 position);
  void setRotation(Quaternion rotation);
  Vector3 localPosition() const { return place_.position; }
  Quaternion localRotation() const { return place_.rotation; }
  Vector3 angles() const;  // below its parent, as last written
  Vector3 scale() const { return place_.scale; }
  void setLocalPosition(Vector3 position) {
    place_.position = position;
    moved();
  }
  void setLocalRotation(Quaternion rotation);
  void setAngles(Vector3 angles);
  void setScale(Vector3 scale);
  void setScale(float scale) { setScale({scale, scale, scale}); }
  void resetPlace();  // position 0, no rotation, scale 1 below its parent

  Vector3 right() const { return rotation() * Vector3{1, 0, 0}; }
  Vector3 up() const { return rotation() * Vector3{0, 1, 0}; }
  Vector3 forward() const { return rotation() * Vector3{0, 0, 1}; }
  const Matrix& world() const;
  Vector3 toWorld(Vector3 local) const { return world().point(local); }
  Vector3 toLocal(Vector3 point) const { return world().inverse().point(point); }
  void turn(Vector3 axis, float degrees);  // about an own axis
  void turnInWorld(Vector3 axis, float degrees);
  void lookAt(Vector3 point, Vector3 up = {0, 1, 0});  // looking at its own place changes nothing
  // Changes whenever the object or one above it moves: whoever keeps something in step with it compares.
  std::uint32_t placeVersion() const { return world(), version_; }
  // For who follows thousands of objects that rarely move: from now on the components' onMoved is called instead.
  void tellMoves() { tellsMoves_ = true; }

  // Components -------------------------------------------------------------------------------------------------
  template <class T>
  Ref<T> add() {
    return static_cast<T*>(add(T::staticType()).get());
  }
  Ref<Component> add(const Type& type);
  // A copy of another object's component, field by field.
  Ref<Component> addCopyOf(const Component& component);
  const List<Component*>& components() const { return components_; }

  // Building templates, for whoever reads them from files: nothing of this comes to life ----------------------------
  static SceneObject* makeTemplate(std::string name, SceneObject* parent);
  SceneObject* copyAsTemplate(std::string name) const;
  Component& attachComponent(const Type& type);

  // Looking for components -----------------------------------------------------------------------------------------

  // T may be a component's own class, a base of it, or an interface that it fulfils. None when there is none.
  template <class T>
  Ref<T> find() const {
    for (Component* component : components_)
      if (T* found = as<T>(component)) return found;
    return nullptr;
  }
  template <class T>
  List<Ref<T>> findAll() const {
    List<Ref<T>> found;
    collect<T>(found);
    return found;
  }
  // Here and below, depth first in the order of the tree.
  template <class T>
  Ref<T> findBelow(Among among = Among::active) const {
    List<Ref<T>> found;
    visit(among, [&](const SceneObject& object) {
      if (found.empty()) object.collect<T>(found);
      return found.empty();
    });
    return found.empty() ? nullptr : found[0];
  }
  template <class T>
  List<Ref<T>> findAllBelow(Among among = Among::active) const {
    List<Ref<T>> found;
    visit(among, [&](const SceneObject& object) {
      object.collect<T>(found);
      return true;
    });
    return found;
  }
  // Here and above.
  template <class T>
  Ref<T> findAbove() const {
    for (const SceneObject* object = this; object; object = object->parent_)
      if (Ref<T> found = object->find<T>()) return found;
    return nullptr;
  }

 private:
  friend class Scene;
  friend class Life;
  friend class Component;
  friend struct Names;

  struct Place {
    Vector3 position;
    Quaternion rotation;
    Vector3 scale{1, 1, 1};
  };

  SceneObject();
  ~SceneObject() override;
  static void* operator new(std::size_t size);
  static void operator delete(void* memory, std::size_t size);

  template <class T>
  static T* as(Component* component) {
    if constexpr (std::is_base_of_v<Component, T> && !std::is_same_v<Component, T>)
      return component->type().isA(T::staticType()) ? static_cast<T*>(component) : nullptr;
    else
      return dynamic_cast<T*>(component);
  }
  template <class T>
  void collect(List<Ref<T>>& found) const {
    for (Component* component : components_)
      if (T* match = as<T>(component)) found.add(match);
  }
  template <class Visitor>
  bool visit(Among among, Visitor&& visitor) const {
    if (among == Among::active && !activeInScene_ && !(template_ && active_)) return true;
    if (!visitor(*this)) return false;
    for (const SceneObject* child : children_)
      if (!child->visit(among, visitor)) return false;
    return true;
  }

  void moved() {
    if (!worldKnown_) return;
    worldKnown_ = false;
    if (tellsMoves_) [[unlikely]]
      for (Component* component : components_) component->onMoved();
    for (SceneObject* child : children_) child->moved();
  }
  SceneObject* copyTree(std::vector<const SceneObject*>& originals) const;
  void enter(SceneObject* parent, Scene* scene);
  void setTemplate(bool on);
  void attach(SceneObject* parent);
  void detach();
  void refreshActive();
  void spreadActive(List<Ref<Component>>& changed);

  inline static std::uint32_t treeVersion_ = 0;

  // What a moving object touches comes first, in one line of the processor's cache.
  mutable bool worldKnown_ = false;
  bool tellsMoves_ = false;
  bool active_ = true, activeInScene_ = false, template_ = false, destroyed_ = false;
  mutable bool anglesWritten_ = true;
  SceneObject* parent_ = nullptr;
  Place place_;
  int layer_ = 0;
  mutable std::uint32_t version_ = 0;
  mutable Matrix world_;
  mutable Vector3 angles_;

  List<SceneObject*> children_;
  List<Component*> components_;
  Scene* scene_ = nullptr;  // of a tree's root
  std::string tag_;
  struct Name* name_ = nullptr;
  SceneObject *sameNameBefore_ = nullptr, *sameNameAfter_ = nullptr;
};

// In all loaded scenes and among the surviving objects ---------------------------------------------------------------

// An active object of that name, or none. Cheap enough to ask every frame.
Ref<SceneObject> findObject(std::string_view name);
// All components of a class, in the order of the scenes and trees.
List<Ref<SceneObject>> allRoots();
template <class T>
List<Ref<T>> findAllInScenes(Among among = Among::active) {
  List<Ref<T>> found;
  for (const Ref<SceneObject>& root : allRoots()) found.addAll(root->findAllBelow<T>(among));
  return found;
}
template <class T>
Ref<T> findInScenes(Among among = Among::active) {
  for (const Ref<SceneObject>& root : allRoots())
    if (Ref<T> found = root->findBelow<T>(among)) return found;
  return nullptr;
}

namespace detail {
template <class T>
T componentOf(const Ref<SceneObject>& object) {
  using Target = std::remove_pointer_t<decltype(std::declval<T>().get())>;
  return object ? object->find<Target>() : T();
}
}  // namespace detail

}  // namespace platform
