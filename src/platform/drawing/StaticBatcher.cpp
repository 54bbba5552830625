/*
 * Merges still things by region and draws the merged meshes in place of the single renderers.
 * take() takes a thing out of the draw list, and put() files it in a cell of a block by size,
 * detail and place. draw() then picks one far mesh for a distant block, or a near or far mesh for
 * its cells. Merged meshes are built when first drawn, and forgotten when their things change or
 * after long disuse. release() gives a thing back to the draw list.
 */
#include "platform/drawing/StaticBatcherInternal.h"

#include "platform/basics/Text.h"
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/StaticScenery.h"

namespace platform::drawing {
namespace {

constexpr int cellsPerBlock = 3;      // along each side
constexpr long long patience = 2000;  // views that an unused mesh is kept for

// Things are apart by size, so that one distance suits all of a region: benches and posts, trees and huts, halls.
struct SizeClass {
  float upTo, blockSize;
};
// Sorted by radius, and the last has no upper limit, so that the search in put() ends. A radius of
// 2 falls into the second class, with blocks of 128 and cells of about 43.
constexpr SizeClass sizeClasses[] = {{0.75f, 64}, {4, 128}, {INFINITY, 256}};

std::vector<const StillThing*> thingsOf(const Cell& cell) { return {cell.things.begin(), cell.things.end()}; }

std::vector<const StillThing*> thingsOf(const Block& block) {
  std::vector<const StillThing*> all;
  for (const auto& [place, cell] : block.cells) all.insert(all.end(), cell.things.begin(), cell.things.end());
  return all;
}

// From afar leaves need no material of their own: an alpha of 0 tells the paint to let light through, and a second
// side takes the place of two-sided drawing.
void paintLeaves(Mesh& mesh, Mesh::Submesh& leaves) {
  mesh.colors.resize(mesh.positions.size());
  for (std::uint32_t corner : leaves.indices) mesh.colors[corner].a = 0;
  // A copy, since a list must not be inserted into itself. Read backwards, the corners 0 1 2
  // become 2 1 0, which faces the other way.
  const List<std::uint32_t> front = leaves.indices;
  leaves.indices.insert(leaves.indices.end(), front.rbegin(), front.rend());
}

// What has a layer of its own or does without shadows is drawn by itself, and so is a damaged mesh, which then harms
// nothing else.
bool fits(const MeshRenderer& part) {
  if (part.object().layer() != 0 || !part.castsShadow || !part.receivesShadow) return false;
  if (!part.mesh || part.mesh->bounds.empty()) return false;
  try {
    part.mesh->check();
    return true;
  } catch (const Error&) {
    return false;
  }
}

}  // namespace

// Merging -------------------------------------------------------------------------------------------------------------

void Merged::draw(const View& view, DrawQueue& queue, const std::vector<const StillThing*>& things, bool far,
                  const Box& bounds) {
  lastUse = view.number;
  // Once built, `things` and `far` no longer matter, so whoever changes the things must call
  // forget().
  if (!built_) build(things, far);
  for (Bundle& bundle : bundles_) {
    if (bundle.materials.empty()) continue;
    bundle.pieces.draw(view, queue, *bundle.mesh, bundle.materials, bounds, {Skinning::none, true});
  }
}

void Merged::build(const std::vector<const StillThing*>& things, bool far) {
  built_ = true;
  for (const StillThing* thing : things) {
    if (far && thing->whole && thing->whole->far) {
      add(*thing->whole->far, thing->whole->object().world(), thing->whole->farMaterials(), true);
      continue;
    }
    for (const MeshRenderer* part : thing->parts) add(*part->mesh, part->object().world(), part->materials, far);
  }
  for (Bundle& bundle : bundles_) bundle.mesh->computeBounds();
}

void Merged::add(const Mesh& mesh, const Matrix& place, const List<Asset<Material>>& materials, bool far) {
  Bundle& bundle = bundles_[mesh.uvs.empty() ? 0 : 1];
  Mesh renamed = mesh;  // parts find together by material, whatever their names
  renamed.skinWeights.clear();
  for (std::size_t i = 0; i < renamed.submeshes.size(); ++i) {
    Asset<Material> material = i < materials.size() ? materials[i] : nullptr;
    if (far && material && material == Material::shared("leaf")) {
      paintLeaves(renamed, renamed.submeshes[i]);
      material = Material::shared("paint");
    }
    // A submesh is named after its material's index in the bundle: the second material met is "1"
    // in whatever mesh uses it. A missing material is treated as one more material.
    if (!bundle.materials.contains(material)) {
      bundle.materials.add(material);
      bundle.mesh->submeshes.add({text(bundle.materials.count() - 1), {}});
    }
    renamed.submeshes[i].material = text(bundle.materials.indexOf(material));
  }
  bundle.mesh->add(renamed, place);
}

// Regions -------------------------------------------------------------------------------------------------------------

StaticBatcher& StaticBatcher::all() {
  static StaticBatcher regions;
  return regions;
}

void StaticBatcher::take(BatchedModel& model) {
  auto thing = std::make_unique<StillThing>();
  thing->whole = &model;
  for (const Ref<MeshRenderer>& part : model.parts) {
    if (!part || !part->active()) continue;
    // One unfit part leaves the whole model as it was; nothing has been taken out of the draw list
    // yet.
    if (!fits(*part)) return;
    thing->parts.add(part.get());
  }
  if (thing->parts.empty()) return;
  const Box bounds = model.worldBounds();
  model.removeFromDrawList();
  put(std::move(thing), bounds);
}

void StaticBatcher::take(MeshRenderer& renderer) {
  if (!fits(renderer)) return;
  auto thing = std::make_unique<StillThing>();
  thing->parts.add(&renderer);
  put(std::move(thing), renderer.worldBounds());
}

void StaticBatcher::put(std::unique_ptr<StillThing> thing, const Box& bounds) {
  const float radius = length(bounds.size()) / 2;
  int size = 0;
  while (radius > sizeClasses[size].upTo) ++size;
  const Ref<StaticScenery> scenery = thing->parts[0]->object().findAbove<StaticScenery>();
  const float detail = scenery ? scenery->detail : 1;
  const float blockSize = sizeClasses[size].blockSize, cellSize = blockSize / cellsPerBlock;
  const Vector3 middle = bounds.centre();
  // Rounds down below zero too: -10 in steps of 64 gives -1, not 0, or the regions on both sides
  // of zero would fall together.
  const auto along = [](float place, float step) { return truncated(std::floor(place / step)); };

  // Detail is part of the key in hundredths, so things in one block can share one distance for the
  // far version.
  Block& block = blocks_[{size, rounded(detail * 100), along(middle.x, blockSize), along(middle.z, blockSize)}];
  block.detail = detail;
  Cell& cell = block.cells[{along(middle.x, cellSize), along(middle.z, cellSize)}];
  // The pointers to cells and blocks stay valid while others come and go, because map entries do
  // not move.
  cell.block = &block;
  cell.things.insert(thing.get());
  cell.bounds.add(bounds);
  block.bounds.add(bounds);
  // The largest thing decides, but at most 0.7 of the class limit: in the second class a radius of
  // 3.5 counts as 2.8.
  block.radius = std::max(block.radius, std::min(radius, sizeClasses[size].upTo * 0.7f));
  cell.near.forget();
  cell.far.forget();
  block.far.forget();

  thing->cell = &cell;
  if (thing->whole) thingOf_[thing->whole] = thing.get();
  for (MeshRenderer* part : thing->parts) {
    part->removeFromDrawList();
    thingOf_[part] = thing.get();
  }
  things_[thing.get()] = std::move(thing);
}

void StaticBatcher::release(const Component& part) {
  // Either the model or one of its parts may be given, and the whole thing is released. What was
  // not taken is ignored.
  const auto found = thingOf_.find(&part);
  if (found == thingOf_.end()) return;
  // Owned here until the end, because the entry in things_ goes at once while the thing is still
  // read below.
  const std::unique_ptr<StillThing> thing = std::move(things_[found->second]);
  things_.erase(thing.get());
  if (thing->whole) {
    thingOf_.erase(thing->whole);
    thing->whole->addToDrawList();
  }
  for (MeshRenderer* each : thing->parts) {
    thingOf_.erase(each);
    each->addToDrawList();
  }
  Cell& cell = *thing->cell;
  // The bounds do not shrink. An emptied cell stays until the next draw() clears it away.
  cell.things.erase(thing.get());
  cell.near.forget();
  cell.far.forget();
  cell.block->far.forget();
}

void StaticBatcher::draw(const View& view, DrawQueue& queue) {
  // fits() admits only layer 0, so a view without that layer has nothing to draw here.
  if ((view.layers & 1) == 0) return;
  for (auto block = blocks_.begin(); block != blocks_.end();) {
    std::erase_if(block->second.cells, [](const auto& cell) { return cell.second.things.empty(); });
    if (block->second.cells.empty()) {
      block = blocks_.erase(block);
      continue;
    }
    drawBlock(block->second, view, queue);
    ++block;
  }
}

void StaticBatcher::drawBlock(Block& block, const View& view, DrawQueue& queue) {
  const auto sizeAt = [&](const Box& bounds) {
    // Measured to the nearest point of the bounds: radius 2, enlarged 1.5 times, at 60 m gives
    // 0.05. The lower limit avoids a division by zero when the eye is inside.
    return block.radius * view.enlarges / std::max(distance(view.eye, bounds.closestPoint(view.eye)), 0.01f);
  };
  const auto freeUnused = [&](Merged& merged) {
    if (merged.isBuilt() && view.number - merged.lastUse > patience) merged.forget();
  };
  freeUnused(block.far);
  const float size = sizeAt(block.bounds);
  // A detail of 2 keeps the near version up to twice the distance.
  if (size * block.detail < qualityLevel().farLodBelow) {
    // The loop over cells below is not reached for a distant block, so its unused cell meshes must
    // be freed here.
    for (auto& [place, cell] : block.cells) freeUnused(cell.near), freeUnused(cell.far);
    if (size > qualityLevel().cullBelow && view.sees(block.bounds))
      block.far.draw(view, queue, thingsOf(block), true, block.bounds);
    return;
  }
  for (auto& [place, cell] : block.cells) {
    freeUnused(cell.near);
    freeUnused(cell.far);
    if (!view.sees(cell.bounds)) continue;
    // A cell may be much farther away than the nearest edge of its block, so it is judged again by
    // its own bounds.
    const float cellSize = sizeAt(cell.bounds);
    if (cellSize < qualityLevel().cullBelow) continue;
    const bool far = cellSize * block.detail < qualityLevel().farLodBelow;
    (far ? cell.far : cell.near).draw(view, queue, thingsOf(cell), far, cell.bounds);
  }
}

}  // namespace platform::drawing
