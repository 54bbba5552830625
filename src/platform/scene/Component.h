// The behaviour of a scene object. Its life:
//   onCreated     once, inside the call that makes or first shows the object
//   onEnabled     each time it becomes active, inside that call
//   onStart       once, at the beginning of the next frame, before its first step
//   onPhysicsStep, onFrame, onLateFrame, onCameraFrame: while active, in order of creation
//   onDisabled    each time it stops being active
//   onDestroyed   once, if it was ever created
// An object that is inactive waits with all of them until it is first shown. An Error in any of them ends that step
// and is logged.
#pragma once

#include "platform/scene/Description.h"
#include "platform/scene/Event.h"
#include "platform/scene/Frame.h"
#include "platform/scene/Ref.h"
#include "platform/scene/Sequence.h"

namespace platform {

enum class Keep;  // see SceneObject.h

class Component : public Mortal {
 public:
  // The object it belongs to. An Error once it is destroyed.
  SceneObject& object() const {
    if (!object_) [[unlikely]]
      failMissing(typeid(*this).name());
    return *object_;
  }
  virtual const Type& type() const = 0;

  // Its own switch, beside its object's.
  bool enabled() const { return enabled_; }
  void setEnabled(bool on);
  // Switched on, on an object that shows.
  bool active() const { return active_; }

  // Starts a sequence: its first step runs inside this call. It ends with this component.
  StartedSequence start(Sequence sequence);
  // The function stays alive with what it holds until its sequence ends.
  template <class Function>
  requires std::is_same_v<std::invoke_result_t<Function>, Sequence> StartedFunction start(Function function) {
    return StartedFunction(start(keeping(std::move(function))));
  }
  void stopSequences();

  // Calls a described operation; an Error when there is none of that name or the arguments don't fit.
  void call(std::string_view operation, const List<Argument>& arguments = {});

  // Takes it off its object: at the end of the frame, or at once.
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
  virtual void onCameraFrame() {}  // after all late steps: for what must follow moved things
  virtual void onParentChanged(Keep /*keep*/) {}  // its object hangs below another one now; called while inactive too
  // Its object's place is changing; told only after SceneObject::tellMoves, and again only once the place was read. The
  // move isn't finished yet: this is for taking a note.
  virtual void onMoved() {}
  virtual void onDisabled() {}
  virtual void onDestroyed() {}
  virtual void onQuit() {}                     // the program ends: time to save
  virtual void onBackground(bool /*away*/) {}  // it went to the background, or came back

  Component() = default;
  ~Component() override;

 private:
  friend class SceneObject;
  friend class Life;
  friend class Turns;
  friend struct Run;
  friend void detail::pin(Component&);
  friend void detail::unpin(Component&);

  template <class Function>
  static Sequence keeping(Function function) {
    co_await function();
  }

  SceneObject* object_ = nullptr;
  Run* runs_ = nullptr;      // its running sequences
  std::uint64_t order_ = 0;  // of creation
  std::uint32_t pins_ = 0;   // sequences that run its operations: its memory waits for them
  bool enabled_ = true, active_ = false, created_ = false, started_ = false, destroyed_ = false;
};

}  // namespace platform

#include "platform/scene/SceneObject.h"
