#include "platform/scene/Ref.h"

#include <vector>

namespace platform {

namespace {

std::vector<std::uint32_t>& slots() {
  static std::vector<std::uint32_t> all{0};  // slot 0 belongs to empty references
  return all;
}

std::vector<std::uint32_t>& freeSlots() {
  static std::vector<std::uint32_t> all;
  return all;
}

}  // namespace

std::uint32_t* Mortal::generations = slots().data();

Mortal::Mortal() {
  if (freeSlots().empty()) {
    slot_ = static_cast<std::uint32_t>(slots().size());
    slots().push_back(1);
    generations = slots().data();
  } else {
    slot_ = freeSlots().back();
    freeSlots().pop_back();
  }
  generation_ = generations[slot_];
}

Mortal::~Mortal() {
  endLife();
  freeSlots().push_back(slot_);
}

void Mortal::endLife() {
  if (alive()) ++generations[slot_];
}

}  // namespace platform
