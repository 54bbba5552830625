// The implementation of the templates in Tween.h.
#pragma once

namespace platform::detail {

using Numbers = std::array<float, 4>;

// Accessors for one tweenable property.
struct TweenedValue {
  Numbers (*get)(RefTarget& target);
  void (*set)(RefTarget& target, const Numbers& value);
};

// The target goes in as a bare RefTarget, since ValueOf restores its class, and the end value as
// packed floats, so a single function serves every property type.
Tween startTween(RefTarget* target, const TweenedValue& value, const Numbers& to, float seconds,
                 const TweenOptions& options);
// The end value of the newest tween of this property, or null.
const Numbers* endNumbers(const RefTarget* target, const TweenedValue& value);
Tween startValueTween(Component* owner, const void* operation, std::size_t size, std::function<void(float)> call,
                      float from, float to, float seconds, const TweenOptions& options);

// Copies the bytes of a value into four floats; slots it doesn't fill stay 0, so three floats 1,
// 2, 3 become 1, 2, 3, 0. The assertion checks only copyability and size, so the caller must pass
// a type made of floats.
template <class Value>
Numbers asNumbers(const Value& value) {
  static_assert(std::is_trivially_copyable_v<Value> && sizeof(Value) <= sizeof(Numbers));
  Numbers numbers{};
  std::memcpy(numbers.data(), &value, sizeof value);
  return numbers;
}
template <class Value>
Value fromNumbers(const Numbers& numbers) {
  // Only the bytes of Value are taken, so the unused slots are dropped again.
  Value value;
  std::memcpy(static_cast<void*>(&value), numbers.data(), sizeof value);
  return value;
}

// Each combination of getter, setter and target class has one static TweenedValue, whose address
// stays valid for the whole run. The casts are unchecked: pass it only with targets of that class.
template <auto get, auto set, class Target>
struct ValueOf {
  using Type = std::remove_cvref_t<std::invoke_result_t<decltype(get), Target&>>;
  static Numbers read(RefTarget& target) { return asNumbers<Type>(std::invoke(get, static_cast<Target&>(target))); }
  static void write(RefTarget& target, const Numbers& value) {
    std::invoke(set, static_cast<Target&>(target), fromNumbers<Type>(value));
  }
  inline static const TweenedValue value{&read, &write};
};

}  // namespace platform::detail

namespace platform {

template <auto get, auto set, class Target, class Value>
Tween tween(Ref<Target> target, Value to, float seconds, const TweenOptions& options) {
  using Tweened = detail::ValueOf<get, set, Target>;
  // `to` is converted to the property's own type before packing. An int 1 for a float property
  // thus arrives as 1.0f, not as the bits of an integer.
  return detail::startTween(&*target, Tweened::value, detail::asNumbers<typename Tweened::Type>(to), seconds, options);
}

template <auto get, auto set, class Target>
auto tweenEndValue(Ref<Target> target) {
  using Tweened = detail::ValueOf<get, set, Target>;
  if (auto coming = detail::endNumbers(&*target, Tweened::value))
    return detail::fromNumbers<typename Tweened::Type>(*coming);
  return std::remove_cvref_t<typename Tweened::Type>(std::invoke(get, *target));
}

template <class Owner, class Class>
Tween tweenValue(float from, float to, float seconds, Owner* owner, void (Class::*operation)(float),
                 const TweenOptions& options) {
  // The address is that of a local parameter, so it is valid only during this call.
  return detail::startValueTween(
      owner, &operation, sizeof operation, [owner, operation](float value) { (owner->*operation)(value); }, from, to,
      seconds, options);
}

}  // namespace platform
