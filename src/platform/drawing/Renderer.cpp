#include "platform/drawing/Renderer.h"

#include "platform/drawing/StaticBatcherInternal.h"

namespace platform {
namespace {

std::vector<Renderer*>& all() {
  static std::vector<Renderer*> renderers;
  return renderers;
}

}  // namespace

DESCRIPTION(Renderer, Component, materials, castsShadow, receivesShadow)

const std::vector<Renderer*>& Renderer::drawList() { return all(); }

void Renderer::addToDrawList() {
  if (inDrawList()) return;
  drawListIndex_ = all().size();
  all().push_back(this);
}

void Renderer::removeFromDrawList() {
  if (!inDrawList()) return;
  all().back()->drawListIndex_ = drawListIndex_;
  std::swap(all()[drawListIndex_], all().back());
  all().pop_back();
  drawListIndex_ = drawing::notListed;
}

void Renderer::onEnabled() { addToDrawList(); }

void Renderer::onDisabled() {
  if (!inDrawList()) drawing::StaticBatcher::instance().release(*this);
  removeFromDrawList();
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
