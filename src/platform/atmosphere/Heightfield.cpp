#include "platform/atmosphere/Heightfield.h"

#include "platform/atmosphere/Noise.h"

namespace platform {
namespace {

float eased(float t) {
  t = clamp01(t);
  return t * t * (3 - 2 * t);
}

Vector2 flat(Vector3 v) { return {v.x, v.z}; }

}  // namespace

Heightfield::Heightfield(const Terrain& terrain)
    : biome_(terrain.biome),
      heights_(terrain.heights),
      heightRange_(terrain.heightRange),
      half_(terrain.size / 2),
      origin_(flat(terrain.object().position())),
      hills_(terrain.hills),
      hillSize_(std::max(terrain.hillSize, 1.0f)),
      horizonHills_(terrain.horizonHills),
      seed_(std::uint32_t(terrain.seed)) {
  for (const FlattenLine& line : terrain.lines) add(line);
  for (const FlattenArea& area : terrain.areas) add(area);
  measure(terrain);
}

void Heightfield::add(const FlattenLine& line) {
  if (line.points.empty()) return;
  Level level;
  level.points = line.points;
  level.half.x = line.width / 2;
  level.slope = line.slope;
  level.cover = biome_ ? biome_->coverNamed(line.cover) : -1;
  level.least = level.most = flat(line.points[0]);
  for (const Vector3& point : line.points) {
    level.least = {std::min(level.least.x, point.x), std::min(level.least.y, point.z)};
    level.most = {std::max(level.most.x, point.x), std::max(level.most.y, point.z)};
  }
  const float around = line.width / 2 + line.slope + 2;
  level.least = level.least - Vector2{around, around};
  level.most = level.most + Vector2{around, around};
  levels_.push_back(std::move(level));
}

void Heightfield::add(const FlattenArea& area) {
  Level level;
  level.centre = area.centre;
  level.half = area.size / 2;
  level.right = flat(rotationOf({0, area.yaw, 0}) * Vector3{1, 0, 0});
  level.slope = area.slope;
  level.cover = biome_ ? biome_->coverNamed(area.cover) : -1;
  const float around = length(level.half) + area.slope + 2;
  level.least = flat(area.centre) - Vector2{around, around};
  level.most = flat(area.centre) + Vector2{around, around};
  levels_.push_back(std::move(level));
}

Heightfield::Level::Near Heightfield::Level::near(Vector2 place) const {
  if (points.empty()) {
    const Vector2 way = place - flat(centre);
    const Vector2 beyond{std::abs(dot(way, right)) - half.x, std::abs(dot(way, Vector2{-right.y, right.x})) - half.y};
    return {length(Vector2{std::max(beyond.x, 0.0f), std::max(beyond.y, 0.0f)}), centre.y};
  }
  Near nearest{INFINITY, 0};
  for (int i = 0; i < points.count(); ++i) {
    const Vector3 from = points[i], to = points[std::min(i + 1, points.count() - 1)];
    const Vector2 way = flat(to) - flat(from);
    const float along = clamp01(dot(place - flat(from), way) / std::max(squaredLength(way), 0.0001f));
    const float outside = distance(place, flat(from) + way * along) - half.x;
    if (outside < nearest.outside) nearest = {outside, from.y + (to.y - from.y) * along};
  }
  nearest.outside = std::max(nearest.outside, 0.0f);
  return nearest;
}

// Heights -------------------------------------------------------------------------------------------------------------

void Heightfield::measure(const Terrain& terrain) {
  const float spacing = std::max(terrain.spacing, 0.5f);
  const auto steps = [&](float length) {
    return quadsAlongPiece * std::clamp(rounded(length / spacing / quadsAlongPiece), 1, 40);
  };
  columns_ = steps(terrain.size.x);
  rows_ = steps(terrain.size.y);
  step_ = {terrain.size.x / float(columns_), terrain.size.y / float(rows_)};
  measured_.reserve(std::size_t(columns_ + 1) * std::size_t(rows_ + 1));
  for (int row = 0; row <= rows_; ++row)
    for (int column = 0; column <= columns_; ++column)
      measured_.push_back(shapeAt({float(column) * step_.x - half_.x, float(row) * step_.y - half_.y}));
  const auto [least, most] = std::minmax_element(measured_.begin(), measured_.end());
  lowest_ = *least;
  highest_ = *most;
}

float Heightfield::heightAt(Vector2 place) const {
  const float x = std::clamp((place.x + half_.x) / step_.x, 0.0f, float(columns_));
  const float z = std::clamp((place.y + half_.y) / step_.y, 0.0f, float(rows_));
  const int column = std::min(int(x), columns_ - 1), row = std::min(int(z), rows_ - 1);
  const float* behind = &measured_[std::size_t(row) * std::size_t(columns_ + 1) + std::size_t(column)];
  const float* ahead = behind + columns_ + 1;
  const float u = x - float(column), v = z - float(row);
  // The two triangles in which this piece is drawn.
  if (u > v) return behind[0] + (behind[1] - behind[0]) * u + (ahead[1] - behind[1]) * v;
  return behind[0] + (ahead[0] - behind[0]) * v + (ahead[1] - ahead[0]) * u;
}

float Heightfield::shapeAt(Vector2 place) const {
  float height = rollingAt(place) + pictureAt(place);
  for (const Level& level : levels_) {
    if (!level.reaches(place)) continue;
    const Level::Near near = level.near(place);
    const float amount = eased(1 - near.outside / std::max(level.slope, 0.01f));
    height += (near.height - height) * amount;
  }
  return height;
}

float Heightfield::rollingAt(Vector2 place) const {
  const Vector2 world = place + origin_;
  float height = (roughNoise(world.x / hillSize_, world.y / hillSize_, seed_) - 0.5f) * 2 * hills_;
  const Vector2 beyond{std::max(std::abs(place.x) - half_.x, 0.0f), std::max(std::abs(place.y) - half_.y, 0.0f)};
  if (const float out = length(beyond); out > 0 && horizonHills_ > 0)
    height += (smoothNoise(world.x / 170, world.y / 170, seed_ + 7) - 0.4f) * horizonHills_ * eased(out / 350);
  return height;
}

float Heightfield::pictureAt(Vector2 place) const {
  if (!heights_ || heights_->bitmap().empty()) return 0;
  const Bitmap& picture = heights_->bitmap();
  const auto brightness = [&](int x, int y) {
    x = std::clamp(x, 0, picture.width - 1);
    y = std::clamp(y, 0, picture.height - 1);
    return float(picture.pixels[std::size_t(y * picture.width + x) * 4]) / 255;
  };
  // Its top is the far side. Eased between its points, for a byte's steps would be terraces.
  const float x = clamp01(place.x / half_.x / 2 + 0.5f) * float(picture.width - 1);
  const float y = clamp01(0.5f - place.y / half_.y / 2) * float(picture.height - 1);
  const int left = int(x), top = int(y);
  const float u = eased(x - float(left)), v = eased(y - float(top));
  const float above = brightness(left, top) * (1 - u) + brightness(left + 1, top) * u;
  const float below = brightness(left, top + 1) * (1 - u) + brightness(left + 1, top + 1) * u;
  return (above * (1 - v) + below * v) * heightRange_;
}

// Covers --------------------------------------------------------------------------------------------------------------

void Heightfield::lay(Ground& under, int cover, float amount, Vector2 place, float grain) const {
  if (amount <= 0) return;
  const GroundCover& ground = biome_->covers[cover];
  const Vector2 world = place + origin_;
  const float spots = eased(roughNoise(world.x / 8.5f, world.y / 8.5f, seed_ + 11) * 2.4f - 0.7f);
  Color color = blend(ground.color, ground.spots, spots);
  if (grain > 2) color = blend(ground.color, ground.spots, 0.5f);
  under.color = blend(under.color, color, amount);
  under.stones += (ground.stones - under.stones) * clamp01(amount);
  if (amount > 0.5f) under.cover = cover;
}

Heightfield::Ground Heightfield::groundAt(Vector2 place, float grain) const {
  Ground ground;
  if (!biome_) return ground;
  const Vector2 world = place + origin_;
  lay(ground, 0, 1, place, grain);
  for (int i = 1; i < biome_->covers.count(); ++i) {
    const GroundCover& cover = biome_->covers[i];
    if (cover.share <= 0) continue;
    const float size = std::max(cover.patchSize, 1.0f);
    const float chance = roughNoise(world.x / size, world.y / size, seed_ + 20 + std::uint32_t(i));
    lay(ground, i, eased((cover.share * 0.7f + 0.15f - chance) * 7 + 0.5f), place, grain);
  }

  float open = INFINITY;  // metres to the nearest place that was made for something else
  for (const Level& level : levels_)
    if (level.cover >= 0 && level.reaches(place))
      open = std::min(open, level.near(place).outside - std::min(level.slope, 4.0f));
  if (open > 0) layFields(ground, place, open, grain);

  for (const Level& level : levels_) {
    if (level.cover < 0 || !level.reaches(place)) continue;
    const float ragged = smoothNoise(world.x / 0.45f, world.y / 0.45f, seed_ + 3) * 1.4f;
    lay(ground, level.cover, eased(1.5f - 2 * level.near(place).outside - ragged), place, grain);
  }
  return ground;
}

// Fields lie in strips of equal width, each strip cut elsewhere; old borders are never quite straight.
void Heightfield::layFields(Ground& under, Vector2 place, float open, float grain) const {
  const FieldPattern& fields = biome_->fields;
  if (fields.crops.empty() || fields.share <= 0) return;
  Vector2 world = place + origin_;
  world += Vector2{smoothNoise(world.x / 30, world.y / 30, seed_ + 31),
                   smoothNoise(world.x / 30, world.y / 30, seed_ + 32)} *
           4.5f;
  const Vector2 right = flat(rotationOf({0, fields.yaw, 0}) * Vector3{1, 0, 0});
  const float across = dot(world, Vector2{-right.y, right.x}) / fields.size.y;
  const int strip = int(std::floor(across));
  const float along = dot(world, right) / fields.size.x + noiseAt(strip, 0, seed_ + 33);
  const int number = int(std::floor(along));

  const float chance =
      smoothNoise(float(number) * fields.size.x / 130, float(strip) * fields.size.y / 130, seed_ + 34) * 0.8f +
      noiseAt(number, strip, seed_ + 35) * 0.2f;
  if (chance > fields.share) return;
  const float fromSide = std::min(across - float(strip), float(strip + 1) - across) * fields.size.y;
  const float fromEnd = std::min(along - float(number), float(number + 1) - along) * fields.size.x;
  const float inside = std::min({fromSide, fromEnd, open});  // metres from the border
  lay(under, biome_->coverNamed(fields.border), 1, place, grain);

  const int crop =
      biome_->coverNamed(fields.crops[int(noiseAt(number, strip, seed_ + 36) * float(fields.crops.count()))]);
  Ground field = under;
  lay(field, crop, 1, place, grain);
  float light = 0.92f + 0.16f * noiseAt(number, strip, seed_ + 37);
  const float rows = biome_->covers[crop].furrows;
  if (grain < 0.6f) light += 0.13f * rows * std::sin((across - float(strip)) * fields.size.y * (2 * pi / 1.45f));
  field.color = Color{field.color.r * light, field.color.g * light, field.color.b * light};
  const float amount = eased((inside - 0.25f) / std::max(0.4f, grain));
  under.color = blend(under.color, field.color, amount);
  under.stones += (field.stones - under.stones) * amount;
  if (amount > 0.5f) under.cover = crop;
}

}  // namespace platform
