// The behaviour of a scene object. Its life cycle:
//   onCreated     once, inside the call that makes or first shows the object
//   onEnabled     each time it becomes active, inside that call
//   onStart       once, at the beginning of the next frame, before its first step
//   onPhysicsStep, onFrame, onLateFrame, onCameraFrame: while active, in order of creation
//   onDisabled    each time it stops being active
//   onDestroyed   once, if it was ever created
// On an inactive object none of these run until it is first activated. An Error aborts that one call and is logged.
#pragma once

#include "platform/scene/Description.h"
#include "platform/scene/Event.h"
#include "platform/scene/Frame.h"
#include "platform/scene/Ref.h"
#include "platform/scene/Sequence.h"

namespace platform {

enum class Keep;  // see SceneObject.h

class Component : public RefTarget {
 public:
  // The owning object. Throws an Error once that is destroyed.
  SceneObject& object() const {
    if (!object_) [[unlikely]]
      failMissing(typeid(*this).name());
    return *object_;
  }
  virtual const Type& type() const = 0;

  // The component's own flag, independent of its object's.
  bool enabled() const { return enabled_; }
  void setEnabled(bool on);
  // Enabled, and on an object that is active in the scene.
  bool active() const { return active_; }

  // Starts a sequence: its first step runs inside this call. It ends with this component.
  StartedSequence start(Sequence sequence);
  // Keeps the lambda and its captures alive until its sequence ends.
  template <class Function>
  requires std::is_same_v<std::invoke_result_t<Function>, Sequence> StartedFunction start(Function function) {
    return StartedFunction(start(keeping(std::move(function))));
  }
  void stopSequences();

  // Calls a described operation by name. Throws an Error if there is none, or the arguments don't fit.
  void call(std::string_view operation, const List<Argument>& arguments = {});

  // Removes the component at the end of the frame, or immediately.
  void destroy();
  void destroyNow();

  static void* operator new(std::size_t size);
  static void operator delete(void* memory, std::size_t size);

 protected:
  virtual void onCreated() {}
  virtual void onEnabled() {}
  virtual void onStart() {}
  virtual void onPhysicsStep() {}
  virtual void onFrame() {}
  virtual void onLateFrame() {}
  virtual void onCameraFrame() {}                 // after all late steps
  virtual void onParentChanged(Keep /*keep*/) {}  // also called while inactive
  // The object's transform is being changed. Called only after SceneObject::enableOnMoved(), and not again until the
  // transform has been read. The move is still in progress, so only set a dirty flag here.
  virtual void onMoved() {}
  virtual void onDisabled() {}
  virtual void onDestroyed() {}
  virtual void onQuit() {}                     // the program is about to end
  virtual void onBackground(bool /*away*/) {}  // the program lost or regained the foreground

  Component() = default;
  ~Component() override;

 private:
  friend class SceneObject;
  friend class Lifecycle;
  friend class UpdateList;
  friend struct RunningSequence;
  friend void detail::pin(Component&);
  friend void detail::unpin(Component&);

  template <class Function>
  static Sequence keeping(Function function) {
    co_await function();
  }

  SceneObject* object_ = nullptr;
  RunningSequence* runs_ = nullptr;  // its running sequences
  std::uint64_t order_ = 0;          // of creation
  std::uint32_t pins_ = 0;           // running coroutines of this class; its memory is kept until they end
  bool enabled_ = true, active_ = false, created_ = false, started_ = false, destroyed_ = false;
};

}  // namespace platform

#include "platform/scene/SceneObject.h"
