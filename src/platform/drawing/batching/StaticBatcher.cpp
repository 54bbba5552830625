#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/StaticScenery.h"
#include "platform/drawing/batching/StaticBatcherInternal.h"

namespace platform::drawing {
namespace {

// Models are grouped by radius, so that one distance suits a whole leaf: up to a house, tower blocks and halls, hills.
struct SizeClass {
  float maxRadius, leafSide, rootSide;
};
constexpr SizeClass sizeClasses[] = {{14, 32, 512}, {40, 256, 1024}, {INFINITY, 1024, 2048}};

constexpr float coarsestInBatch = 0.012f;  // a screen size
constexpr float smallestCaster = 0.25f;    // a radius: in the far cascade
// Track and roads vanish sooner when they are seen at a flatter angle than this, in radians, by up to this factor.
constexpr float grazingAngle = 0.015f, maxGrazingFactor = 3;

constexpr Vector3 lampColour{0.7f, 0.36f, 0.08f};
constexpr float haloRange = 700, roofedHaloRange = 50, contactShadowRange = 160;

// A renderer with its own layer or shadow settings draws itself. So does a damaged mesh, which then harms nothing else.
bool qualifies(const MeshRenderer& renderer) {
  if (renderer.object().layer() != 0 || !renderer.castsShadow || !renderer.receivesShadow) return false;
  if (!renderer.mesh || renderer.mesh->bounds.empty()) return false;
  try {
    renderer.mesh->check();
    return true;
  } catch (const Error&) {
    return false;
  }
}

// Within a batch nothing costs a draw call of its own, so it stays longer than a batch would.
float smallestInBatch(const View& view, float distance) {
  const float smallest = view.smallestRadiusAt(distance);
  if (view.shadows) return std::min(smallest, smallestCaster);
  return smallest * std::min(1.0f, coarsestInBatch / view.cullBelow);
}

bool overlap(const Box& a, const Box& b) {
  return a.min.x <= b.max.x && b.min.x <= a.max.x && a.min.z <= b.max.z && b.min.z <= a.max.z;
}

}  // namespace

StaticBatcher& StaticBatcher::instance() {
  static StaticBatcher batcher;
  return batcher;
}

// Adding and removing -------------------------------------------------------------------------------------------------

void StaticBatcher::take(BatchedModel& model) {
  Taken taken{&model, {}};
  for (const Ref<MeshRenderer>& part : model.parts) {
    if (!part || !part->active()) continue;
    if (!part->isDynamic() || !qualifies(*part)) return;
    taken.renderers.add(part.get());
  }
  if (!taken.renderers.empty()) take(std::move(taken));
}

void StaticBatcher::take(MeshRenderer& renderer) {
  if (qualifies(renderer)) take(Taken{nullptr, {&renderer}});
}

void StaticBatcher::take(Taken parts) {
  const auto taken = std::make_shared<Taken>(std::move(parts));
  const MeshRenderer& owner = *taken->renderers[0];
  insert(owner, {StaticModel::of(taken->renderers, taken->model)}, StaticScenery::settingsAt(owner.object()));
  if (taken->model) {
    taken->model->removeFromDrawList();
    taken_[taken->model] = taken;
  }
  for (MeshRenderer* renderer : taken->renderers) {
    renderer->setDynamic(false);
    taken_[renderer] = taken;
  }
}

void StaticBatcher::add(const Component& owner, const std::string& model, const StaticInstances::Placement& placement,
                        StaticScenery::Settings settings) {
  files_[model].waiting.push_back({&owner, placement, settings});
}

void StaticBatcher::release(const Component& owner) {
  const auto found = taken_.find(&owner);
  if (found == taken_.end()) {
    for (auto& [path, file] : files_)
      std::erase_if(file.waiting, [&](const Waiting& waiting) { return waiting.owner == &owner; });
    return removeItems(owner);
  }
  const std::shared_ptr<Taken> taken = found->second;
  removeItems(*taken->renderers[0]);
  if (taken->model) {
    taken_.erase(taken->model);
    taken->model->addToDrawList();
  }
  for (MeshRenderer* renderer : taken->renderers) {
    taken_.erase(renderer);
    renderer->setDynamic(true);
  }
}

void StaticBatcher::insert(const Component& owner, StaticInstance instance, StaticScenery::Settings settings) {
  const Box bounds = instance.worldBounds();
  const float radius = instance.radius();
  int size = 0;
  while (radius > sizeClasses[size].maxRadius) ++size;
  const SizeClass& sizeClass = sizeClasses[size];
  const auto gridIndex = [&](float side) {
    return std::pair(truncated(std::floor(bounds.centre().x / side)), truncated(std::floor(bounds.centre().z / side)));
  };
  const auto [rootX, rootZ] = gridIndex(sizeClass.rootSide);
  Tree& tree = trees_[{size, rounded(settings.detail * 100), settings.castsShadow, rootX, rootZ}];
  tree.detail = settings.detail;
  tree.castsShadow = settings.castsShadow;
  boundsOf_[&owner].add(bounds);
  ++version_;

  Node* node = &tree.root;
  for (float side = sizeClass.rootSide;; side /= 2) {
    node->side = side;
    node->bounds.add(bounds);
    node->featureSize = std::max(node->featureSize, instance.featureSize());
    node->version = version_;
    if (side == sizeClass.leafSide) break;
    const auto [x, z] = gridIndex(side / 2);
    std::unique_ptr<Node>& child = node->children[(x & 1) + 2 * (z & 1)];
    if (!child) child = std::make_unique<Node>();
    node = child.get();
  }
  node->addSprites(instance);
  node->items.push_back({&owner, std::move(instance)});
}

void StaticBatcher::removeItems(const Component& owner) {
  const auto bounds = boundsOf_.extract(&owner);
  if (!bounds) return;
  ++version_;
  for (auto& [key, tree] : trees_) tree.root.remove(owner, bounds.mapped(), version_);
  std::erase_if(trees_, [](const auto& entry) { return entry.second.root.bounds.empty(); });
}

// An empty node is left with empty bounds.
bool StaticBatcher::Node::remove(const Component& owner, const Box& within, int newVersion) {
  if (!overlap(bounds, within)) return false;
  bool removed = std::erase_if(items, [&](const Item& item) { return item.owner == &owner; }) > 0;
  for (std::unique_ptr<Node>& child : children) {
    if (!child || !child->remove(owner, within, newVersion)) continue;
    removed = true;
    if (child->bounds.empty()) child.reset();
  }
  if (!removed) return false;
  version = newVersion;
  lamps.clear();
  footprints.clear();
  for (const Item& item : items) addSprites(item.instance);
  if (items.empty() && std::count(children.begin(), children.end(), nullptr) == 4) bounds = {};
  return true;
}

void StaticBatcher::Node::addSprites(const StaticInstance& instance) {
  for (const StaticLamp& lamp : instance.model->lamps)
    lamps.push_back({instance.toWorld(lamp.position), lamp.range, lamp.roofed});
  if (instance.model->footprint.empty()) return;
  footprints.push_back(
      Footprint::of(instance.model->footprint, instance.model->footprint.min.y + 0.02f, instance.transform));
  footprints.back().isRoof = instance.model->isRoof;
}

std::vector<StaticLamp> StaticBatcher::lampsNear(Vector3 position, float range) const {
  std::vector<StaticLamp> lamps;
  for (const auto& [key, tree] : trees_)
    tree.root.forLeaves([&](const Node& node) { return node.distanceTo(position) < range; },
                        [&](const Node& leaf) { lamps.insert(lamps.end(), leaf.lamps.begin(), leaf.lamps.end()); });
  return lamps;
}

// Drawing -------------------------------------------------------------------------------------------------------------

float StaticBatcher::Tree::nearDistance(float featureSize, const View& view) const {
  return 2 * std::max(featureSize, StaticCluster::smallestLodSize) * detail * view.projectionScale /
         qualityLevel().farLodBelow;
}

float StaticBatcher::Tree::openDistance(const Node& node, const View& view) const {
  // Farther away, the view would cull the small parts that the node's own mesh lacks.
  const float lacksParts = node.side * openWithin * smallestAngle * view.projectionScale / view.cullBelow;
  return std::max(std::min(lacksParts, node.side * openWithin), nearDistance(node.featureSize, view));
}

StaticBatcher::Batch* StaticBatcher::Node::ready(bool preferNear) const {
  for (Batch* batch : {(preferNear ? near : far).get(), (preferNear ? far : near).get()})
    if (batch && batch->mesh && !batch->mesh->isLost()) return batch;
  return nullptr;
}

bool StaticBatcher::Node::canDraw() const {
  return ready(false) || std::ranges::any_of(children, [](const auto& child) { return child && child->canDraw(); });
}

void StaticBatcher::draw(const View& view, DrawQueue& queue) {
  if (!view.showsLayer(0)) return;
  for (const auto& [key, tree] : trees_) {
    if (!view.shadows || tree.castsShadow) drawNode(tree, tree.root, view, queue);
    if (!view.shadows) drawSprites(tree, view, queue.sprites);
  }
}

// While meshes are still being merged, the node's other level or its children stand in for one another.
void StaticBatcher::drawNode(const Tree& tree, const Node& node, const View& view, DrawQueue& queue) {
  const float away = node.distanceTo(view.eye);
  // What its parent has shown from afar must not vanish once the node opens.
  const bool wasInParent = &node != &tree.root && !view.shadows;
  if (node.featureSize < (wasInParent ? smallestInBatch(view, away) : view.smallestRadiusAt(away))) return;
  if (!view.sees(node.bounds)) return;
  Batch* batch = node.ready(away < tree.nearDistance(node.featureSize, view) && view.cascade == 0);
  const bool isFineEnough =
      node.isLeaf() || away >= tree.openDistance(node, view) || (view.cascade > 0 && node.side <= farShadowNodeSide);
  const auto isMissing = [&](const auto& child) { return child && !child->canDraw(); };
  if (batch && (isFineEnough || std::ranges::any_of(node.children, isMissing)))
    return drawBatch(tree, *batch, node, view, queue);
  for (const auto& child : node.children)
    if (child) drawNode(tree, *child, view, queue);
}

float StaticBatcher::shareOf(const StaticCluster& cluster, Batch& batch, const Tree& tree, const View& view) {
  // World units before the distance at which the batch's far version takes over: a fast train's way while they fade.
  constexpr float fadeLength = 11;
  const auto isNear = [&] {
    const float away = distance(view.eye, cluster.bounds.closestPoint(view.eye));
    const float batchChangesAt = tree.nearDistance(cluster.featureSize, view);
    return view.cascade == 0 && away < std::max(batchChangesAt - fadeLength, 0.5f * batchChangesAt);
  };
  const bool hasLevels = cluster.level != StaticCluster::Level::only;
  const bool isFarLevel = cluster.level == StaticCluster::Level::far;
  if (view.shadows || cluster.fade == 0) return !hasLevels || isNear() != isFarLevel ? 1 : 0;

  const auto index = std::size_t(cluster.fade);
  const float level = batch.levels[index].follow(view.isInTheWay(cluster.bounds) ? 2
                                                 : !hasLevels || isNear()        ? 1
                                                                                 : 0,
                                                 view);
  batch.nearShares[index] = level > 1 && View::getsHole(cluster.bounds) ? level : 1 - std::abs(level - 1);
  return isFarLevel ? std::max(1 - level, 0.0f) : batch.nearShares[index];
}

std::optional<int> StaticBatcher::sizeStepOf(const StaticCluster& cluster, const View& view) {
  if (view.shadows && cluster.isFlat) return {};  // track and roads have many triangles and next to no shadow
  const Vector3 toEye = view.eye - cluster.bounds.closestPoint(view.eye);
  const float away = length(toEye);
  float smallest = smallestInBatch(view, away);
  if (cluster.isFlat) smallest *= std::clamp(grazingAngle * away / (std::abs(toEye.y) + 0.01f), 1.0f, maxGrazingFactor);
  if (cluster.featureSize < smallest || !view.sees(cluster.bounds)) return {};
  return StaticCluster::sizeStep(smallest);
}

void StaticBatcher::drawBatch(const Tree& tree, Batch& batch, const Node& node, const View& view, DrawQueue& queue) {
  std::vector<ClusteredMesh::Selection> selections;
  if (view.shadows)  // all materials are one draw call
    selections.push_back({Material::shared("paint"), {}});
  else
    for (const Asset<Material>& material : batch.materials) selections.push_back({material, {}});
  for (const StaticCluster& cluster : batch.clusters) {
    const std::optional<int> step = sizeStepOf(cluster, view);
    if (!step) continue;
    const float share = shareOf(cluster, batch, tree, view);
    if (share == 0) continue;
    for (const StaticCluster::Run& run : cluster.runs) {
      const std::uint32_t count = run.counts[std::size_t(*step)];
      if (count == 0 || (view.shadows && batch.materials[run.material]->drawOrder() >= Material::transparentOrder))
        continue;
      selections[view.shadows ? 0 : run.material].ranges.push_back({run.first, count});
      if (share != 1) selections[run.material].crossFades = true;
    }
  }
  batch.mesh->draw(view, queue, selections, batch.origin, node.bounds, &batch.nearShares);
}

void StaticBatcher::drawSprites(const Tree& tree, const View& view, Sprites& sprites) {
  const float glow = sceneLighting().lampGlow;
  const auto fade = [&](Vector3 position, float range) {
    return clamp01(3 - 3 * distance(position, view.eye) / range);
  };
  const auto isInView = [&](const Node& node) {
    return node.distanceTo(view.eye) < (glow > 0 ? haloRange : contactShadowRange) && view.sees(node.bounds);
  };
  tree.root.forLeaves(isInView, [&](const Node& leaf) {
    for (const Footprint& footprint : leaf.footprints) {
      if (!tree.castsShadow) break;
      float near = fade(footprint.centre, contactShadowRange);
      const Box bounds = footprint.bounds();
      const bool isDissolving = view.isInTheWay(bounds) && !View::getsHole(bounds);
      if (near > 0) near *= footprint.shown.follow(isDissolving ? 0 : 1, view);
      if (near <= 0) continue;
      if (!footprint.isRoof)
        sprites.addContactShadow(footprint, std::min(0.6f * length(footprint.halfX), 1.2f), 0.4f * near);
      sprites.addCastShadow(footprint, near);
    }
    if (glow <= 0) return;
    for (const StaticLamp& lamp : leaf.lamps) {
      const float strength =
          lamp.roofed ? 0.3f * clamp01(2 * (lamp.position.y - view.eye.y)) * fade(lamp.position, roofedHaloRange)
                      : fade(lamp.position, haloRange);
      if (strength > 0)
        sprites.addHalo(lamp.position, (lamp.roofed ? 0.1f : 0.11f) * lamp.range, lampColour * (glow * strength));
    }
  });
}

}  // namespace platform::drawing
