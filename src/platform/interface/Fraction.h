// A float clamped to [0, 1] on assignment, for opacities and fill amounts.
#pragma once

#include "platform/basics/Maths.h"
#include "platform/scene/Description.h"

namespace platform {

class Fraction {
 public:
  constexpr Fraction(float value = 0) : value_(value > 0 ? std::min(value, 1.0f) : 0) {}
  constexpr operator float() const { return value_; }
  Fraction& operator+=(float change) { return *this = value_ + change; }
  Fraction& operator-=(float change) { return *this = value_ - change; }

  static ValueType valueType() {
    return {"a number from 0 to 1",
            [](void* at, const AssetNode& node) { *static_cast<Fraction*>(at) = static_cast<float>(node.number()); },
            [](const void* from, AssetWriter& writer) { writer.number(static_cast<const Fraction*>(from)->value_); },
            [](void* to, const void* from) { *static_cast<Fraction*>(to) = *static_cast<const Fraction*>(from); }};
  }

 private:
  float value_;
};

}  // namespace platform
