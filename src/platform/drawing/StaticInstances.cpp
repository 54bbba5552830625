#include "platform/drawing/StaticInstances.h"

#include "platform/drawing/StaticBatcherInternal.h"
#include "platform/drawing/StaticScenery.h"

namespace platform {

DESCRIPTION(StaticInstances, Component)

void StaticInstances::add(const std::string& model, List<Placement> placements) {
  copies_.add({model, std::move(placements)});
  if (active()) show(copies_.back());
}

void StaticInstances::onEnabled() {
  for (const Copies& copies : copies_) show(copies);
}

void StaticInstances::onDisabled() { drawing::StaticBatcher::instance().release(*this); }

void StaticInstances::show(const Copies& copies) const {
  const float detail = StaticScenery::detailAt(object());
  for (const Placement& placement : copies.placements)
    drawing::StaticBatcher::instance().add(*this, copies.model, placement, detail);
}

}  // namespace platform
