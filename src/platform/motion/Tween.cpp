/*
 * Changes values over time and runs functions after a delay. A new tween joins a list that
 * advanceTweens() works through once a frame, reading the start value when the tween begins and
 * writing a blended one each time. Tweens are only marked as ended wherever that happens, and
 * erased at the end of advanceTweens(), so that functions called from the loop may start and stop
 * others. Delayed calls wait in a map of their own but draw numbers from the same counter, and the
 * handles given out hold just such a number.
 */
#include "platform/motion/Tween.h"

#include <map>
#include <memory>

#include "platform/interface/Canvas.h"

namespace platform {

namespace {

// Without it, a tween of 1 second whose frames add up to 0.9999999 would need one frame more.
constexpr double tiny = 1e-6;  // frame times don't add up exactly

struct Running {
  std::uint64_t number;
  Ref<RefTarget> target;
  // Raw bytes that are only compared: the address of a TweenedValue, or the bytes of an operation.
  std::string value;  // identifies the property
  std::function<detail::Numbers()> get;
  std::function<void(const detail::Numbers&)> set;
  detail::Numbers from{}, to{};
  float seconds;
  TweenOptions options;
  double waiting, elapsed = 0;
  bool begun = false, ended = false;

  bool sameValueAs(const Running& other) const { return target == other.target && value == other.value; }
};

struct Waiting {
  std::uint64_t number;
  Ref<Component> owner;
  std::function<void()> function;
};

std::uint64_t lastNumber = 0;
// Held by pointer, so that a Running& stays valid when a function called meanwhile adds a tween
// and the vector grows.
std::vector<std::unique_ptr<Running>> tweens;  // in the order of starting
std::multimap<double, Waiting> calls;          // by due real time; ties in order of request

Running* find(std::uint64_t number) {
  for (auto& tween : tweens)
    if (tween->number == number) return tween->ended || !tween->target ? nullptr : tween.get();
  return nullptr;
}

// Ends the older tweens of the same value only now, so they run on while a new one waits out its
// delay. The start value is read at this point too and continues from where they left it. Tweens
// ended this way don't run their `then`.
void begin(Running& tween) {
  for (auto& older : tweens)
    if (older->number < tween.number && older->sameValueAs(tween)) older->ended = true;
  tween.begun = true;
  tween.from = tween.get();
}

void apply(Running& tween) {
  float phase = 1;  // normalised time, before easing
  // A ping-pong tween doesn't end by itself unless it has no duration. With 2 seconds, after 3 its
  // phase is 1.5, which is turned into 0.5 on the way back.
  if (tween.seconds > 0 && (tween.elapsed + tiny < tween.seconds || tween.options.pingPong))
    phase = static_cast<float>(std::fmod(tween.elapsed / tween.seconds, 2));
  else
    tween.ended = true;
  float share = eased(tween.options.ease, phase > 1 ? 2 - phase : phase);
  detail::Numbers now = tween.to;
  // At a share of 1 the target numbers are used as they are, without rounding from the blend.
  if (share != 1)
    for (std::size_t i = 0; i < now.size(); ++i) now[i] = tween.from[i] + (tween.to[i] - tween.from[i]) * share;
  if (tween.options.snapToUnits)
    for (float& number : now) number = std::nearbyint(number);
  tween.set(now);
  // Comes last, when the value is in place and the tween counts as ended, so that what follows can
  // start another on the same value.
  if (tween.ended) tween.options.then.run();
}

void advance(Running& tween) {
  if (!tween.begun) {
    // The delay passes in real time, even for a tween that then runs in scaled time.
    tween.waiting -= realFrameTime();
    if (tween.waiting > tiny) return;
    begin(tween);
  }
  tween.elapsed += tween.options.inRealTime ? realFrameTime() : frameTime();
  apply(tween);
}

// Calls requested meanwhile wait for the next frame.
void callDelayed() {
  // Numbers only grow, so whatever is requested by one of these calls has a higher one and is
  // passed over.
  std::uint64_t last = lastNumber;
  for (auto next = calls.begin(); next != calls.end() && next->first <= realTime() + tiny;) {
    if (next->second.number > last) {
      ++next;
      continue;
    }
    // Taken out of the map before it runs, as the function may stop or clear delayed calls. If its
    // owner is gone, it is dropped.
    Waiting call = std::move(next->second);
    calls.erase(next);
    if (call.owner) detail::guarded("a delayed call", call.function);
    next = calls.begin();  // the call may have changed the map
  }
}

// Without a delay the tween begins at once, so the start value is that of this moment. With no
// duration either, the end value is set and `then` has run before this returns.
Tween start(std::unique_ptr<Running> tween) {
  tween->number = ++lastNumber;
  tween->waiting = tween->options.delay;
  Running& started = *tween;
  tweens.push_back(std::move(tween));
  if (started.options.delay <= 0) {
    begin(started);
    if (started.seconds <= 0) apply(started);
  }
  return Tween(started.number);
}

template <class Belongs>
bool anyTween(Belongs belongs) {
  return std::any_of(tweens.begin(), tweens.end(),
                     [&](const auto& tween) { return !tween->ended && tween->target && belongs(*tween); });
}

void stopTweensOf(const RefTarget* target) {
  for (auto& tween : tweens)
    if (tween->target == target) tween->ended = true;
}

// Closed menu pages stay active, on a canvas that is switched off.
bool shows(const Running& tween) {
  // The target can be an object or a component; for a component, the object it sits on is what
  // counts.
  auto* object = dynamic_cast<const SceneObject*>(tween.target.get());
  if (auto* component = dynamic_cast<const Component*>(tween.target.get())) object = &component->object();
  if (!object || !object->isActiveInScene()) return false;
  const Ref<Canvas> canvas = object->findAbove<Canvas>();
  return !canvas || canvas->outermost().enabled();
}

}  // namespace

void advanceTweens() {
  // The count is taken beforehand, so tweens started during the loop get their first step in the
  // next frame.
  std::size_t count = tweens.size();
  for (std::size_t i = 0; i < count; ++i) {
    Running& tween = *tweens[i];
    if (tween.ended) continue;
    bool well = false;
    if (tween.target) detail::guarded("a tween", [&] { advance(tween), well = true; });
    // A tween whose target is gone, or whose step didn't complete, is given up instead of being
    // tried again every frame.
    if (!well) tween.ended = true;
  }
  callDelayed();
  std::erase_if(tweens, [](const auto& tween) { return tween->ended; });
}

bool Tween::running() const { return find(number_); }
void Tween::stop() const {
  if (Running* tween = find(number_)) tween->ended = true;
}

// A negative delay counts as 0. Even then the function doesn't run here but in callDelayed(), at
// the earliest.
DelayedCall after(float seconds, Component* owner, std::function<void()> function) {
  calls.insert({realTime() + (seconds > 0 ? seconds : 0), {++lastNumber, owner, std::move(function)}});
  return DelayedCall(lastNumber);
}
bool DelayedCall::waiting() const {
  return std::any_of(calls.begin(), calls.end(),
                     [&](const auto& call) { return call.second.number == number_ && call.second.owner; });
}
void DelayedCall::stop() const {
  std::erase_if(calls, [&](const auto& call) { return call.second.number == number_; });
}

// Tweens still waiting out their delay count as well.
bool isTweening(Ref<SceneObject> object) {
  return anyTween([&](const Running& tween) { return tween.target == object.get(); });
}
bool isTweening(Ref<Component> component) {
  return anyTween([&](const Running& tween) { return tween.target == component.get(); });
}
// Ping-pong tweens are left out, since they would keep this true for as long as they run.
bool isAnythingTweening() {
  return anyTween([](const Running& tween) { return !tween.options.pingPong && shows(tween); });
}

void stopTweens(Ref<SceneObject> object) { stopTweensOf(object.get()); }
// Also drops the component's delayed calls, unlike the overload for objects.
void stopTweens(Ref<Component> component) {
  stopTweensOf(component.get());
  std::erase_if(calls, [&](const auto& call) { return call.second.owner == component; });
}
void stopAllTweens() {
  // Marks instead of clearing, because this may be called from within a tween that advanceTweens()
  // is still working on.
  for (auto& tween : tweens) tween->ended = true;
  calls.clear();
}

// The address of `value` identifies the property, so it must be the same object for every tween of
// that property and outlive them. The functions keep a plain pointer to the target;
// advanceTweens() checks that it still exists before they are used.
Tween detail::startTween(RefTarget* target, const TweenedValue& value, const Numbers& to, float seconds,
                         const TweenOptions& options) {
  auto tween = std::make_unique<Running>();
  const TweenedValue* kind = &value;
  tween->target = target;
  tween->value.assign(reinterpret_cast<const char*>(&kind), sizeof kind);
  tween->get = [target, kind] { return kind->get(*target); };
  tween->set = [target, kind](const Numbers& numbers) { kind->set(*target, numbers); };
  tween->to = to;
  tween->seconds = seconds;
  tween->options = options;
  return start(std::move(tween));
}

// Searches from the newest, whose target will be the final one, and includes tweens that have yet
// to begin. The pointer leads into the tween and is good only until advanceTweens() erases it.
const detail::Numbers* detail::endNumbers(const RefTarget* target, const TweenedValue& value) {
  const TweenedValue* kind = &value;
  std::string_view name(reinterpret_cast<const char*>(&kind), sizeof kind);
  for (auto tween = tweens.rbegin(); tween != tweens.rend(); ++tween)
    if (!(*tween)->ended && (*tween)->target == target && (*tween)->value == name) return &(*tween)->to;
  return nullptr;
}

// There is no property to read, so the start is the given number. Two tweens with the same
// operation and owner count as the same value, and the later one replaces the earlier when it
// begins.
Tween detail::startValueTween(Component* owner, const void* operation, std::size_t size,
                              std::function<void(float)> call, float from, float to, float seconds,
                              const TweenOptions& options) {
  auto tween = std::make_unique<Running>();
  tween->target = owner;
  tween->value.assign(static_cast<const char*>(operation), size);
  tween->get = [from] { return Numbers{from}; };
  tween->set = [call = std::move(call)](const Numbers& numbers) { call(numbers[0]); };
  tween->to = {to};
  tween->seconds = seconds;
  tween->options = options;
  return start(std::move(tween));
}

Tween moveTo(Ref<SceneObject> object, Vector3 position, float seconds, const TweenOptions& options) {
  return tween<&SceneObject::localPosition, &SceneObject::setLocalPosition>(object, position, seconds, options);
}
Tween scaleTo(Ref<SceneObject> object, Vector3 scale, float seconds, const TweenOptions& options) {
  // setScale is overloaded; the cast picks the one that takes a vector.
  constexpr auto set = static_cast<void (SceneObject::*)(Vector3)>(&SceneObject::setScale);
  return tween<&SceneObject::scale, set>(object, scale, seconds, options);
}
Tween scaleTo(Ref<SceneObject> object, float scale, float seconds, const TweenOptions& options) {
  return scaleTo(object, Vector3{scale, scale, scale}, seconds, options);
}
Tween turnTo(Ref<SceneObject> object, Vector3 angles, float seconds, const TweenOptions& options) {
  return tween<&SceneObject::angles, &SceneObject::setAngles>(object, angles, seconds, options);
}

}  // namespace platform
