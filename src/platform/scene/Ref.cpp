/*
 * Hands each target a slot and the slot's current generation, which a Ref compares with its own
 * copy to tell whether the target still lives.
 */
#include "platform/scene/Ref.h"

#include <vector>

namespace platform {

namespace {

std::vector<std::uint32_t>& slots() {
  static std::vector<std::uint32_t> all{0};  // slot 0 is for null references
  return all;
}

std::vector<std::uint32_t>& freeSlots() {
  static std::vector<std::uint32_t> all;
  return all;
}

}  // namespace

std::uint32_t* RefTarget::generations = slots().data();

RefTarget::RefTarget() {
  if (freeSlots().empty()) {
    slot_ = static_cast<std::uint32_t>(slots().size());
    slots().push_back(1);
    generations = slots().data();
  } else {
    slot_ = freeSlots().back();
    freeSlots().pop_back();
  }
  // A reused slot keeps its count: after generation 1 dies, the next target gets 2, and old Refs
  // holding 1 stay null.
  generation_ = generations[slot_];
}

RefTarget::~RefTarget() {
  invalidateRefs();
  freeSlots().push_back(slot_);
}

void RefTarget::invalidateRefs() {
  if (alive()) ++generations[slot_];
}

}  // namespace platform
