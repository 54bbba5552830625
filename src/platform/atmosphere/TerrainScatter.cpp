#include "platform/atmosphere/TerrainScatterInternal.h"

#include "platform/atmosphere/Noise.h"
#include "platform/basics/Random.h"
#include "platform/drawing/Quality.h"

namespace platform {
namespace {

constexpr std::size_t maxCells = 600;
constexpr float maxPerCell = 4000, longestReach = 3;  // the second: times that of the countryside

}  // namespace

TerrainScatter::TerrainScatter(const Terrain& terrain, const Heightfield& land)
    : land_(land),
      biome_(terrain.biome),
      seed_(terrain.seed),
      horizon_(terrain.horizon),
      horizonHills_(terrain.horizon > 0 ? terrain.horizonHills : 0) {
  if (!biome_) return;
  for (const ScatterRule& rule : biome_->scatter) {
    auto kind = std::make_unique<Kind>();
    kind->rule = rule;
    kind->model = ScatterModel::load(rule.model);
    if (kind->model) kinds_.push_back(std::move(kind));
  }
}

const TerrainScatter::Instances& TerrainScatter::cell(Kind& kind, int column, int row, float side) {
  const auto [at, isNew] = kind.cells.try_emplace({column, row});
  Instances& instances = at->second;
  if (!isNew) return instances;
  const ScatterRule& rule = kind.rule;
  Random random(std::uint64_t(noiseAt(column, row, std::uint32_t(seed_)) * 1e7f) +
                std::uint64_t(truncated(rule.perHectare)));
  const float wanted = std::clamp(rule.perHectare * side * side / 10000, 0.0f, maxPerCell);
  const int count = int(wanted) + random.chance(wanted - std::floor(wanted));
  const Vector2 half = land_.half();
  for (int i = 0; i < count; ++i) {
    const Vector2 place{(float(column) + random.real()) * side, (float(row) + random.real()) * side};
    const float size = random.real(rule.minScale, rule.maxScale);
    const bool outside = std::abs(place.x) > half.x || std::abs(place.y) > half.y;
    if (outside && horizon_ < length(place)) continue;
    if (smoothNoise(place.x / 3.5f, place.y / 3.5f, 41) < rule.clumps * 0.75f) continue;
    const Heightfield::Ground ground = land_.groundAt(place, 1);
    if (!rule.on.contains(biome_->covers[ground.cover].name)) continue;
    const auto part = [](float v) { return std::uint8_t(clamp01(v) * 255 + 0.5f); };
    instances.push_back({{place.x, outside ? land_.shapeAt(place) : land_.heightAt(place), place.y},
                         size,
                         {part(ground.color.r), part(ground.color.g), part(ground.color.b), part(rule.groundTint)},
                         2 * pi * noiseAt(i, column + row, 43)});
  }
  return instances;
}

// Each one vanishes at a distance of its own, so that the meadow thins out instead of ending.
void TerrainScatter::gather(Kind& kind, const drawing::View& view, drawing::Sprites& sprites, Vector3 origin,
                            float density, float reach) {
  const float side = std::max(kind.rule.distance / 4, 2.0f);
  const Vector3 eye = view.eye - origin;
  if (kind.cells.size() > maxCells)
    std::erase_if(kind.cells, [&](const auto& entry) {
      const auto [column, row] = entry.first;
      return std::hypot(float(column) * side - eye.x, float(row) * side - eye.z) > reach + 2 * side;
    });
  const float height = kind.model->bounds().max.y * kind.rule.maxScale + horizonHills_;
  const auto number = [&](float place) { return int(std::floor(place / side)); };
  for (int row = number(eye.z - reach); row <= number(eye.z + reach); ++row)
    for (int column = number(eye.x - reach); column <= number(eye.x + reach); ++column) {
      Box bounds{{float(column) * side - 1, land_.lowest() - horizonHills_, float(row) * side - 1},
                 {float(column + 1) * side + 1, land_.highest() + height, float(row + 1) * side + 1}};
      if (distance(bounds.closestPoint(eye), eye) > reach) continue;
      bounds = {bounds.min + origin, bounds.max + origin};
      if (!view.sees(bounds)) continue;
      const Instances& instances = cell(kind, column, row, side);
      const std::size_t count = std::size_t(float(instances.size()) * clamp01(density) + 0.5f);
      for (std::size_t i = 0; i < count; ++i) {
        ScatterModel::Instance instance = instances[i];
        const float away = distance(instance.position, eye);
        const float ownReach = reach * (0.45f + 0.55f * float(i + 1) / float(count));
        if (away > ownReach || (view.shadows && away > 1.2f * qualityLevel().shadowDistance)) continue;
        instance.scale *= std::min(1.0f, (ownReach - away) / (0.15f * ownReach));
        instance.position += origin;
        kind.model->add(instance, away, view, sprites);
      }
    }
}

void TerrainScatter::draw(const drawing::View& view, drawing::DrawQueue& queue, Vector3 origin, float density,
                          float distance) {
  if (density <= 0 || distance <= 0) return;
  for (const std::unique_ptr<Kind>& kind : kinds_) {
    // On the weakest devices only what forms the landscape is left.
    if (quality() == 0 && kind->model->bounds().size().y < 0.35f) continue;
    if (view.shadows && !kind->model->isTree()) continue;
    gather(*kind, view, queue.sprites, origin, density, kind->rule.distance * std::min(distance, longestReach));
    kind->model->flush(queue);
  }
}

}  // namespace platform
