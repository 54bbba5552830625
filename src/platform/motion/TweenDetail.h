// What the templates of Tween.h do.
#pragma once

namespace platform::detail {

using Numbers = std::array<float, 4>;

// One value of a target; there is one of these for each kind of value.
struct TweenedValue {
  Numbers (*get)(Mortal& target);
  void (*set)(Mortal& target, const Numbers& value);
};

Tween startTween(Mortal* target, const TweenedValue& value, const Numbers& to, float seconds, const Gliding& how);
// The numbers that the newest tween of this value heads for; none when there is none.
const Numbers* comingNumbers(const Mortal* target, const TweenedValue& value);
Tween startVarying(Component* owner, const void* operation, std::size_t size, std::function<void(float)> call,
                   float from, float to, float seconds, const Gliding& how);

template <class Value>
Numbers asNumbers(const Value& value) {
  static_assert(std::is_trivially_copyable_v<Value> && sizeof(Value) <= sizeof(Numbers));
  Numbers numbers{};
  std::memcpy(numbers.data(), &value, sizeof value);
  return numbers;
}
template <class Value>
Value fromNumbers(const Numbers& numbers) {
  Value value;
  std::memcpy(static_cast<void*>(&value), numbers.data(), sizeof value);
  return value;
}

template <auto get, auto set, class Target>
struct ValueOf {
  using Type = std::remove_cvref_t<std::invoke_result_t<decltype(get), Target&>>;
  static Numbers read(Mortal& target) { return asNumbers<Type>(std::invoke(get, static_cast<Target&>(target))); }
  static void write(Mortal& target, const Numbers& value) {
    std::invoke(set, static_cast<Target&>(target), fromNumbers<Type>(value));
  }
  inline static const TweenedValue value{&read, &write};
};

}  // namespace platform::detail

namespace platform {

template <auto get, auto set, class Target, class Value>
Tween tween(Ref<Target> target, Value to, float seconds, const Gliding& how) {
  using Tweened = detail::ValueOf<get, set, Target>;
  return detail::startTween(&*target, Tweened::value, detail::asNumbers<typename Tweened::Type>(to), seconds, how);
}

template <auto get, auto set, class Target>
auto comingValue(Ref<Target> target) {
  using Tweened = detail::ValueOf<get, set, Target>;
  if (auto coming = detail::comingNumbers(&*target, Tweened::value))
    return detail::fromNumbers<typename Tweened::Type>(*coming);
  return std::remove_cvref_t<typename Tweened::Type>(std::invoke(get, *target));
}

template <class Owner, class Class>
Tween vary(float from, float to, float seconds, Owner* owner, void (Class::*operation)(float), const Gliding& how) {
  return detail::startVarying(
      owner, &operation, sizeof operation, [owner, operation](float value) { (owner->*operation)(value); }, from, to,
      seconds, how);
}

}  // namespace platform
