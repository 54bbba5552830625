// Merges placed models into one mesh, cluster by cluster.
#include <map>

#include "platform/drawing/StaticInstances.h"
#include "platform/drawing/batching/StaticModelInternal.h"

namespace platform::drawing {
namespace {

using Kind = StaticModel::Kind;
using Level = StaticCluster::Level;

// The alpha that marks the surface in the shared paint, or nothing if it keeps its own material.
std::optional<float> paintAlpha(Kind kind, bool far) {
  // Glass joins the paint only when far. Near glass, like opaque and transparent surfaces at
  // either level, gets no alpha and so keeps its own material and draw call.
  if (kind == Kind::paint || (kind == Kind::glass && far)) return vertexAlpha::paint;
  if (kind == Kind::lamp) return vertexAlpha::lamp;
  if (kind == Kind::nightWindow) return vertexAlpha::nightWindow;
  if (kind == Kind::leaf && far) return vertexAlpha::leaf;
  return {};
}

// Each addCluster call appends vertices to mesh_ and sorts triangles into pending_, which takeRun
// then empties into indices_. finish moves the results out, so it has to be the last call.
class Merger {
 public:
  // The settings are kept by reference and must outlive the merger.
  explicit Merger(const MergeSettings& settings) : settings_(settings) {}

  // The instances must all be flat, or none of them.
  void addCluster(std::span<const StaticInstance* const> instances, Level level, std::int8_t fade = 0) {
    // The first instance decides the flatness of the whole cluster, so the list must not be empty.
    StaticCluster cluster{.level = level, .isFlat = instances[0]->model->isFlat, .fade = fade};
    const bool far = level == Level::far || !settings_.withNearParts;
    for (const StaticInstance* instance : instances) {
      cluster.bounds.add(instance->worldBounds());
      cluster.featureSize = std::max(cluster.featureSize, instance->featureSize());
      // A model without far parts falls back to its full ones, but still under the far rules, so
      // its glass is merged into the paint.
      const bool useFarParts = far && !instance->model->farParts.empty();
      for (const StaticModel::Part& part : useFarParts ? instance->model->farParts : instance->model->parts)
        for (int i = 0; i < part.mesh->submeshes.count(); ++i) addSubmesh(*instance, part, i, far, useFarParts);
    }
    // counts[0] holds a material's whole total, so materials that this cluster doesn't use get no
    // run.
    for (std::size_t material = 0; material < pending_.size(); ++material)
      if (const StaticCluster::Run run = takeRun(material); run.counts[0] > 0) cluster.runs.push_back(run);
    // Only the vertices that this cluster added are filled in; earlier ones keep their number. The
    // sign tells the two versions of a model apart: with fade 5, the near vertices get 5 and the
    // far ones -5.
    fades_.resize(mesh_.positions.size(), std::int8_t(level == Level::far ? -fade : fade));
    if (!cluster.runs.empty()) clusters_.push_back(std::move(cluster));
  }

  // For the next instance. Those beyond the last number change their level at once.
  std::int8_t nextFade() { return lastFade_ < 127 ? ++lastFade_ : std::int8_t(0); }

  MergedMesh finish() {
    // addVertex extends the uvs only for surfaces with their own material, so the list may end
    // early. It is padded to one entry per vertex, or stays empty if nothing needs it.
    if (!mesh_.uvs.empty()) mesh_.uvs.resize(mesh_.positions.size());
    // All materials share this one submesh; the runs of the clusters tell which indices belong to
    // which.
    mesh_.submeshes.add({"", std::move(indices_)});
    PackedMesh packed(mesh_);
    for (std::size_t i = 0; i < fades_.size(); ++i) packed.setNormalW(i, fades_[i]);
    return {std::move(packed), materials_, std::move(clusters_)};
  }

 private:
  using IndicesByStep = std::array<std::vector<std::uint32_t>, StaticCluster::sizeSteps>;

  // The reference holds only until the next call, which may grow pending_ and move its elements.
  IndicesByStep& pendingFor(const Asset<Material>& material) {
    if (!materials_.contains(material)) materials_.add(material);
    pending_.resize(materials_.size());
    return pending_[std::size_t(materials_.indexOf(material))];
  }

  // Writes the largest size step first, so that each count is a prefix that covers its step and
  // all larger ones. With 3 indices in step 2 and 6 in step 1, counts[2] is 3 and counts[1] is 9:
  // to leave out step 0, a view draws just the first 9. The pending lists are left empty for the
  // next cluster.
  StaticCluster::Run takeRun(std::size_t material) {
    StaticCluster::Run run{material, std::uint32_t(indices_.size())};
    for (std::size_t step = StaticCluster::sizeSteps; step-- > 0;) {
      indices_.insert(indices_.end(), pending_[material][step].begin(), pending_[material][step].end());
      pending_[material][step].clear();
      run.counts[step] = std::uint32_t(indices_.size()) - run.first;
    }
    return run;
  }

  void addSubmesh(const StaticInstance& instance, const StaticModel::Part& part, int submeshIndex, bool far,
                  bool isFarPart) {
    const auto& [kind, material, isClosed] = part.surfaces[std::size_t(submeshIndex)];
    if (!material) return;
    const std::optional<float> alpha = paintAlpha(kind, far || (kind == Kind::leaf && settings_.stillLeaves));
    IndicesByStep& pending = pendingFor(alpha ? settings_.paint : material);
    const Matrix whole = instance.transform * part.transform;
    // A negative determinant means that the transform mirrors the mesh, which turns its triangles
    // inside out. They are added in reverse order below to make up for it.
    const bool mirrored = dot(cross(whole.x, whole.y), whole.z) < 0;
    const bool twoSided = alpha == vertexAlpha::leaf && !isClosed;  // the paint is not
    // A far version, a crown and the lit windows are all or nothing, but a far track loses its sleepers.
    const bool hasSleepers = isFarPart && instance.model->isFlat;
    const bool byParts =
        (!isFarPart || hasSleepers) && (kind == Kind::paint || kind == Kind::glass) && !part.mesh->featureSizes.empty();
    constexpr float sleeperSize = 0.25f;  // at most
    const float wholeSize = instance.featureSize(), scale = length(whole.y);

    const List<std::uint32_t>& indices = part.mesh->submeshes[submeshIndex].indices;
    newIndex_.assign(part.mesh->positions.size(), unused);
    for (std::size_t first = 0; first < indices.size(); first += 3) {
      // The first corner's size stands for the whole triangle. It is capped at the model's, so
      // that no part outlasts the model it belongs to.
      float size = byParts ? std::min(part.mesh->featureSizes[indices[first]] * scale, wholeSize) : wholeSize;
      // On a far track a piece of size 0.2 keeps that size and drops out early, while one of 0.6
      // lasts as long as the whole track.
      if (hasSleepers && size > sleeperSize) size = wholeSize;
      // Skipping comes before addVertex, so vertices that only dropped triangles use are never
      // copied.
      if (size < settings_.minFeatureSize) continue;
      std::array<std::uint32_t, 3> triangle;
      for (std::size_t corner = 0; corner < 3; ++corner) {
        const std::uint32_t vertex = indices[first + corner];
        // Triangles of a submesh share their copied vertices. The table is reset for each submesh,
        // because the same source vertex may need another alpha there.
        if (newIndex_[vertex] == unused) newIndex_[vertex] = addVertex(instance, part, vertex, alpha);
        triangle[corner] = newIndex_[vertex];
      }
      std::vector<std::uint32_t>& to = pending[std::size_t(StaticCluster::sizeStep(size))];
      if (!mirrored || twoSided) to.insert(to.end(), triangle.begin(), triangle.end());
      if (mirrored || twoSided) to.insert(to.end(), triangle.rbegin(), triangle.rend());
    }
  }

  std::uint32_t addVertex(const StaticInstance& instance, const StaticModel::Part& part, std::uint32_t vertex,
                          std::optional<float> alpha) {
    const Mesh& source = *part.mesh;
    const Vector3 local = part.transform.point(source.positions[vertex]);
    // The origins are subtracted from each other first. Far from the world's origin, adding the
    // small local offset to a large coordinate would round it off.
    mesh_.positions.add(instance.transform.direction(StaticInstances::bent(local, instance.curvature)) +
                        (instance.transform.origin - settings_.origin));

    Vector3 normal =
        transformNormal(part.transform, source.normals.empty() ? Vector3{0, 1, 0} : source.normals[vertex]);
    // The bend turns the normal by curvature times z, in radians: 0.01 at z = 20 gives 0.2, or
    // about 11.5 degrees.
    if (instance.curvature != 0) normal = rotationAbout({0, 1, 0}, instance.curvature * local.z * toDegrees) * normal;
    mesh_.normals.add(transformNormal(instance.transform, normal));

    Color color = (source.colors.empty() ? Color{} : source.colors[vertex]) * instance.tint * instance.tint;
    // Vertices that already carry a mark of their own keep it. This must be decided before the
    // floodlight changes alpha below, as the comparison with paint would fail afterwards and the
    // mark would be overwritten.
    const bool isMarked = (alpha == vertexAlpha::paint && vertexAlpha::isMark(color.a)) ||
                          (alpha == vertexAlpha::leaf && color.a == vertexAlpha::foliage);
    if (alpha == vertexAlpha::paint && instance.model->isFloodlit) {
      const float height = clamp01(local.y / instance.model->bounds.max.y);
      alpha = blend(vertexAlpha::floodlit, vertexAlpha::faintlyFloodlit, height);
    }
    mesh_.colors.add(alpha && !isMarked ? color.withAlpha(*alpha) : color);

    // Growing the list to the current vertex gives default uvs to the marked vertices before it,
    // which keeps the uvs in step with the positions.
    if (!source.uvs.empty() && !alpha) {
      mesh_.uvs.resize(mesh_.positions.size());
      mesh_.uvs.back() = source.uvs[vertex];
    }
    return std::uint32_t(mesh_.positions.size() - 1);
  }

  static constexpr std::uint32_t unused = ~0u;

  const MergeSettings& settings_;
  Mesh mesh_;
  List<std::uint32_t> indices_;
  List<Asset<Material>> materials_;
  std::vector<StaticCluster> clusters_;
  std::vector<std::int8_t> fades_;  // for each vertex; see StaticCluster::fade
  std::int8_t lastFade_ = 0;
  std::vector<IndicesByStep> pending_;   // of the cluster being added, by material
  std::vector<std::uint32_t> newIndex_;  // for each vertex of the submesh being added
};

}  // namespace

// Two steps per doubling, from 1/32.
int StaticCluster::sizeStep(float featureSize) {
  // A size of 1/32 gives 0, 1/16 gives 2 and 1/4 gives 6. Smaller ones, such as 1/64 with -2, are
  // clamped to 0.
  return std::clamp(truncated(2 * std::log2(featureSize * 32)), 0, sizeSteps - 1);
}

// With a clusterSide, instances are grouped by cell; without one, each gets clusters of its own,
// so that it can change its level by itself.
MergedMesh merge(const std::vector<StaticInstance>& instances, const MergeSettings& settings) {
  Merger merger(settings);
  std::map<std::array<int, 3>, std::vector<const StaticInstance*>> cells;  // by x, z and flatness
  for (const StaticInstance& instance : instances) {
    if (settings.clusterSide > 0) {
      // With a side of 16, a centre at x = 30, z = -20 gives 1.875 and -1.25, so cell 2, -1.
      const Vector3 cell = instance.worldBounds().centre() / settings.clusterSide;
      cells[{rounded(cell.x), rounded(cell.z), instance.model->isFlat}].push_back(&instance);
    } else if (settings.withNearParts && !instance.model->farParts.empty()) {
      const std::int8_t fade = merger.nextFade();
      // Both versions go into the same mesh under the same number, so that one can fade out while
      // the other fades in.
      for (const Level level : {Level::near, Level::far}) merger.addCluster(std::array{&instance}, level, fade);
    } else {
      const bool canFade = settings.withNearParts && !instance.model->isFlat;
      merger.addCluster(std::array{&instance}, Level::only, canFade ? merger.nextFade() : std::int8_t(0));
    }
  }
  for (const auto& [cell, members] : cells) merger.addCluster(members, Level::only);
  return merger.finish();
}

}  // namespace platform::drawing
