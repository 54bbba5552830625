// How StaticBatcher reads models and merges meshes without holding up a frame.
#include "platform/basics/Background.h"
#include "platform/basics/Log.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/batching/StaticBatcherInternal.h"

namespace platform::drawing {
namespace {

constexpr std::size_t maxJobs = 3;             // worker threads for merging, and as many for reading
constexpr std::size_t uploadBudget = 1 << 18;  // bytes per frame
// A level is merged at this multiple of the distance at which it is needed, and freed beyond the second.
constexpr float prefetchMargin = 1.17f, keepMargin = 1.22f;
constexpr float clustersAlongSide = 8;  // of a node that is not a leaf
constexpr float maxDistance = 1500;     // the cameras' far plane at the highest quality

}  // namespace

void StaticBatcher::update(const View& view) {
  loadModels(view.complete);
  finishJobs(view.complete);
  std::vector<Request> requests;
  for (auto& [key, tree] : trees_) requestBatches(tree, tree.root, 0, view, requests);
  std::ranges::stable_sort(requests, {}, &Request::distance);
  for (const Request& request : requests) {
    if (jobs_.size() == maxJobs && !view.complete) break;
    if (jobs_.size() == maxJobs) finishJobs(true);
    startJob(request);
  }
  if (view.complete) finishJobs(true);
  const auto isRead = [](const auto& file) { return file.second.waiting.empty(); };
  isComplete_ = requests.empty() && jobs_.empty() && std::ranges::all_of(files_, isRead);
}

void StaticBatcher::loadModels(bool wait) {
  std::size_t loading = 0;
  for (auto& [path, file] : files_) {
    if (file.waiting.empty() && !file.loading.valid()) continue;
    std::shared_ptr<const StaticModel> model = file.model.lock();
    if (!model) {
      if (!wait && ++loading > maxJobs) continue;
      const bool isNew = !file.loading.valid();
      if (isNew) file.loading = inBackground([path] { return StaticModel::load(path); });
      if (!wait && (isNew || !file.loading.isReady())) continue;  // never in the frame that asks for it
      try {
        const std::shared_ptr<StaticModel> loaded = file.loading.get();
        loaded->resolveMaterials();
        file.model = model = loaded;
      } catch (const std::exception& error) {
        logError(error.what());
      }
    }
    for (const auto& [owner, placement, settings] : std::exchange(file.waiting, {}))
      if (model) insert(*owner, {model, placement.transform, placement.tint, placement.curvature}, settings);
  }
}

// `margin` is the parent's distance divided by the distance at which it opens: below 1 this node is in use.
void StaticBatcher::requestBatches(const Tree& tree, Node& node, float margin, const View& view,
                                   std::vector<Request>& requests) const {
  const float away = std::min(node.distanceTo(view.eye), secondPlace ? node.distanceTo(*secondPlace) : INFINITY);
  const auto need = [&](std::shared_ptr<Batch>& batch, bool far, float margin) {
    const bool isCurrent = batch && (batch->merging || (!batch->mesh->isLost() && batch->version == node.version));
    // One that is merely kept must not be drawn once it is out of date.
    if (margin > (isCurrent ? keepMargin : prefetchMargin)) return batch.reset();
    if (!isCurrent) requests.push_back({away, &node, far});
  };
  const bool isRoot = &node == &tree.root;
  if (isRoot) margin = std::max(view.smallestRadiusAt(away) / node.featureSize, away / maxDistance);
  // A large node's own mesh is not needed from well within the distance at which it opens.
  const bool isLarge = !node.isLeaf() && node.side > farShadowNodeSide;
  need(node.far, true, isLarge ? std::max(margin, tree.openDistance(node, view) / std::max(away, 1.0f)) : margin);
  if (node.isLeaf()) need(node.near, false, std::max(margin, away / tree.nearDistance(node.featureSize, view)));
  const bool wasInRange = std::exchange(node.inRange, margin <= keepMargin);
  if (!node.inRange && !wasInRange) return;
  for (const auto& child : node.children)
    if (child) requestBatches(tree, *child, std::max(margin, away / tree.openDistance(node, view)), view, requests);
}

void StaticBatcher::startJob(const Request& request) {
  Node& node = *request.node;
  const auto forLeaves = [&](const auto& visit) { node.forLeaves([](const Node&) { return true; }, visit); };
  std::size_t count = 0;
  forLeaves([&](const Node& leaf) { count += leaf.items.size(); });
  std::vector<StaticInstance> instances;
  instances.reserve(count);
  forLeaves([&](const Node& leaf) {
    for (const Item& item : leaf.items) instances.push_back(item.instance);
  });
  std::shared_ptr<Batch>& batch = request.far ? node.far : node.near;
  if (!batch) batch = std::make_shared<Batch>();
  batch->merging = true;
  const MergeSettings settings{.withNearParts = !request.far,
                               .stillLeaves = quality() == 0,
                               .clusterSide = node.isLeaf() ? 0 : node.side / clustersAlongSide,
                               .minFeatureSize = node.isLeaf() ? 0 : node.side * openWithin * smallestAngle,
                               .origin = node.bounds.centre(),
                               .paint = Material::shared("paint")};
  jobs_.push_back({batch,
                   settings.origin,
                   node.version,
                   inBackground([instances = std::move(instances), settings] { return merge(instances, settings); }),
                   {},
                   {}});
}

void StaticBatcher::finishJobs(bool wait) {
  std::size_t budget = wait || isHidden ? SIZE_MAX : uploadBudget;
  std::erase_if(jobs_, [&](Job& job) {
    if (!job.merged && !wait && !job.result.isReady()) return false;
    if (!job.merged) job.merged = job.result.get();
    if (job.batch.use_count() == 1) return true;  // its node has dropped it
    if (!job.mesh || job.mesh->isLost()) job.mesh = std::make_unique<ClusteredMesh>(job.merged->mesh);
    budget -= job.mesh->fill(job.merged->mesh, budget);
    if (!job.mesh->isFilled()) return false;
    *job.batch = {std::move(job.mesh), job.merged->materials, std::move(job.merged->clusters),
                  job.origin,          job.version,           false};
    return true;
  });
}

}  // namespace platform::drawing
