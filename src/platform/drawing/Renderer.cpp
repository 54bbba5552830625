/*
 * Keeps the list of renderers that are drawn one by one, and gives a renderer copies of its
 * materials on demand. Each change of a flag ends in updateDrawList(), which compares the flags
 * with the stored index and does nothing if they agree.
 */
#include "platform/drawing/Renderer.h"

#include "platform/drawing/batching/StaticBatcherInternal.h"

namespace platform {
namespace {

std::vector<Renderer*>& all() {
  static std::vector<Renderer*> renderers;
  return renderers;
}

}  // namespace

DESCRIPTION(Renderer, Component, materials, castsShadow, receivesShadow)

const std::vector<Renderer*>& Renderer::drawList() { return all(); }

void Renderer::setDynamic(bool dynamic) {
  dynamic_ = dynamic;
  updateDrawList();
}

void Renderer::setDrawnByModel(bool byModel) {
  drawnByModel_ = byModel;
  updateDrawList();
}

void Renderer::updateDrawList() {
  const bool belongs = dynamic_ && !drawnByModel_;
  if (belongs == (drawListIndex_ != drawing::notListed)) return;
  if (belongs) {
    drawListIndex_ = all().size();
    return all().push_back(this);
  }
  // The last entry fills the gap: removing index 1 of 4 moves entry 3 there. If this is the last
  // entry itself, it is its own successor, so its index may be reset only after the move.
  all().back()->drawListIndex_ = drawListIndex_;
  all()[drawListIndex_] = all().back();
  all().pop_back();
  drawListIndex_ = drawing::notListed;
}

void Renderer::onEnabled() { setDynamic(true); }

void Renderer::onDisabled() {
  if (!dynamic_) drawing::StaticBatcher::instance().release(*this);
  setDynamic(false);
}

void Renderer::setMaterial(Asset<Material> material) {
  if (materials.empty()) materials.add(nullptr);
  materials[0] = std::move(material);
}

Asset<Material> Renderer::ownMaterial(int i) {
  Asset<Material>& material = materials[i];
  if (material && !own_.contains(material)) {
    material = material->copy();
    own_.add(material);
  }
  return material;
}

}  // namespace platform
