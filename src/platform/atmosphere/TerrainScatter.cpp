#include "platform/atmosphere/TerrainScatterInternal.h"

#include "platform/atmosphere/Noise.h"
#include "platform/basics/Background.h"
#include "platform/basics/Random.h"
#include "platform/drawing/Quality.h"
#include "platform/scene/Frame.h"

namespace platform {
namespace {

constexpr float maxPerCell = 4000;
constexpr float belowBallast = 0.24f;  // lower things may stand anywhere on a formation: the track hides them
constexpr float longestReach = 3;      // as a multiple of a scatter rule's distance
constexpr float treeGrowth = 0.4f, growth = 0.6f;  // the share of its own reach within which a plant grows up
// A field's flowers would shoot up in that, so they take at least this share of their kind's reach, if that lets them
// be full-grown this many world units away.
constexpr float fieldGrowth = 0.42f, fullGrownAt = 8;
// Cells are made this far before they come into reach, which is 0.4 s at 200 km/h, and dropped beyond twice that.
constexpr float lookAhead = 12;
constexpr float searchEvery = 3;          // units that the eye moves between searches for missing cells
constexpr std::size_t cellsPerJob = 150;  // so that after a cut the nearest come first

float cellSide(const ScatterRule& rule) { return std::max(rule.distance / 4, 2.0f); }

float distanceToCell(Vector2 eye, int column, int row, float side) {
  const auto gap = [&](float at, int index) {
    return std::max(std::abs(at - (float(index) + 0.5f) * side) - side / 2, 0.0f);
  };
  return length(Vector2{gap(eye.x, column), gap(eye.y, row)});
}

// On the weakest devices only what forms the landscape is left.
bool isShown(const ScatterModel& model) { return quality() > 0 || model.bounds().size().y >= 0.35f; }

}  // namespace

// Trees give up less of their reach, or they would sprout in plain view. From afar they are two triangles each.
float TerrainScatter::Kind::reach(float distance) const {
  return rule.distance * (model->isTree() && distance < 1 ? std::sqrt(distance) : std::min(distance, longestReach));
}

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

TerrainScatter::Cell TerrainScatter::makeCell(const Kind& kind, int column, int row) const {
  const float side = cellSide(kind.rule);
  Cell cell;
  const auto groundAt = [&](Vector2 place) { return land_.groundAt(place, 1, land_.reliefAt(place)); };
  const Vector2 corner = Vector2{float(column), float(row)} * side;
  if (!kind.growsIn(groundAt(corner).biome) && !kind.growsIn(groundAt(corner + Vector2{side, side}).biome)) return cell;

  const ScatterRule& rule = kind.rule;
  Random random(std::uint64_t(noiseAt(column, row, std::uint32_t(seed_)) * 1e7f) +
                std::uint64_t(truncated(rule.perHectare)) + rule.model.size() * 1000);
  const float wanted = std::clamp(rule.perHectare * side * side / 10000, 0.0f, maxPerCell);
  const int count = int(wanted) + random.chance(wanted - std::floor(wanted));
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
  cell.levels.resize(cell.instances.size());
  return cell;
}

TerrainScatter::Cell& TerrainScatter::cell(Kind& kind, int column, int row) {
  const auto [at, isNew] = kind.cells.try_emplace({column, row});
  if (isNew) at->second = makeCell(kind, column, row);
  return at->second;
}

void TerrainScatter::follow(Vector2 eye, float distance) {
  if (job_.isReady())
    for (NewCell& made : job_.get()) made.kind->cells.try_emplace({made.column, made.row}, std::move(made.cell));
  if (job_.valid()) return;
  if (completeAround_ && length(eye - *completeAround_) < searchEvery && completeDistance_ == distance) return;

  std::vector<NewCell> missing;
  for (const std::unique_ptr<Kind>& kind : kinds_) {
    if (!isShown(*kind->model)) continue;
    const float side = cellSide(kind->rule), range = kind->reach(distance) + lookAhead;
    std::erase_if(kind->cells, [&](const auto& entry) {
      return distanceToCell(eye, entry.first.first, entry.first.second, side) > range + lookAhead;
    });
    const auto number = [&](float place) { return int(std::floor(place / side)); };
    for (int row = number(eye.y - range); row <= number(eye.y + range); ++row)
      for (int column = number(eye.x - range); column <= number(eye.x + range); ++column)
        if (const float away = distanceToCell(eye, column, row, side);
            away < range && !kind->cells.contains({column, row}))
          missing.push_back({kind.get(), column, row, away / range, {}});
  }
  completeAround_ = missing.size() <= cellsPerJob ? std::optional(eye) : std::nullopt;
  completeDistance_ = distance;
  if (missing.empty()) return;
  std::ranges::sort(missing, {}, &NewCell::distance);
  missing.resize(std::min(missing.size(), cellsPerJob));
  job_ = inBackground([this, cells = std::move(missing)]() mutable {
    for (NewCell& wanted : cells) wanted.cell = makeCell(*wanted.kind, wanted.column, wanted.row);
    return std::move(cells);
  });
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
      for (const ScatterModel::Instance& tree : cell(*kind, key.first, key.second).instances)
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
  const auto number = [&](float place) { return int(std::floor(place / side)); };
  for (int row = number(eye.z - reach); row <= number(eye.z + reach); ++row)
    for (int column = number(eye.x - reach); column <= number(eye.x + reach); ++column) {
      const Box square{{float(column) * side - 4, eye.y - reach, float(row) * side - 4},
                       {float(column + 1) * side + 4, eye.y + reach, float(row + 1) * side + 4}};
      const float cellAway = distance(square.closestPoint(eye), eye);
      if (cellAway > reach || !view.sees({square.min + origin, square.max + origin})) continue;
      if (!view.complete && !kind.cells.contains({column, row})) continue;
      auto& [instances, bounds, levels] = cell(kind, column, row);
      if (instances.empty() || !view.sees({bounds.min + origin, bounds.max + origin})) continue;
      const std::size_t count = std::size_t(float(instances.size()) * clamp01(density) + 0.5f);
      for (std::size_t i = 0; i < count; ++i) {
        ScatterModel::Instance instance = instances[i];
        const float away = distance(instance.position, eye);
        const float ownReach = reach * (0.45f + 0.55f * float(i + 1) / float(count));
        if (away > ownReach || (view.shadows && away > 1.2f * qualityLevel().shadowDistance)) continue;
        const bool isTree = kind.model->isTree();
        const float grownWithin =
            isTree ? treeGrowth * ownReach
                   : std::max(growth * ownReach, std::min(fieldGrowth * reach, ownReach - fullGrownAt));
        const float grown = std::min(1.0f, (ownReach - away) / grownWithin);
        // What a plant covers of the picture grows evenly; with an even height, it would leap up at the end.
        instance.scale *= isTree ? grown : std::sqrt(grown);
        instance.position += origin;
        // Most of a cell of trees is out of view. The margin keeps those whose shadow on the ground may show.
        const Vector3 extent = kind.model->bounds().size() * instance.scale;
        const float margin = std::max({extent.x, extent.z, view.shadows ? 0 : extent.y}) * 0.75f;
        if (kind.model->isTree() && !view.sees({instance.position - Vector3{margin, 0, margin},
                                                instance.position + Vector3{margin, extent.y, margin}}))
          continue;
        kind.model->add(instance, levels[i], away, view, sprites);
      }
    }
}

void TerrainScatter::draw(const drawing::View& view, drawing::DrawQueue& queue, Vector3 origin, float density,
                          float distance) {
  if (density <= 0 || distance <= 0) return;
  if (lastFrame_ != frameCount()) follow({view.eye.x - origin.x, view.eye.z - origin.z}, distance);
  lastFrame_ = frameCount();
  for (const std::unique_ptr<Kind>& kind : kinds_) {
    if (!isShown(*kind->model) || (view.shadows && !kind->model->isTree())) continue;
    gather(*kind, view, queue.sprites, origin, density, kind->reach(distance));
    kind->model->flush(queue);
  }
}

}  // namespace platform
