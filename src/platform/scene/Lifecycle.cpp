/*
 * Decides when components get their callbacks and when destroyed objects are freed. refresh()
 * compares the state a component should have with the one it was last told, and queues unstarted
 * ones for startSteps(), which puts them on the update lists that the step functions run. end()
 * sends the farewell callbacks, makes Refs null and parks the memory until endOfFrame() frees it.
 * Flags change before the callback that reports them, because a callback may re-enter these
 * functions. Exceptions from callbacks are logged, so the remaining components still get their
 * turn.
 */
#include "platform/scene/Lifecycle.h"

#include "platform/basics/Log.h"

namespace platform {

namespace {

// The last order number given out; the first component to be created gets 1.
std::uint64_t created = 0;
UpdateList frameTurns, physicsTurns, lateTurns, cameraTurns;
std::vector<Ref<Component>> starting;
std::vector<Ref<SceneObject>> endingObjects;
std::vector<Ref<Component>> endingComponents;
// Destroyed objects and components whose memory a running step may still use.
std::vector<SceneObject*> deadObjects;
std::vector<Component*> deadComponents;

template <class Step>
void guarded(const char* name, const Component& component, Step step) {
  try {
    step();
  } catch (...) {
    reportError(name, &component);
  }
}

// Which of the component's fields was empty. One that its DESCRIPTION doesn't list is so in every copy of a template.
std::string emptyField(const Component& component, const MissingTarget& error) {
  const std::string& owner = component.type().name;
  const std::string_view what = error.what();  // ends with the function, if that has a name to be found by
  if (!what.ends_with("destroyed") && what.find(owner + "::") == what.npos) return "";  // another one's code
  std::string fields;
  for (const Type* type = &component.type(); type; type = type->base)
    for (const Field& field : type->fields) {
      // A field counts if its type wraps the missing one, as "Ref<Door>" does for an error.type of
      // "Door".
      if (!field.type->name.ends_with("<" + error.type + ">")) continue;
      AssetWriter value;
      field.type->write(field.in(const_cast<Component*>(&component)), value);
      if (value.take() == "null") fields += (fields.empty() ? "" : " or ") + std::string(field.name);
    }
  // If the fields door and gate are both null, a component of type Lift yields "; empty is door or
  // gate of DESCRIPTION(Lift)".
  return (fields.empty() ? std::string("; it is no field of DESCRIPTION(")
                         : "; empty is " + fields + " of DESCRIPTION(") +
         owner + ")";
}

}  // namespace

// Must be called from a catch handler: the bare throw below fetches the current exception, and
// without one it would terminate the program. A dead component is named without its object, since
// deferDelete() has cleared object_.
void reportError(const char* step, const Component* component) {
  std::string where;
  if (component && component->alive())
    where = component->type().name + " of " + component->object().path() + ", ";
  else if (component)
    where = component->type().name + ", ";
  std::string what = "something unknown";
  try {
    throw;
  } catch (const MissingTarget& error) {
    what = error.what() + (component && component->alive() ? emptyField(*component, error) : "");
  } catch (const std::exception& error) {
    what = error.what();
  } catch (...) {
  }
  logError(where + step + ": " + what);
}

void detail::guarded(const char* what, const std::function<void()>& handler) {
  try {
    handler();
  } catch (...) {
    reportError(what, nullptr);
  }
}

// Turns ---------------------------------------------------------------------------------------------------------------

void UpdateList::add(Component& component) { added_.push_back({component.order_, &component}); }

// Leaves a gap instead of erasing, because run() may be walking entries_ by index. The gap keeps
// its order number, so the binary search still works on the sorted list.
void UpdateList::remove(Component& component) {
  auto before = [](const Entry& entry, std::uint64_t order) { return entry.order < order; };
  auto at = std::lower_bound(entries_.begin(), entries_.end(), component.order_, before);
  if (at != entries_.end() && at->component == &component) {
    at->component = nullptr;
    gaps_ = true;
  }
  // A component added since the last tidy() is still waiting here and would otherwise get turns
  // after its removal.
  std::erase_if(added_, [&](const Entry& entry) { return entry.component == &component; });
}

void UpdateList::tidy() {
  auto earlier = [](const Entry& a, const Entry& b) { return a.order < b.order; };
  // Gaps go before the merge, as a component removed and added again would otherwise have two
  // entries with one order number. With orders 2, 5, 9, a gap at 5, and 7 and 3 added, the result
  // is 2, 3, 7, 9.
  if (gaps_) std::erase_if(entries_, [](const Entry& entry) { return !entry.component; });
  gaps_ = false;
  if (added_.empty()) return;
  std::sort(added_.begin(), added_.end(), earlier);
  auto middle = static_cast<long>(entries_.size());
  entries_.insert(entries_.end(), added_.begin(), added_.end());
  std::inplace_merge(entries_.begin(), entries_.begin() + middle, entries_.end(), earlier);
  added_.clear();
}

template <class Update>
void UpdateList::run(const char* name, Update update) {
  // Additions made during the run wait in added_ until the next one, so entries_ keeps its size
  // while it is walked.
  tidy();
  std::size_t next = 0;
  Component* current = nullptr;
  while (next < entries_.size()) {
    try {
      while (next < entries_.size()) {
        // The index moves on before the call. If entry 2 throws, next is already 3, and the outer
        // loop enters the try block again from there.
        current = entries_[next++].component;
        if (current) update(*current);
      }
    } catch (...) {
      reportError(name, current);
    }
  }
}

// Coming to life ------------------------------------------------------------------------------------------------------

void Lifecycle::setUpdating(Component& component, bool on) {
  // A component belongs on its lists just while it is both active and started; callers keep to
  // this, so nothing is added twice. The type's flags pick the lists, and one component can be on
  // several.
  const Type& type = component.type();
  auto change = [&](UpdateList& turns) { on ? turns.add(component) : turns.remove(component); };
  if (type.steps) change(frameTurns);
  if (type.physicsSteps) change(physicsTurns);
  if (type.lateSteps) change(lateTurns);
  if (type.cameraSteps) change(cameraTurns);
}

// Takes Refs because a callback of one component may destroy another further down the list.
void Lifecycle::refresh(const List<Ref<Component>>& components) {
  for (const Ref<Component>& component : components)
    if (component) refresh(*component);
}

void Lifecycle::refresh(Component& component) {
  if (component.destroyed_) return;
  bool shown = component.object_->activeInScene_;
  // Creation waits until the object is first active in a scene, whether or not the component is
  // enabled. The order number is drawn here, so updates follow the order of first activation, not
  // of construction.
  if (shown && !component.created_) {
    component.created_ = true;
    component.order_ = ++created;
    guarded("onCreated", component, [&] { component.onCreated(); });
    if (component.destroyed_) return;
    // onCreated may have switched the object off or on, so the earlier answer is stale.
    shown = component.object_->activeInScene_;
  }
  bool active = shown && component.enabled_;
  // Also ends the outer call when a nested refresh() from onCreated has already settled the state.
  if (active == component.active_) return;
  component.active_ = active;
  if (active) {
    // An unstarted component gets no updates yet. Switching it off and on before the next
    // startSteps() queues it twice, and started_ filters out the second entry.
    if (component.started_)
      setUpdating(component, true);
    else
      starting.push_back(component);
    guarded("onEnabled", component, [&] { component.onEnabled(); });
  } else {
    if (component.started_) setUpdating(component, false);
    guarded("onDisabled", component, [&] { component.onDisabled(); });
  }
}

// Taking turns --------------------------------------------------------------------------------------------------------

void Lifecycle::startSteps() {
  // Components created in a start step start in the same frame, so that none is updated before it has started.
  for (std::size_t i = 0; i < starting.size(); ++i) {
    // The pointer is taken out of the vector first, since onStart may activate components and make
    // starting reallocate.
    Component* component = starting[i].get();
    // A component that is inactive now loses its place in the queue; its next activation queues it
    // again.
    if (!component || component->started_ || !component->active_) continue;
    // Both steps precede onStart, so that a component which disables itself there is properly
    // taken off the lists.
    component->started_ = true;
    setUpdating(*component, true);
    guarded("onStart", *component, [&] { component->onStart(); });
  }
  starting.clear();
}

void Lifecycle::physicsStep() {
  physicsTurns.run("onPhysicsStep", [](Component& component) { component.onPhysicsStep(); });
}

void Lifecycle::perFrameSteps() {
  frameTurns.run("onFrame", [](Component& component) { component.onFrame(); });
}

void Lifecycle::lateSteps() {
  lateTurns.run("onLateFrame", [](Component& component) { component.onLateFrame(); });
  // Runs after the whole late list, so onCameraFrame sees what onLateFrame has moved.
  cameraTurns.run("onCameraFrame", [](Component& component) { component.onCameraFrame(); });
}

// Ending --------------------------------------------------------------------------------------------------------------

void Lifecycle::gather(SceneObject& object, List<Ref<Component>>& components) {
  // An object's own components come before those of its children, so parents are notified first.
  for (Component* component : object.components_) components.add(component);
  for (SceneObject* child : object.children_) gather(*child, components);
}

// The caller has set destroyed_ already, which makes refresh() ignore the component if a callback
// changes its state. onDestroyed pairs with onCreated: a component that was never created gets
// neither.
void Lifecycle::notifyDestroyed(Component& component) {
  if (component.active_) {
    component.active_ = false;
    if (component.started_) setUpdating(component, false);
    guarded("onDisabled", component, [&] { component.onDisabled(); });
  }
  if (component.created_) guarded("onDestroyed", component, [&] { component.onDestroyed(); });
  stopSequencesOf(component.runs_);
}

// Refs turn null at once, but the memory stays until endOfFrame(), because a running callback may
// belong to this component. The null object_ tells end() that this has been done.
void Lifecycle::deferDelete(Component& component) {
  component.destroyed_ = true;
  // Repeated because other components' callbacks have run since notifyDestroyed().
  stopSequencesOf(component.runs_);
  component.invalidateRefs();
  component.object_ = nullptr;
  deadComponents.push_back(&component);
}

void Lifecycle::deferDelete(SceneObject& object) {
  for (Component* component : object.components_) deferDelete(*component);
  for (SceneObject* child : object.children_) deferDelete(*child);
  object.destroyed_ = true;
  object.activeInScene_ = false;
  object.invalidateRefs();
  deadObjects.push_back(&object);
}

void Lifecycle::end(SceneObject& object) {
  if (object.destroyed_) return;
  object.destroyed_ = true;
  // onDisabled and onDestroyed may add objects to the subtree or take them out.
  auto inside = [&](const SceneObject* part) {
    while (part && part != &object) part = part->parent_;
    return part != nullptr;
  };
  // Each pass gathers afresh, until one finds nothing to notify. If onDestroyed adds a child with
  // a component, the second pass notifies it and the third ends the loop.
  for (bool more = true; more;) {
    more = false;
    List<Ref<Component>> components;
    gather(object, components);
    for (const Ref<Component>& component : components) {
      // An earlier callback may have destroyed the component, begun to end it, or moved its object
      // out of the subtree, in which case it lives on.
      if (!component || component->destroyed_ || !inside(component->object_)) continue;
      component->destroyed_ = more = true;
      notifyDestroyed(*component);
    }
    if (!object.alive()) return;  // an ancestor was destroyed meanwhile
  }
  // Cuts the top object from its parent or scene; the links below stay, as deferDelete() follows
  // them.
  object.detach();
  deferDelete(object);
}

void Lifecycle::end(Component& component) {
  if (component.destroyed_) return;
  component.destroyed_ = true;
  notifyDestroyed(component);
  if (!component.object_) return;  // its object was destroyed meanwhile
  // The object lives on, so its list must forget the component before the memory is freed.
  component.object_->components_.remove(&component);
  deferDelete(component);
}

// Requests are kept as Refs, so one made twice, or for something destroyed in the meantime, is
// null by the end of the frame and is skipped.
void Lifecycle::endLater(Ref<SceneObject> object) { endingObjects.push_back(object); }
void Lifecycle::endLater(Ref<Component> component) { endingComponents.push_back(component); }

void Lifecycle::endOfFrame() {
  // Loops by index because callbacks may queue more, which are then handled in the same loop. A
  // component queued while the objects below are ending waits for the next frame's end.
  for (std::size_t i = 0; i < endingComponents.size(); ++i)
    if (Component* component = endingComponents[i].get()) end(*component);
  endingComponents.clear();
  for (std::size_t i = 0; i < endingObjects.size(); ++i)
    if (SceneObject* object = endingObjects[i].get()) end(*object);
  endingObjects.clear();

  std::vector<Component*> pinned;
  // Works on a moved-out list, so that anything added during the deletions isn't lost.
  auto components = std::move(deadComponents);
  deadComponents.clear();
  for (Component* component : components) {
    // A pinned component is kept and tried again at the next frame's end.
    if (component->pins_ > 0)
      pinned.push_back(component);
    else
      delete component;
  }
  deadComponents.insert(deadComponents.end(), pinned.begin(), pinned.end());
  auto objects = std::move(deadObjects);
  deadObjects.clear();
  for (SceneObject* object : objects) delete object;
}

// Notices to all ------------------------------------------------------------------------------------------------------

List<Ref<Component>> Lifecycle::allComponents() {
  List<Ref<Component>> all;
  for (const Ref<SceneObject>& root : allRoots()) gather(*root, all);
  return all;
}

void Lifecycle::notifyQuit() {
  // Inactive components are told too, as long as onCreated has run for them.
  for (const Ref<Component>& component : allComponents())
    if (component && component->created_) guarded("onQuit", *component, [&] { component->onQuit(); });
}

void Lifecycle::notifyBackground(bool away) {
  for (const Ref<Component>& component : allComponents())
    if (component && component->created_) guarded("onBackground", *component, [&] { component->onBackground(away); });
}

}  // namespace platform
