// Sequences: coroutines that wait for frames, seconds, conditions or one another.
//
//   Sequence Door::Open() {
//     blink = start(Blink());            // runs alongside
//     co_await seconds(0.5f);
//     while (angle < 90) {
//       angle += 60 * frameTime();
//       co_await nextFrame;
//     }
//     co_await until([this] { return passengers == 0; });
//     co_await Close();                  // runs as a part of this one
//   }
//
// Component::start runs the first step immediately. An Error in that step reaches the caller; a later one ends the
// sequence and is logged. A sequence ends when the component that started it is destroyed. Take parameters by value:
// the caller's variables may be gone when the sequence resumes.
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <type_traits>
#include <utility>

namespace platform {

class Component;
class SceneObject;
class SequenceHandle;
class StartedSequence;
struct RunningSequence;

namespace detail {
void pin(Component& component);
void unpin(Component& component);
void* allocateFrame(std::size_t size);
void freeFrame(void* frame, std::size_t size);
}  // namespace detail

class [[nodiscard]] Sequence {
 public:
  struct promise_type;
  using Frame = std::coroutine_handle<promise_type>;

  Sequence(Sequence&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
  Sequence& operator=(Sequence&& other) noexcept {
    std::swap(frame_, other.frame_);
    return *this;
  }
  ~Sequence() {
    if (frame_) frame_.destroy();
  }

  // Awaiting a sequence that was not started runs it nested: stopping the outer one stops it too.
  bool await_ready() const { return !frame_; }
  void await_suspend(Frame outer);
  void await_resume();

 private:
  friend struct RunningSequence;
  explicit Sequence(Frame frame) : frame_(frame) {}

  Frame frame_;
};

struct Sequence::promise_type {
  RunningSequence* run = nullptr;
  Frame outer;  // the sequence that this one is nested in
  std::exception_ptr error;
  Component* code = nullptr;  // `this` of the coroutine; its memory is pinned until the end

  promise_type() = default;
  template <class First, class... Others>
  explicit promise_type(First& first, Others&...) {
    if constexpr (std::is_convertible_v<std::remove_reference_t<First>*, Component*>) detail::pin(*(code = &first));
  }
  ~promise_type() {
    if (code) detail::unpin(*code);
  }

  Sequence get_return_object() { return Sequence(Frame::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  struct End {
    bool await_ready() noexcept { return false; }
    void await_suspend(Frame frame) noexcept;
    void await_resume() noexcept {}
  };
  End final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { error = std::current_exception(); }

  static void* operator new(std::size_t size) { return detail::allocateFrame(size); }
  static void operator delete(void* frame, std::size_t size) { detail::freeFrame(frame, size); }
};

// A started sequence. A handle stays set when its sequence ends, until code clears it.
class SequenceHandle {
 public:
  SequenceHandle() = default;
  SequenceHandle(std::nullptr_t) {}
  SequenceHandle(const SequenceHandle& other);
  SequenceHandle(SequenceHandle&& other) noexcept : run_(std::exchange(other.run_, nullptr)) {}
  SequenceHandle& operator=(SequenceHandle other) noexcept {
    std::swap(run_, other.run_);
    return *this;
  }
  // Takes the new handle only if the sequence is still running after its first step; otherwise the field keeps whatever
  // that step left in it.
  SequenceHandle& operator=(StartedSequence started) noexcept;
  SequenceHandle& operator=(std::nullptr_t) { return *this = SequenceHandle(); }
  ~SequenceHandle();

  explicit operator bool() const { return run_; }
  friend bool operator==(const SequenceHandle& a, std::nullptr_t) { return !a.run_; }
  bool running() const;
  // Ends the sequence; one that stops itself still finishes its step. Nothing happens when it has ended already.
  void stop() const;

  // Awaiting a handle: stopping the waiting sequence does not stop this one.
  bool await_ready() const { return !running(); }
  void await_suspend(Sequence::Frame waiting);
  void await_resume() {}

 private:
  friend class Component;
  explicit SequenceHandle(RunningSequence* run);
  RunningSequence* run_ = nullptr;
};

// The result of Component::start.
class StartedSequence : public SequenceHandle {
 public:
  explicit StartedSequence(SequenceHandle handle) : SequenceHandle(std::move(handle)) {}
};

// The result of Component::start for a lambda. It can't be awaited in the same expression, because of the GCC bug
// described at until().
class StartedFunction : public StartedSequence {
 public:
  explicit StartedFunction(StartedSequence started) : StartedSequence(std::move(started)) {}
  void await_ready() const = delete;
};

// What a sequence can wait for -----------------------------------------------------------------------------------

namespace detail {

using Test = bool (*)(void* condition);
void waitForFrame(Sequence::Frame frame, Test test, void* condition);
void waitForTime(Sequence::Frame frame, double seconds, bool real);
void waitForEndOfFrame(Sequence::Frame frame);

struct NextFrame {
  bool await_ready() const { return false; }
  void await_suspend(Sequence::Frame frame) const { waitForFrame(frame, nullptr, nullptr); }
  void await_resume() const {}
};

struct EndOfFrame {
  bool await_ready() const { return false; }
  void await_suspend(Sequence::Frame frame) const { waitForEndOfFrame(frame); }
  void await_resume() const {}
};

struct Seconds {
  double duration;
  bool real;
  bool await_ready() const { return false; }
  void await_suspend(Sequence::Frame frame) const { waitForTime(frame, duration, real); }
  void await_resume() const {}
};

template <class Condition>
struct Until {
  Condition condition;
  bool await_ready() { return condition(); }
  void await_suspend(Sequence::Frame frame) {
    waitForFrame(
        frame, [](void* self) -> bool { return static_cast<Until*>(self)->condition(); }, this);
  }
  void await_resume() const {}
};

}  // namespace detail

// Resumes in the next frame.
inline constexpr detail::NextFrame nextFrame;
// Resumes after this frame has been drawn.
inline constexpr detail::EndOfFrame endOfFrame;
// Game time, which stands still at time scale 0. Always resumes in a later frame, even for 0 s.
inline detail::Seconds seconds(double duration) { return {duration, false}; }
inline detail::Seconds realSeconds(double duration) { return {duration, true}; }
// The condition is tested immediately, then once a frame. GCC 12 destroys the captures of a lambda inside a co_await
// twice, so capture only references and plain values: [&] and [this] are safe.
template <class Condition>
detail::Until<Condition> until(Condition condition) {
  static_assert(std::is_trivially_destructible_v<Condition>, "let it hold references: [&]");
  return {std::move(condition)};
}

}  // namespace platform
