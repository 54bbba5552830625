// Static batching: scenery that never moves is sorted into quadtrees, and each node is drawn as one merged mesh. Near
// the camera the leaves are drawn, farther away ever larger nodes. Within a mesh, each view culls clusters of triangles
// and picks their level of detail. Models are read and meshes merged on worker threads, nearest first.
#pragma once

#include <map>
#include <unordered_map>

#include "platform/basics/Background.h"
#include "platform/drawing/StaticInstances.h"
#include "platform/drawing/StaticScenery.h"
#include "platform/drawing/batching/ClusteredMeshInternal.h"
#include "platform/drawing/batching/SpritesInternal.h"
#include "platform/drawing/batching/StaticModelInternal.h"
#include "platform/drawing/passes/LevelFade.h"

namespace platform::drawing {

class StaticBatcher {
 public:
  static StaticBatcher& instance();

  // Takes renderers out of the draw list and into the batches, unless they don't qualify.
  void take(BatchedModel& model);
  void take(MeshRenderer& renderer);
  // Adds a copy of a model file, which appears once the file has been read.
  void add(const Component& owner, const std::string& model, const StaticInstances::Placement& placement,
           StaticScenery::Settings settings);
  // Removes what was added for this owner. Renderers that were taken together go back to the draw list together.
  void release(const Component& owner);

  // Once a frame, for the main view: collects finished work, starts more, and frees what is out of range.
  void update(const View& view);
  void draw(const View& view, DrawQueue& queue);
  bool isComplete() const { return isComplete_; }  // the last update had nothing left to do
  bool isHidden = false;                           // behind a loading screen, where long frames go unseen
  std::optional<Vector3> secondPlace;              // see keepSceneryReadyAt

  std::vector<StaticLamp> lampsNear(Vector3 position, float range) const;
  int version() const { return version_; }  // changes when scenery is added or removed

 private:
  static constexpr float openWithin = 0.5f;        // times a node's side: its children are drawn within this at most
  static constexpr float smallestAngle = 0.003f;   // radius divided by that distance, of the parts that a node keeps
  static constexpr float farShadowNodeSide = 128;  // the far cascade opens no smaller nodes

  // One merged mesh. After its node has changed it is still drawn until its replacement is ready.
  struct Batch {
    std::unique_ptr<ClusteredMesh> mesh;
    List<Asset<Material>> materials;
    std::vector<StaticCluster> clusters;
    Vector3 origin;
    int version = -1;  // of the node, when it was merged
    bool merging = false;
    // By StaticCluster::fade. A model's level is 0 for its far version, 1 for its near one, and 2 while it is hidden.
    std::array<LevelFade, std::tuple_size_v<NearShares>> levels{};
    NearShares nearShares{};
  };
  struct Item {
    const Component* owner;
    StaticInstance instance;
  };
  struct Node {
    float side = 0;
    Box bounds;
    float featureSize = 0;  // of its largest instance
    int version = 0;
    bool inRange = false;              // otherwise neither it nor its descendants hold a batch
    std::shared_ptr<Batch> near, far;  // only a leaf has a near one, which holds the far parts too
    std::array<std::unique_ptr<Node>, 4> children;

    // Of a leaf:
    std::vector<Item> items;
    std::vector<StaticLamp> lamps;
    std::vector<Footprint> footprints;

    bool isLeaf() const { return !items.empty(); }
    float distanceTo(Vector3 position) const { return distance(position, bounds.closestPoint(position)); }
    Batch* ready(bool preferNear) const;  // null if neither is
    bool canDraw() const;                 // it or a descendant is ready
    void addSprites(const StaticInstance& instance);
    // Returns whether anything was removed.
    bool remove(const Component& owner, const Box& within, int newVersion);
    // Calls visit(leaf) for the leaves whose ancestors, and themselves, pass the test.
    template <class Test, class Visit>
    void forLeaves(const Test& test, const Visit& visit) const {
      if (!test(*this)) return;
      if (isLeaf()) return visit(*this);
      for (const auto& child : children)
        if (child) child->forLeaves(test, visit);
    }
  };
  // Holds models of similar size and the same StaticScenery::Settings.
  struct Tree {
    Node root;
    float detail = 1;
    bool castsShadow = true;

    float nearDistance(float featureSize, const View& view) const;  // within it, a model is drawn in full detail
    float openDistance(const Node& node, const View& view) const;   // within it, the node's children are drawn
  };

  // Renderers that were taken together. The first is the owner of their item.
  struct Taken {
    BatchedModel* model = nullptr;
    List<MeshRenderer*> renderers;
  };
  struct Waiting {
    const Component* owner;
    StaticInstances::Placement placement;
    StaticScenery::Settings settings;
  };
  struct ModelFile {
    std::weak_ptr<const StaticModel> model;
    Background<std::shared_ptr<StaticModel>> loading;
    std::vector<Waiting> waiting;
  };
  struct Request {
    float distance;
    Node* node;
    bool far;
  };
  struct Job {
    std::shared_ptr<Batch> batch;
    Vector3 origin;
    int version;
    Background<MergedMesh> result;
    // From when the result is there until it has been uploaded, which may take several frames.
    std::optional<MergedMesh> merged;
    std::unique_ptr<ClusteredMesh> mesh;
  };

  // StaticBatcher.cpp: the trees, and drawing
  void take(Taken taken);
  void insert(const Component& owner, StaticInstance instance, StaticScenery::Settings settings);
  void removeItems(const Component& owner);
  static void drawNode(const Tree& tree, const Node& node, const View& view, DrawQueue& queue);
  static void drawBatch(const Tree& tree, Batch& batch, const Node& node, const View& view, DrawQueue& queue);
  // How much of its pixels the cluster is drawn on, 0 to 1. Up to 2 while a hole opens in it; see surface.frag.
  static float shareOf(const StaticCluster& cluster, Batch& batch, const Tree& tree, const View& view);
  // The smallest size step of the cluster's parts that the view draws, or nothing if it draws none.
  static std::optional<int> sizeStepOf(const StaticCluster& cluster, const View& view);
  static void drawSprites(const Tree& tree, const View& view, Sprites& sprites);

  // StaticBatcher.Streaming.cpp
  void loadModels(bool wait);
  void requestBatches(const Tree& tree, Node& node, float margin, const View& view,
                      std::vector<Request>& requests) const;
  void startJob(const Request& request);
  void finishJobs(bool wait);

  std::map<std::array<int, 5>, Tree> trees_;  // by size class, detail in percent, whether they cast shadows, x and z
  std::unordered_map<const Component*, Box> boundsOf_;  // of each owner's items
  std::unordered_map<const Component*, std::shared_ptr<Taken>> taken_;
  std::map<std::string, ModelFile> files_;
  std::vector<Job> jobs_;
  int version_ = 0;
  bool isComplete_ = false;
};

}  // namespace platform::drawing
