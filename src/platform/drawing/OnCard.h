// What the graphics card keeps of a mesh, a material or a texture. It is made when the thing is first drawn, so that
// all of them work without a display.
#pragma once

#include <memory>

namespace platform {

namespace drawing {
class CardCopy;
}

// The place where a thing keeps its copy on the card. What is copied in memory starts without one.
class OnCard {
 public:
  OnCard() = default;
  OnCard(const OnCard&) {}
  OnCard& operator=(const OnCard&) {
    copy = nullptr;
    return *this;
  }

  mutable std::shared_ptr<drawing::CardCopy> copy;
};

}  // namespace platform
