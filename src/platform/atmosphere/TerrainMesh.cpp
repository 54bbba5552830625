#include "platform/atmosphere/TerrainMeshInternal.h"

#include <atomic>
#include <thread>

#include "platform/atmosphere/GroundDetail.h"
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/Quality.h"

namespace platform {
namespace {

constexpr int quadsAlongPiece = Heightfield::quadsAlongPiece;

Vector3 normalAt(const Heightfield& land, Vector2 place, float reach, float (Heightfield::*height)(Vector2) const) {
  const auto at = [&](float x, float z) { return (land.*height)({place.x + x, place.y + z}); };
  return normalized(Vector3{at(-reach, 0) - at(reach, 0), 2 * reach, at(0, -reach) - at(0, reach)});
}

// Two triangles between four points of a grid.
void addQuad(Mesh& mesh, std::uint32_t corner, std::uint32_t row) {
  for (std::uint32_t next : {0u, 1u, row + 1, 0u, row + 1, row}) mesh.submeshes[0].indices.add(corner + next);
}

}  // namespace

TerrainMesh::TerrainMesh(const Terrain& terrain, const Heightfield& land)
    : land_(land), spacing_(std::max(terrain.spacing, 0.5f)) {
  const Vector2 half = land.half();
  const int columns = land.columns() / quadsAlongPiece, rows = land.rows() / quadsAlongPiece;
  const Vector2 step{half.x * 2 / float(columns), half.y * 2 / float(rows)};
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      auto piece = std::make_unique<Piece>();
      piece->from = {float(column) * step.x - half.x, float(row) * step.y - half.y};
      piece->to = piece->from + step;
      piece->bounds = {{piece->from.x, land.lowest(), piece->from.y}, {piece->to.x, land.highest(), piece->to.y}};
      near_.push_back(std::move(piece));
    }
  const float point = std::max({0.35f, half.x / 512, half.y / 512});
  const int points = std::max(1, rounded(step.x / point));
  const auto coordinates = [](float half, int pieces) {
    List<float> all;
    for (int i = 0; i <= pieces; ++i) all.add(half * (2 * float(i) / float(pieces) - 1));
    return all;
  };
  nearMaterial_ = {paint(coordinates(half.x, columns), coordinates(half.y, rows), points)};
  if (terrain.horizon > std::max(half.x, half.y)) makeHorizon(terrain.horizon);
}

Asset<Material> TerrainMesh::paint(const List<float>& xs, const List<float>& zs, int pointsBetween) const {
  Bitmap picture{(xs.count() - 1) * pointsBetween, (zs.count() - 1) * pointsBetween};
  picture.pixels.resize(std::size_t(picture.width * picture.height) * 4);
  const auto coordinate = [&](const List<float>& all, int point) {
    const int i = point / pointsBetween;
    return all[i] + (all[i + 1] - all[i]) * (float(point % pointsBetween) + 0.5f) / float(pointsBetween);
  };
  const auto paintRow = [&](int row) {
    std::uint8_t* to = &picture.pixels[std::size_t(picture.height - 1 - row) * std::size_t(picture.width) * 4];
    const float z = coordinate(zs, row);
    for (int column = 0; column < picture.width; ++column) {
      const int i = column / pointsBetween, k = row / pointsBetween;
      const float point = std::max(xs[i + 1] - xs[i], zs[k + 1] - zs[k]) / float(pointsBetween);
      const Heightfield::Ground ground = land_.groundAt({coordinate(xs, column), z}, point);
      for (float part : {ground.color.r, ground.color.g, ground.color.b, 0.5f + 0.5f * ground.stones})
        *to++ = std::uint8_t(clamp01(part) * 255 + 0.5f);
    }
  };
  std::atomic<int> next = 0;
  std::vector<std::jthread> painters;
  for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 1u, 4u); ++i)
    painters.emplace_back([&] {
      for (int row = next++; row < picture.height; row = next++) paintRow(row);
    });
  painters.clear();

  auto material = std::make_shared<Material>("ground", "land");
  material->setTexture(std::make_shared<Texture>(std::move(picture), "land"));
  material->setTexture("_DetailTex", groundGrain());
  material->setDrawOrder(2450);  // after all that stands on it and hides it
  return material;
}

// Its outermost points hang down a little, so that no gap shows beside a coarser piece.
std::shared_ptr<Mesh> TerrainMesh::makeMesh(const Piece& piece, int level) const {
  const int quads = std::max(1, quadsAlongPiece >> level);
  const Vector2 step = (piece.to - piece.from) / float(quads);
  const Vector2 half = land_.half();
  auto mesh = std::make_shared<Mesh>();
  mesh->name = "land";
  mesh->submeshes.add({"ground", {}});
  for (int row = -1; row <= quads + 1; ++row)
    for (int column = -1; column <= quads + 1; ++column) {
      const int x = std::clamp(column, 0, quads), z = std::clamp(row, 0, quads);
      const Vector2 place = piece.from + Vector2{float(x) * step.x, float(z) * step.y};
      const float hangs = x != column || z != row ? 0.4f * step.x : 0;
      mesh->positions.add({place.x, land_.heightAt(place) - hangs, place.y});
      mesh->normals.add(normalAt(land_, place, spacing_, &Heightfield::heightAt));
      mesh->uvs.add({place.x / half.x / 2 + 0.5f, 0.5f - place.y / half.y / 2});
      if (row <= quads && column <= quads)
        addQuad(*mesh, std::uint32_t(mesh->positions.count() - 1), std::uint32_t(quads + 3));
    }
  mesh->computeBounds();
  return mesh;
}

// A frame of larger and larger pieces around the terrain. Its inner edge dips below that, so that there is no gap.
void TerrainMesh::makeHorizon(float distance) {
  constexpr int inside = 12, outside = 12;
  const auto coordinates = [&](float half) {
    List<float> all;
    for (int i = outside; i > 0; --i) {
      const float out = float(i) / outside;
      all.add(-half - (distance - half) * out * out);
    }
    for (int i = 0; i <= inside; ++i) all.add(half * (2 * float(i) / inside - 1));
    for (int i = outside - 1; i >= 0; --i) all.add(-all[i]);
    return all;
  };
  const List<float> xs = coordinates(land_.half().x), zs = coordinates(land_.half().y);
  const auto within = [&](int i) { return i > outside && i < outside + inside; };
  const auto hidden = [&](int i) { return i > outside && i < outside + inside - 1; };
  far_ = std::make_shared<Mesh>();
  far_->name = "horizon";
  far_->submeshes.add({"ground", {}});
  for (int row = 0; row < zs.count(); ++row)
    for (int column = 0; column < xs.count(); ++column) {
      const Vector2 place{xs[column], zs[row]};
      far_->positions.add({place.x, land_.shapeAt(place) - (within(row) && within(column) ? 10 : 0), place.y});
      far_->normals.add(normalAt(land_, place, 15, &Heightfield::shapeAt));
      far_->uvs.add({float(column) / float(xs.count() - 1), 1 - float(row) / float(zs.count() - 1)});
      if (row + 1 < zs.count() && column + 1 < xs.count() && !(hidden(row) && hidden(column)))
        addQuad(*far_, std::uint32_t(far_->positions.count() - 1), std::uint32_t(xs.count()));
    }
  far_->computeBounds();
  farMaterial_ = {paint(xs, zs, 20)};
}

void TerrainMesh::draw(const drawing::View& view, drawing::DrawQueue& queue, const Matrix& place) {
  if (view.shadows) return;
  const float fine = 3 + float(quality());  // how many times its own size a piece must be away to get coarser
  for (const std::unique_ptr<Piece>& piece : near_) {
    const Box bounds = place * piece->bounds;
    if (!view.sees(bounds)) continue;
    const float away = distance(view.eye, bounds.closestPoint(view.eye));
    const float sizes = away / (spacing_ * quadsAlongPiece) * 4 / fine;
    const int level = std::clamp(int(std::log2(std::max(sizes, 0.01f)) + 1), quality() == 0 ? 1 : 0, levels - 1);
    if (!piece->meshes[level]) piece->meshes[level] = makeMesh(*piece, level);
    queue.add(drawing::gpu(*piece->meshes[level]), nearMaterial_, {drawing::toRenderSpace(place), bounds});
  }
  if (!far_) return;
  queue.add(drawing::gpu(*far_), farMaterial_,
            {drawing::toRenderSpace(place), place * far_->bounds, {.receivesShadow = false}});
}

}  // namespace platform
