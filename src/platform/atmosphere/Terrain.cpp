#include "platform/atmosphere/Terrain.h"

#include "platform/atmosphere/TerrainMeshInternal.h"
#include "platform/atmosphere/TerrainScatterInternal.h"
#include "platform/drawing/Quality.h"

namespace platform {

RECORD_DESCRIPTION(FlattenLine, points, width, slope, cover)
RECORD_DESCRIPTION(FlattenArea, centre, size, yaw, slope, cover)
DESCRIPTION(Terrain, Renderer, biome, size, spacing, hills, hillSize, seed, heights, heightRange, lines, areas, horizon,
            horizonHills, detailDensity, detailDistance)

Terrain::Terrain() = default;
Terrain::~Terrain() = default;

const Heightfield& Terrain::land() const {
  if (!land_) land_ = std::make_unique<Heightfield>(*this);
  return *land_;
}

void Terrain::renew() {
  surface_.reset();
  undergrowth_.reset();
  land_.reset();
}

float Terrain::heightAt(float x, float z) const {
  const Vector3 origin = object().position();
  return land().heightAt({x - origin.x, z - origin.z});
}

float Terrain::worldHeightAt(float x, float z) const { return object().position().y + heightAt(x, z); }

Box Terrain::worldBounds() const {
  const Vector2 half = land().half();
  const Vector3 origin = object().position();
  return {origin + Vector3{-half.x, land().lowest(), -half.y}, origin + Vector3{half.x, land().highest(), half.y}};
}

void Terrain::draw(const drawing::View& view, drawing::DrawQueue& queue) {
  if (!surface_) surface_ = std::make_unique<TerrainMesh>(*this, land());
  if (!undergrowth_) undergrowth_ = std::make_unique<TerrainScatter>(*this, land());
  const Vector3 origin = object().position();
  surface_->draw(view, queue, Matrix::of(origin, {}, {1, 1, 1}));
  undergrowth_->draw(view, queue, origin, detailDensity, detailDistance);
}

}  // namespace platform
