// The scene graph: a tree of named objects, each with a transform, an active flag and components.
#pragma once

#include <string>

#include "platform/scene/Component.h"

namespace platform {

class Scene;

// Which objects a search looks at.
enum class Among { active, all };
// Which transform is preserved when an object is reparented.
enum class Keep { world, local };

class SceneObject final : public RefTarget {
 public:
  // Creation and destruction -----------------------------------------------------------------------------------
  // An empty object below a parent, or in the current scene.
  static Ref<SceneObject> make(std::string name, Ref<SceneObject> parent = nullptr);
  // Deep copy. References within the subtree are remapped to the copy. Running sequences, tweens and handlers added by
  // code are not copied. The copy's name gets the suffix "(Clone)".
  Ref<SceneObject> copy(Ref<SceneObject> parent = nullptr) const;
  Ref<SceneObject> copyAt(Vector3 position, Quaternion rotation, Ref<SceneObject> parent = nullptr) const;
  // Deferred to the end of the frame; until then the object works as before.
  void destroy();
  // Immediate: references to it, its components and its descendants are null when this returns.
  void destroyNow();

  // Name, layer, tag -------------------------------------------------------------------------------------------
  const std::string& name() const;
  void rename(std::string name);
  int layer() const { return layer_; }  // 0 to 31, for cameras and ray casts
  void setLayer(int layer) { layer_ = layer; }
  void setLayerBelow(int layer);  // for this object and all descendants
  const std::string& tag() const { return tag_; }
  void setTag(std::string tag) { tag_ = std::move(tag); }

  // The tree ---------------------------------------------------------------------------------------------------
  Ref<SceneObject> parent() const { return parent_; }
  Ref<SceneObject> root() const;
  // Appends it as the last child. With a null parent it becomes a root of its scene.
  void setParent(Ref<SceneObject> parent, Keep keep = Keep::world);
  int childCount() const { return children_.count(); }
  Ref<SceneObject> child(int i) const;                  // throws an Error if out of range
  Ref<SceneObject> child(std::string_view path) const;  // "door/handle"; null if not found
  List<Ref<SceneObject>> children() const;              // a copy, safe to iterate while the tree changes
  int siblingIndex() const;
  void setSiblingIndex(int i);  // clamped to the last
  Ref<Scene> scene() const;
  std::string path() const;  // for messages
  // Incremented whenever any object's parent or sibling index changes; for invalidating caches.
  static std::uint32_t treeVersion() { return treeVersion_; }

  // State ------------------------------------------------------------------------------------------------------
  bool isActive() const { return active_; }                // its own flag
  bool isActiveInScene() const { return activeInScene_; }  // its own flag and those of all ancestors
  void setActive(bool active);
  // Templates belong to no scene: they can be read and copied, but their components never run.
  bool isTemplate() const { return template_; }
  // Keeps a root object when the main scene changes. A child shares the fate of its root.
  void surviveSceneChanges();

  // Transform --------------------------------------------------------------------------------------------------
  Vector3 position() const { return parent_ ? world().origin : local_.position; }
  Quaternion rotation() const;
  Vector3 worldScale() const;
  void setPosition(Vector3 position);
  void setRotation(Quaternion rotation);
  Vector3 localPosition() const { return local_.position; }
  Quaternion localRotation() const { return local_.rotation; }
  Vector3 angles() const;  // local Euler angles, as last set
  Vector3 scale() const { return local_.scale; }
  void setLocalPosition(Vector3 position) {
    local_.position = position;
    moved();
  }
  void setLocalRotation(Quaternion rotation);
  void setAngles(Vector3 angles);
  void setScale(Vector3 scale);
  void setScale(float scale) { setScale({scale, scale, scale}); }
  void resetTransform();  // local position 0, no rotation, scale 1

  Vector3 right() const { return rotation() * Vector3{1, 0, 0}; }
  Vector3 up() const { return rotation() * Vector3{0, 1, 0}; }
  Vector3 forward() const { return rotation() * Vector3{0, 0, 1}; }
  const Matrix& world() const;
  Vector3 toWorld(Vector3 local) const { return world().point(local); }
  Vector3 toLocal(Vector3 point) const { return world().inverse().point(point); }
  void turn(Vector3 axis, float degrees);              // about a local axis
  void lookAt(Vector3 point, Vector3 up = {0, 1, 0});  // does nothing for its own position
  // Changes whenever the world transform does; for invalidating caches.
  std::uint32_t transformVersion() const { return world(), version_; }
  // From now on its components get onMoved(). Cheaper than polling thousands of objects that rarely move.
  void enableOnMoved() { callsOnMoved_ = true; }

  // Components -------------------------------------------------------------------------------------------------
  template <class T>
  Ref<T> add() {
    return static_cast<T*>(add(T::staticType()).get());
  }
  Ref<Component> add(const Type& type);
  // A copy of another object's component, field by field.
  Ref<Component> addCopyOf(const Component& component);
  const List<Component*>& components() const { return components_; }

  // For template readers: these run no life cycle callbacks ---------------------------------------------------------
  static SceneObject* makeTemplate(std::string name, SceneObject* parent);
  SceneObject* copyAsTemplate(std::string name) const;
  Component& attachComponent(const Type& type);

  // Looking for components -----------------------------------------------------------------------------------------

  // T may be a component class, a base class or an interface. Returns null if there is no match.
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
  // Searches this object and its descendants, depth first.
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
  // Searches this object and its ancestors.
  template <class T>
  Ref<T> findAbove() const {
    for (const SceneObject* object = this; object; object = object->parent_)
      if (Ref<T> found = object->find<T>()) return found;
    return nullptr;
  }

 private:
  friend class Scene;
  friend class Lifecycle;
  friend class Component;
  friend struct Names;

  struct Transform {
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
    if (callsOnMoved_) [[unlikely]]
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

  // The members that a move touches come first, to share a cache line.
  mutable bool worldKnown_ = false;
  bool callsOnMoved_ = false;
  bool active_ = true, activeInScene_ = false, template_ = false, destroyed_ = false;
  mutable bool anglesWritten_ = true;
  SceneObject* parent_ = nullptr;
  Transform local_;
  int layer_ = 0;
  mutable std::uint32_t version_ = 0;
  mutable Matrix world_;
  mutable Vector3 angles_;

  List<SceneObject*> children_;
  List<Component*> components_;
  Scene* scene_ = nullptr;  // set on roots only
  std::string tag_;
  struct Name* name_ = nullptr;
  SceneObject *sameNameBefore_ = nullptr, *sameNameAfter_ = nullptr;
};

// In all loaded scenes and among the surviving objects ---------------------------------------------------------------

// An active object with that name, or null. A hash lookup, cheap enough for every frame.
Ref<SceneObject> findObject(std::string_view name);
// The root objects, in scene order.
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
