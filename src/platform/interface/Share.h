// A number from 0 to 1: how opaque, how full. What is written beyond is kept at the nearer end, so that it reads back
// as what is shown.
#pragma once

#include "platform/basics/Maths.h"
#include "platform/scene/Description.h"

namespace platform {

class Share {
 public:
  constexpr Share(float value = 0) : value_(value > 0 ? std::min(value, 1.0f) : 0) {}
  constexpr operator float() const { return value_; }
  Share& operator+=(float change) { return *this = value_ + change; }
  Share& operator-=(float change) { return *this = value_ - change; }

  static ValueType valueType() {
    return {"a number from 0 to 1",
            [](void* at, const AssetNode& node) { *static_cast<Share*>(at) = static_cast<float>(node.number()); },
            [](const void* from, AssetWriter& writer) { writer.number(static_cast<const Share*>(from)->value_); },
            [](void* to, const void* from) { *static_cast<Share*>(to) = *static_cast<const Share*>(from); }};
  }

 private:
  float value_;
};

}  // namespace platform
