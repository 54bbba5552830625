/*
 * Implements the object tree: names, parents, active state, placement and components. New and
 * copied trees begin as inactive templates, so they can be filled in quietly; enter() then links
 * them to a parent or scene and activates them. A change that may affect activity ends in
 * refreshActive(), which first updates the flags of the subtree and then lets Lifecycle run
 * callbacks. Only roots have a scene_, and objects below them find it through root(). World
 * placement is derived from the local values and the parent chain.
 */
#include "platform/scene/SceneObject.h"

#include <unordered_map>

#include "platform/basics/PoolAllocator.h"
#include "platform/scene/Lifecycle.h"

namespace platform {

// An interned name, with a linked list of the objects that have it, oldest first.
struct Name {
  std::string text;
  SceneObject *first = nullptr, *last = nullptr;
};

struct Names {
  // The Name owns the text that its key points to.
  static std::unordered_map<std::string_view, std::unique_ptr<Name>>& all() {
    static std::unordered_map<std::string_view, std::unique_ptr<Name>> names;
    return names;
  }

  static Name* named(std::string text) {
    if (auto known = all().find(text); known != all().end()) return known->second.get();
    auto name = std::make_unique<Name>(Name{std::move(text)});
    // The Name lives on the heap, so its text, and with it the key, stays put when the map grows.
    return all().emplace(name->text, std::move(name)).first->second.get();
  }

  // The object must not be in a name list yet. It goes to the end, so a renamed object counts as
  // the newest holder of its name.
  static void give(SceneObject& object, Name* name) {
    object.name_ = name;
    object.sameNameBefore_ = name->last;
    (name->last ? name->last->sameNameAfter_ : name->first) = &object;
    name->last = &object;
  }

  static void take(SceneObject& object) {
    Name* name = object.name_;
    SceneObject *before = object.sameNameBefore_, *after = object.sameNameAfter_;
    (before ? before->sameNameAfter_ : name->first) = after;
    (after ? after->sameNameBefore_ : name->last) = before;
    object.sameNameBefore_ = object.sameNameAfter_ = nullptr;
    object.name_ = nullptr;
    // The last holder takes the Name with it, and references obtained from name() end there.
    if (!name->first) all().erase(all().find(name->text));
  }

  // Returns the longest-standing holder that is active; inactive objects and templates aren't
  // found.
  static SceneObject* findActive(std::string_view text) {
    auto name = all().find(text);
    if (name == all().end()) return nullptr;
    for (SceneObject* object = name->second->first; object; object = object->sameNameAfter_)
      if (object->activeInScene_) return object;
    return nullptr;
  }
};

Ref<SceneObject> findObject(std::string_view name) { return Names::findActive(name); }

SceneObject::SceneObject() = default;

SceneObject::~SceneObject() {
  // A copy has no name until its maker gives it one.
  if (name_) Names::take(*this);
}

void* SceneObject::operator new(std::size_t size) { return poolAllocate(size); }
void SceneObject::operator delete(void* memory, std::size_t size) { poolFree(memory, size); }

// Making and ending ---------------------------------------------------------------------------------------------------

SceneObject* SceneObject::makeTemplate(std::string name, SceneObject* parent) {
  // Runs no callbacks, even under a parent that is active.
  auto* object = new SceneObject;
  Names::give(*object, Names::named(std::move(name)));
  object->template_ = true;
  if (parent) object->attach(parent);
  return object;
}

Ref<SceneObject> SceneObject::make(std::string name, Ref<SceneObject> parent) {
  SceneObject* object = makeTemplate(std::move(name), nullptr);
  // A null or already destroyed parent makes the object a root of the current scene.
  object->enter(parent.get(), nullptr);
  return object;
}

// Copies the structure and plain values, but neither component fields nor the top object's name;
// copyAsTemplate() adds these. originals collects the visited objects for its later passes.
SceneObject* SceneObject::copyTree(std::vector<const SceneObject*>& originals) const {
  auto* object = new SceneObject;
  Copying::begin(const_cast<SceneObject&>(*this), *object);
  originals.push_back(this);
  object->template_ = true;
  object->active_ = active_;
  object->local_ = local_;
  object->anglesWritten_ = anglesWritten_;
  object->angles_ = angles_;
  object->layer_ = layer_;
  object->tag_ = tag_;
  object->components_.reserve(components_.size());
  for (Component* component : components_) {
    Component* copied = component->type().create();
    copied->object_ = object;
    copied->enabled_ = component->enabled_;
    Copying::begin(*component, *copied);
    object->components_.push_back(copied);
  }
  object->children_.reserve(children_.size());
  for (const SceneObject* child : children_) {
    // Such a child is being ended, possibly by the callback that asked for this copy.
    if (child->destroyed_) continue;
    SceneObject* copied = child->copyTree(originals);
    Names::give(*copied, child->name_);
    copied->parent_ = object;
    object->children_.push_back(copied);
  }
  return object;
}

SceneObject* SceneObject::copyAsTemplate(std::string name) const {
  std::vector<const SceneObject*> originals;
  SceneObject* object = copyTree(originals);
  Names::give(*object, Names::named(std::move(name)));
  // Copy fields once the whole tree exists, so that references can be remapped.
  for (const SceneObject* original : originals)
    for (Component* component : original->components_)
      component->type().copyFields(Copying::copyOf(*component), component);
  // Runs after the last field is copied, because any component may refer to any object in the
  // tree.
  for (const SceneObject* original : originals) {
    for (Component* component : original->components_) Copying::end(*component);
    Copying::end(const_cast<SceneObject&>(*original));
  }
  return object;
}

Ref<SceneObject> SceneObject::copy(Ref<SceneObject> parent) const {
  // Copying "Door(Clone)" gives "Door(Clone)(Clone)".
  SceneObject* object = copyAsTemplate(name() + "(Clone)");
  object->enter(parent.get(), nullptr);
  return object;
}

Ref<SceneObject> SceneObject::copyAt(Vector3 position, Quaternion rotation, Ref<SceneObject> parent) const {
  SceneObject* object = copyAsTemplate(name() + "(Clone)");
  // The place is set before enter(), so onCreated already sees it. The arguments are world values
  // and are converted to the parent's space.
  if (parent) {
    object->local_.position = parent->toLocal(position);
    object->setLocalRotation(parent->rotation().inverse() * rotation);
  } else {
    object->local_.position = position;
    object->setLocalRotation(rotation);
  }
  object->enter(parent.get(), nullptr);
  return object;
}

// Attaches a detached tree to a parent or scene, and activates it.
void SceneObject::enter(SceneObject* parent, Scene* scene) {
  if (parent) {
    attach(parent);
  } else {
    scene_ = scene ? scene : Scene::current().get();
    scene_->roots_.push_back(this);
  }
  // Under a template parent the tree stays a template and thus inactive. This has to come before
  // refreshActive(), which reads the flag.
  setTemplate(parent && parent->template_);
  refreshActive();
}

void SceneObject::setTemplate(bool on) {
  template_ = on;
  for (SceneObject* child : children_) child->setTemplate(on);
}

// The object keeps working until endOfFrame(), whereas destroyNow() ends it before returning.
void SceneObject::destroy() { Lifecycle::endLater(Ref<SceneObject>(this)); }
void SceneObject::destroyNow() { Lifecycle::end(*this); }

// Name, layer ---------------------------------------------------------------------------------------------------------

const std::string& SceneObject::name() const { return name_->text; }

void SceneObject::rename(std::string name) {
  // This may erase the old Name. The new name is passed by value, so it survives even if it came
  // from this object's name().
  Names::take(*this);
  Names::give(*this, Names::named(std::move(name)));
}

void SceneObject::setLayerBelow(int layer) {
  layer_ = layer;
  for (SceneObject* child : children_) child->setLayerBelow(layer);
}

// The tree ------------------------------------------------------------------------------------------------------------

void SceneObject::attach(SceneObject* parent) {
  // The object must be detached. Template and active flags are left to the caller.
  parent_ = parent;
  parent->children_.push_back(this);
  ++treeVersion_;
  moved();
}

// Leaves activeInScene_ as it was, so moving an active object to another active parent doesn't
// disable and enable its components.
void SceneObject::detach() {
  if (parent_) parent_->children_.remove(this);
  if (scene_) scene_->roots_.remove(this);
  parent_ = nullptr;
  scene_ = nullptr;
  ++treeVersion_;
}

Ref<SceneObject> SceneObject::root() const {
  const SceneObject* object = this;
  while (object->parent_) object = object->parent_;
  return const_cast<SceneObject*>(object);
}

Ref<Scene> SceneObject::scene() const { return root()->scene_; }

void SceneObject::setParent(Ref<SceneObject> parent, Keep keep) {
  // Checked before anything changes, so a refused move leaves the tree intact.
  for (SceneObject* above = parent.get(); above; above = above->parent_)
    if (above == this) throw Error(path() + " can't hang below itself");
  // World values must be read before detach() cuts the parent chain.
  Vector3 position = this->position(), size = worldScale();
  Quaternion rotation = this->rotation();
  // Setting the same parent again keeps the place among the siblings. A null parent always
  // relinks, which moves a root to the end of its scene.
  if (parent.get() != parent_ || !parent) {
    // Looked up through the old root, so an object that becomes a root stays in its scene.
    Scene* scene = this->scene().get();
    detach();
    if (parent) {
      attach(parent.get());
    } else {
      scene_ = scene ? scene : Scene::current().get();
      scene_->roots_.push_back(this);
    }
  }
  moved();
  if (keep == Keep::world) {
    setPosition(position);
    setRotation(rotation);
    // Under a parent with scale 0 the world scale can't be preserved, so the local one is kept.
    Vector3 around = parent_ ? parent_->worldScale() : Vector3{1, 1, 1};
    Vector3 scale = local_.scale;
    // A world size of 6 under a parent scaled by 2 gives a local scale of 3.
    if (around.x != 0) scale.x = size.x / around.x;
    if (around.y != 0) scale.y = size.y / around.y;
    if (around.z != 0) scale.z = size.z / around.z;
    setScale(scale);
  }
  setTemplate(parent_ && parent_->template_);
  // Uses a copy of the list, since the callback may add or remove components.
  for (Component* component : List<Component*>(components_)) component->onParentChanged(keep);
  refreshActive();
}

Ref<SceneObject> SceneObject::child(int i) const { return children_[i]; }

Ref<SceneObject> SceneObject::child(std::string_view path) const {
  // For "arm/hand" this is "arm", and "hand" is looked up below it. The first child called "arm"
  // decides; later ones of that name aren't searched.
  std::string_view name = path.substr(0, path.find('/'));
  for (SceneObject* child : children_) {
    if (child->name() != name) continue;
    return name.size() == path.size() ? child : child->child(path.substr(name.size() + 1));
  }
  return nullptr;
}

List<Ref<SceneObject>> SceneObject::children() const { return {children_.begin(), children_.end()}; }

int SceneObject::siblingIndex() const {
  const List<SceneObject*>& siblings = parent_ ? parent_->children_ : scene_ ? scene_->roots_ : children_;
  // A root without a scene searches its own children, isn't among them and gets 0.
  return std::max(siblings.indexOf(const_cast<SceneObject*>(this)), 0);
}

void SceneObject::setSiblingIndex(int i) {
  if (!parent_ && !scene_) return;
  List<SceneObject*>& siblings = parent_ ? parent_->children_ : scene_->roots_;
  siblings.remove(this);
  // The index counts without the object itself: with 4 siblings, 9 is clamped to 3, which is the
  // end.
  siblings.insertAt(std::clamp(i, 0, siblings.count()), this);
  ++treeVersion_;
}

std::string SceneObject::path() const { return parent_ ? parent_->path() + "/" + name() : name(); }

// State ---------------------------------------------------------------------------------------------------------------

void SceneObject::setActive(bool active) {
  active_ = active;
  refreshActive();
}

void SceneObject::refreshActive() {
  List<Ref<Component>> changed;
  spreadActive(changed);
  Lifecycle::refresh(changed);
}

void SceneObject::spreadActive(List<Ref<Component>>& changed) {
  // Reads the parent's flag, so parents must be brought up to date first.
  bool now = active_ && !template_ && !destroyed_ && (parent_ ? parent_->activeInScene_ : scene_ != nullptr);
  // Nothing below can change either, as children depend on this object only through
  // activeInScene_.
  if (now == activeInScene_) return;
  activeInScene_ = now;
  // Collected instead of notified, so that callbacks find the whole subtree in its new state.
  for (Component* component : components_) changed.push_back(component);
  for (SceneObject* child : children_) child->spreadActive(changed);
}

void SceneObject::surviveSceneChanges() {
  // Has no effect on an object below another one; its root decides.
  if (parent_ || !scene_) return;
  Scene::surviving()->take(this);
}

// Place ---------------------------------------------------------------------------------------------------------------

const Matrix& SceneObject::world() const {
  // version_ rises when the matrix is recomputed, so several moves between two reads count once.
  if (!worldKnown_) {
    Matrix own = Matrix::of(local_.position, local_.rotation, local_.scale);
    world_ = parent_ ? parent_->world() * own : own;
    worldKnown_ = true;
    ++version_;
  }
  return world_;
}

Quaternion SceneObject::rotation() const { return parent_ ? parent_->rotation() * local_.rotation : local_.rotation; }

Vector3 SceneObject::worldScale() const { return parent_ ? parent_->worldScale() * local_.scale : local_.scale; }

void SceneObject::setPosition(Vector3 position) { setLocalPosition(parent_ ? parent_->toLocal(position) : position); }

void SceneObject::setRotation(Quaternion rotation) {
  // The world rotation is parent times local, so the parent's inverse goes on the left.
  setLocalRotation(parent_ ? parent_->rotation().inverse() * rotation : rotation);
}

void SceneObject::setLocalRotation(Quaternion rotation) {
  local_.rotation = rotation;
  // Makes angles() derive its values from the new rotation.
  anglesWritten_ = false;
  moved();
}

Vector3 SceneObject::angles() const {
  // Angles set by setAngles() are returned as written: 370 degrees stays 370, although the
  // rotation equals one of 10.
  if (!anglesWritten_) angles_ = anglesOf(local_.rotation);
  anglesWritten_ = true;
  return angles_;
}

void SceneObject::setAngles(Vector3 angles) {
  local_.rotation = rotationOf(angles);
  angles_ = angles;
  anglesWritten_ = true;
  moved();
}

void SceneObject::setScale(Vector3 scale) {
  local_.scale = scale;
  moved();
}

void SceneObject::resetTransform() {
  local_ = {};
  angles_ = {};
  anglesWritten_ = true;
  moved();
}

void SceneObject::turn(Vector3 axis, float degrees) {
  // Multiplying on the right turns about the object's own axis, not the parent's.
  setLocalRotation(local_.rotation * rotationAbout(axis, degrees));
}

void SceneObject::lookAt(Vector3 point, Vector3 up) {
  Vector3 direction = point - position();
  // Within about 0.00001 units there is no usable direction, so the rotation is kept.
  if (squaredLength(direction) > 1e-10f) setRotation(lookRotation(direction, up));
}

// Components ----------------------------------------------------------------------------------------------------------

Component& SceneObject::attachComponent(const Type& type) {
  // A type without a create function can't be instantiated.
  if (!type.create) throw Error(type.name + " can't stand on its own");
  Component* component = type.create();
  component->object_ = this;
  components_.push_back(component);
  // No callbacks have run yet, so the caller can still fill in fields before activation.
  return *component;
}

Ref<Component> SceneObject::add(const Type& type) {
  Component& component = attachComponent(type);
  // On an active object this runs onCreated and, if enabled, onEnabled before returning. If these
  // destroy the component, the returned Ref is null.
  Lifecycle::refresh(component);
  return component;
}

Ref<Component> SceneObject::addCopyOf(const Component& component) {
  Ref<Component> copy = add(component.type());
  // Fields are copied after add(), so callbacks that it triggers see the values from create().
  if (copy) component.type().copyFields(copy.get(), const_cast<Component*>(&component));
  return copy;
}

}  // namespace platform
