/*
 * Keeps the land's description and computes the rest from it on demand. The heightfield answers
 * questions about height and feeds both the mesh and the scattered things, which are made at the
 * first draw. They stay as they are until renew() drops them, so a changed description has no
 * reliable effect before that call.
 */
#include "platform/atmosphere/Terrain.h"

#include "platform/atmosphere/TerrainMeshInternal.h"
#include "platform/atmosphere/TerrainScatterInternal.h"

namespace platform {

RECORD_DESCRIPTION(TerrainAnchor, position, hills, mountains, biome)
RECORD_DESCRIPTION(TerrainMound, centre, radii, yaw, height)
RECORD_DESCRIPTION(FlattenLine, points, width, widths, slope, grade, coverOnly, cover)
RECORD_DESCRIPTION(FlattenArea, centre, size, rounding, yaw, slope, coverOnly, cover)
DESCRIPTION(Terrain, Renderer, biomes, covers, scatter, anchors, hillSize, seed, mounds, areas, lines, detailDensity,
            detailDistance)

Terrain::Terrain() = default;
// Defined here, where the types behind the unique pointers are complete.
Terrain::~Terrain() = default;

const Heightfield& Terrain::heightfield() const {
  if (!heightfield_) heightfield_ = std::make_unique<Heightfield>(*this);
  return *heightfield_;
}

void Terrain::renew() {
  // The mesh and the scatter were built on the heightfield, so they must go before it.
  mesh_.reset();
  scatter_.reset();
  heightfield_.reset();
}

float Terrain::heightAt(float x, float z) const {
  const Vector3 origin = object().position();
  // With the object at x 100, a world x of 130 is asked for as 30.
  return heightfield().heightAt({x - origin.x, z - origin.z});
}

float Terrain::worldHeightAt(float x, float z) const { return object().position().y + heightAt(x, z); }

List<Terrain::Tree> Terrain::treesNear(const List<Vector3>& positions, float range) const {
  // Uses a scatter of its own, so it works before anything is drawn and ignores detailDensity.
  return TerrainScatter(*this, heightfield()).treesNear(positions, range, object().position());
}

void Terrain::onEnabled() {
  Renderer::onEnabled();
  all_.add(this);
}

void Terrain::onDisabled() {
  Renderer::onDisabled();
  all_.remove(this);
}

Box Terrain::worldBounds() const {
  // The land has no edge, so the box is merely huge.
  constexpr float far = 1e5f;
  return {{-far, -far, -far}, {far, far, far}};
}

void Terrain::draw(const drawing::View& view, drawing::DrawQueue& queue) {
  if (!mesh_) mesh_ = std::make_unique<TerrainMesh>(heightfield());
  if (!scatter_) scatter_ = std::make_unique<TerrainScatter>(*this, heightfield());
  const Vector3 origin = object().position();
  mesh_->draw(view, queue, origin);
  scatter_->draw(view, queue, origin, detailDensity, detailDistance);
}

}  // namespace platform
