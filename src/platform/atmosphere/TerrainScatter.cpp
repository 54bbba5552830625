#include "platform/atmosphere/TerrainScatterInternal.h"

#include "platform/atmosphere/Noise.h"
#include "platform/basics/Random.h"
#include "platform/drawing/Quality.h"

namespace platform {
namespace {

constexpr std::size_t maxCells = 600;
constexpr float maxPerCell = 4000;
constexpr float belowBallast = 0.24f;  // lower things may stand anywhere on a formation: the track hides them
constexpr float longestReach = 3;      // as a multiple of a scatter rule's distance
// A whole row of cells comes into reach at once. Those beyond this share of the reach, where few plants show yet, wait
// for a later frame once a view has sampled the ground so many times.
constexpr float waitsBeyond = 0.6f;
constexpr int samplesPerView = 200;

float cellSide(const ScatterRule& rule) { return std::max(rule.distance / 4, 2.0f); }

}  // namespace

TerrainScatter::TerrainScatter(const Terrain& terrain, const Heightfield& land) : land_(land), seed_(terrain.seed) {
  for (int i = 0; i < terrain.biomes.count(); ++i)
    if (terrain.biomes[i] && terrain.biomes.indexOf(terrain.biomes[i]) == i)
      addKinds(terrain.biomes[i]->scatter, terrain.biomes[i]);
  if (!kinds_.empty()) addKinds(terrain.scatter, nullptr);
}

void TerrainScatter::addKinds(const List<ScatterRule>& rules, const Asset<Biome>& biome) {
  for (const ScatterRule& rule : rules) {
    auto kind = std::make_unique<Kind>();
    kind->biome = biome;
    kind->rule = rule;
    kind->model = ScatterModel::load(rule.model);
    if (kind->model) kinds_.push_back(std::move(kind));
  }
}

const TerrainScatter::Cell& TerrainScatter::cell(Kind& kind, int column, int row, float side) {
  const auto [at, isNew] = kind.cells.try_emplace({column, row});
  Cell& cell = at->second;
  if (!isNew) return cell;
  const auto groundAt = [&](Vector2 place) { return land_.groundAt(place, 1, land_.reliefAt(place)); };
  const Vector2 corner = Vector2{float(column), float(row)} * side;
  if (!kind.growsIn(groundAt(corner).biome) && !kind.growsIn(groundAt(corner + Vector2{side, side}).biome)) return cell;

  const ScatterRule& rule = kind.rule;
  Random random(std::uint64_t(noiseAt(column, row, std::uint32_t(seed_)) * 1e7f) +
                std::uint64_t(truncated(rule.perHectare)) + rule.model.size() * 1000);
  const float wanted = std::clamp(rule.perHectare * side * side / 10000, 0.0f, maxPerCell);
  const int count = int(wanted) + random.chance(wanted - std::floor(wanted));
  samplesLeft_ -= count;
  const Vector3 extent = kind.model->bounds().size();
  const float clumpSize = std::max(3.5f, 7 * extent.y);
  for (int i = 0; i < count; ++i) {
    const Vector2 place = corner + Vector2{random.real(), random.real()} * side;
    const float size = random.real(rule.minScale, rule.maxScale);
    if (smoothNoise(place.x / clumpSize, place.y / clumpSize, 41 + std::uint32_t(rule.model.size())) <
        rule.clumps * 0.75f)
      continue;
    const Heightfield::Ground ground = groundAt(place);
    if (!kind.growsIn(ground.biome) || !rule.on.contains(ground.cover->name)) continue;
    if (extent.y * size > belowBallast && ground.clearance < extent.x * size) continue;  // it would reach over a track
    const auto part = [](float v) { return std::uint8_t(clamp01(v) * 255 + 0.5f); };
    const Vector3 foot{place.x, land_.heightAt(place), place.y};
    cell.instances.push_back({foot,
                              size,
                              {part(ground.color.r), part(ground.color.g), part(ground.color.b), part(rule.groundTint)},
                              2 * pi * noiseAt(i, column + row, 43)});
    cell.bounds.add(foot - extent * size);
    cell.bounds.add(foot + extent * size);
  }
  return cell;
}

List<Terrain::Tree> TerrainScatter::treesNear(const List<Vector3>& positions, float range, Vector3 origin) {
  List<Terrain::Tree> trees;
  for (const std::unique_ptr<Kind>& kind : kinds_) {
    if (!kind->model->isTree()) continue;
    const float side = cellSide(kind->rule);
    const auto number = [&](float place) { return int(std::floor(place / side)); };
    std::map<std::pair<int, int>, List<Vector3>> byCell;
    for (const Vector3 world : positions) {
      const Vector3 at = world - origin;
      for (int row = number(at.z - range); row <= number(at.z + range); ++row)
        for (int column = number(at.x - range); column <= number(at.x + range); ++column) byCell[{column, row}].add(at);
    }
    for (const auto& [key, near] : byCell)
      for (const ScatterModel::Instance& tree : cell(*kind, key.first, key.second, side).instances)
        if (std::ranges::any_of(near, [&](Vector3 at) { return distance(at, tree.position) < range; }))
          trees.add({kind->rule.model, Matrix::of(origin + tree.position, rotationOf({0, tree.yaw * toDegrees, 0}),
                                                  Vector3{1, 1, 1} * tree.scale)});
  }
  return trees;
}

// Each one vanishes at a distance of its own, so that the meadow thins out instead of ending.
void TerrainScatter::gather(Kind& kind, const drawing::View& view, drawing::Sprites& sprites, Vector3 origin,
                            float density, float reach) {
  const float side = cellSide(kind.rule);
  const Vector3 eye = view.eye - origin;
  if (kind.cells.size() > maxCells)
    std::erase_if(kind.cells, [&](const auto& entry) {
      const auto [column, row] = entry.first;
      return std::hypot(float(column) * side - eye.x, float(row) * side - eye.z) > reach + 2 * side;
    });
  const auto number = [&](float place) { return int(std::floor(place / side)); };
  for (int row = number(eye.z - reach); row <= number(eye.z + reach); ++row)
    for (int column = number(eye.x - reach); column <= number(eye.x + reach); ++column) {
      const Box square{{float(column) * side - 4, eye.y - reach, float(row) * side - 4},
                       {float(column + 1) * side + 4, eye.y + reach, float(row + 1) * side + 4}};
      const float cellAway = distance(square.closestPoint(eye), eye);
      if (cellAway > reach || !view.sees({square.min + origin, square.max + origin})) continue;
      const bool canWait = !view.complete && cellAway > waitsBeyond * reach;
      if (canWait && samplesLeft_ <= 0 && !kind.cells.contains({column, row})) continue;
      const auto& [instances, bounds] = cell(kind, column, row, side);
      if (instances.empty() || !view.sees({bounds.min + origin, bounds.max + origin})) continue;
      const std::size_t count = std::size_t(float(instances.size()) * clamp01(density) + 0.5f);
      for (std::size_t i = 0; i < count; ++i) {
        ScatterModel::Instance instance = instances[i];
        const float away = distance(instance.position, eye);
        const float ownReach = reach * (0.45f + 0.55f * float(i + 1) / float(count));
        if (away > ownReach || (view.shadows && away > 1.2f * qualityLevel().shadowDistance)) continue;
        instance.scale *= std::min(1.0f, (ownReach - away) / (0.15f * ownReach));
        instance.position += origin;
        // Most of a cell of trees is out of view. The margin keeps those whose shadow on the ground may show.
        const Vector3 extent = kind.model->bounds().size() * instance.scale;
        const float margin = std::max({extent.x, extent.z, view.shadows ? 0 : extent.y}) * 0.75f;
        if (kind.model->isTree() && !view.sees({instance.position - Vector3{margin, 0, margin},
                                                instance.position + Vector3{margin, extent.y, margin}}))
          continue;
        kind.model->add(instance, away, view, sprites);
      }
    }
}

void TerrainScatter::draw(const drawing::View& view, drawing::DrawQueue& queue, Vector3 origin, float density,
                          float distance) {
  if (density <= 0 || distance <= 0) return;
  samplesLeft_ = samplesPerView;
  for (const std::unique_ptr<Kind>& kind : kinds_) {
    // On the weakest devices only what forms the landscape is left.
    if (quality() == 0 && kind->model->bounds().size().y < 0.35f) continue;
    if (view.shadows && !kind->model->isTree()) continue;
    // Trees give up less of their reach, or they would sprout in plain view. From afar they are two triangles each.
    const float reach = kind->model->isTree() && distance < 1 ? std::sqrt(distance) : std::min(distance, longestReach);
    gather(*kind, view, queue.sprites, origin, density, kind->rule.distance * reach);
    kind->model->flush(queue);
  }
}

}  // namespace platform
