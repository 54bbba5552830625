/*
 * Computes height and ground cover at a position from a terrain's anchors, mounds, lines and
 * areas. The constructor's order matters: palettes come first, because a feature looks its cover
 * up in each of them, and the index last, because it is built from the finished segments.
 * reliefAt() bends the natural relief to the features nearby; groundAt() is given that relief and
 * lays covers over one another from the bottom up. In both, later features are applied on top of
 * earlier ones.
 */
#include "platform/atmosphere/Heightfield.h"

#include "platform/atmosphere/Noise.h"

namespace platform {
namespace {

constexpr float indexCell = 40;
constexpr int mostIndexCells = 500;  // along a side; features beyond are ignored
constexpr float widestMargin = 12;   // by which earthworks widen on a coarse grid
constexpr float noiseSlope = 0.4f;   // the usual gradient of roughNoise(), which turns its values into distances
constexpr float mountainsFrom = 90, mountainsFull = 420, ridgeSize = 330;

// Rises from 0 to 1 with level ends, so that slopes join without a crease.
float eased(float t) {
  t = clamp01(t);
  return t * t * (3 - 2 * t);
}

// How much of a texel lies on the inner side of a border that is `inside` away.
float covered(float inside, float texel) { return clamp01(0.5f + inside / texel); }

Vector2 flat(Vector3 v) { return {v.x, v.z}; }
Vector2 across(Vector2 v) { return {-v.y, v.x}; }
Vector2 rightOf(float yaw) { return flat(rotationOf({0, yaw, 0}) * Vector3{1, 0, 0}); }

// Blends a cover over what is there already. ground.cover changes only if more than half is laid,
// so a faint edge does not count.
void lay(Heightfield::Ground& ground, const GroundCover& cover, float amount, float spots) {
  if (amount <= 0) return;
  ground.color = blend(ground.color, blend(cover.color, cover.spots, spots), amount);
  ground.stones = blend(ground.stones, cover.stones, amount);
  ground.water = blend(ground.water, cover.water, amount);
  if (amount > 0.5f) ground.cover = &cover;
}

}  // namespace

Heightfield::Heightfield(const Terrain& terrain)
    : origin_(flat(terrain.object().position())),
      hillSize_(std::max(terrain.hillSize, 1.0f)),
      seed_(std::uint32_t(terrain.seed)),
      anchors_(terrain.anchors),
      covers_(terrain.covers) {
  for (const TerrainMound& mound : terrain.mounds) mounds_.push_back({mound, rightOf(mound.yaw)});
  for (const Asset<Biome>& biome : terrain.biomes)
    if (biome) addPalette(biome);
  for (const FlattenArea& area : terrain.areas) add(area);
  for (const FlattenLine& line : terrain.lines) add(line);
  buildIndex();
}

// Replaces names by pointers into the biome's covers, which stay valid because the palette holds
// the biome. Names that are not found become null; groundAt() then leaves out upland and cutting.
void Heightfield::addPalette(const Asset<Biome>& biome) {
  Palette palette{biome,
                  biome->coverNamed(biome->fields.border),
                  biome->coverNamed(biome->upland),
                  biome->coverNamed(biome->cutting),
                  {},
                  {},
                  rightOf(biome->fields.yaw)};
  for (const HeightCover& height : biome->heights)
    palette.heights.emplace_back(biome->coverNamed(height.cover), height.from);
  for (const std::string& crop : biome->fields.crops) palette.crops.push_back(biome->coverNamed(crop));
  palettes_.push_back(std::move(palette));
}

// Lines and areas -----------------------------------------------------------------------------------------------------

void Heightfield::addFeature(float slope, float grade, bool coverOnly, const std::string& cover) {
  // reliefAt() divides by the slope, so it must not be zero.
  Feature feature{std::max(slope, 0.01f), grade, coverOnly, {}};
  const auto common = std::ranges::find(covers_, cover, &GroundCover::name);
  // Makes one entry per palette, in the same order, as groundAt() picks it by the palette's
  // number. A biome's own cover goes before the terrain's common one; null means that nothing is
  // laid.
  for (const Palette& palette : palettes_) {
    const GroundCover* own = palette.biome->coverNamed(cover);
    // This may point into covers_, which must not be resized from here on.
    feature.covers.push_back(own || common == covers_.end() ? own : &*common);
  }
  features_.push_back(std::move(feature));
}

// Adds one segment for each pair of neighbouring points. addFeature() has to come first, since
// segments refer to the newest feature.
void Heightfield::add(const FlattenLine& line) {
  addFeature(line.slope, line.grade, line.coverOnly, line.cover);
  const auto radius = [&](int i) { return (i < line.widths.count() ? line.widths[i] : line.width) / 2; };
  for (int i = 0; i + 1 < line.points.count(); ++i) {
    const Vector3 from = line.points[i], to = line.points[i + 1];
    const Vector2 way = flat(to) - flat(from);
    // Points that coincide give no direction, and forFeaturesAt() divides by the length.
    if (length(way) < 0.01f) continue;
    segments_.push_back({int(features_.size()) - 1,
                         flat(from),
                         normalized(way),
                         length(way),
                         0,
                         {radius(i), radius(i + 1)},
                         {from.y, to.y}});
  }
}

void Heightfield::add(const FlattenArea& area) {
  addFeature(area.slope, 0, area.coverOnly, area.cover);
  const Vector2 right = rightOf(area.yaw);
  // An area is one thick segment. Size 20 by 10 with rounding 2 gives a core of 8 and 3: length 16
  // and half width 3, and the radius of 2 adds the rest. The minimum of 0.01 keeps the length
  // above zero.
  const Vector2 core{std::max(area.size.x / 2 - area.rounding, 0.01f), std::max(area.size.y / 2 - area.rounding, 0.0f)};
  segments_.push_back({int(features_.size()) - 1,
                       flat(area.centre) - right * core.x,
                       right,
                       2 * core.x,
                       core.y,
                       {area.rounding, area.rounding},
                       {area.centre.y, area.centre.y}});
}

void Heightfield::buildIndex() {
  const auto boundsOf = [&](const Segment& segment) {
    const Feature& feature = features_[std::size_t(segment.feature)];
    // Has to include the slope and the widest margin that reliefAt() may use, or heights would
    // jump at a cell's border.
    const float reach = segment.halfWidth + std::max(segment.radii.x, segment.radii.y) + feature.slope +
                        (feature.grade > 0 ? widestMargin : 2);
    Box bounds;
    for (const Vector2 end : {segment.start, segment.start + segment.direction * segment.length})
      for (const float side : {-reach, reach}) bounds.add(Vector3{end.x + side, 0, end.y + side});
    return bounds;
  };
  Box all;
  for (const Segment& segment : segments_) all.add(boundsOf(segment));
  if (all.empty()) return;
  indexCorner_ = flat(all.min);
  indexColumns_ = std::clamp(roundedUp(all.size().x / indexCell), 1, mostIndexCells);
  indexRows_ = std::clamp(roundedUp(all.size().z / indexCell), 1, mostIndexCells);
  index_.resize(std::size_t(indexColumns_ * indexRows_));
  const auto cellOf = [](float offset, int cells) { return std::clamp(truncated(offset / indexCell), 0, cells - 1); };
  // Segments enter a cell in ascending order, which keeps those of one feature side by side;
  // forFeaturesAt() relies on it.
  for (std::size_t i = 0; i < segments_.size(); ++i) {
    const Box bounds = boundsOf(segments_[i]);
    const Vector2 from = flat(bounds.min) - indexCorner_, to = flat(bounds.max) - indexCorner_;
    for (int row = cellOf(from.y, indexRows_); row <= cellOf(to.y, indexRows_); ++row)
      for (int column = cellOf(from.x, indexColumns_); column <= cellOf(to.x, indexColumns_); ++column)
        index_[std::size_t(row * indexColumns_ + column)].push_back(int(i));
  }
}

// Calls visit once for each feature with a segment in this cell, in the order they were added. It
// passes the distance outside the nearest segment, negative within, and the height there. Features
// may be out of reach, so visitors have to judge the distance.
template <class Visit>
void Heightfield::forFeaturesAt(Vector2 position, Visit visit) const {
  const Vector2 cell = (position - indexCorner_) / indexCell;
  // Written as a negation so that NaN leaves here too, before it becomes an index.
  if (!(cell.x >= 0 && cell.y >= 0 && cell.x < float(indexColumns_) && cell.y < float(indexRows_))) return;
  const std::vector<int>& reaching = index_[std::size_t(int(cell.y) * indexColumns_ + int(cell.x))];
  for (std::size_t i = 0; i < reaching.size();) {
    const int feature = segments_[std::size_t(reaching[i])].feature;
    Nearest nearest{INFINITY, 0};
    for (; i < reaching.size() && segments_[std::size_t(reaching[i])].feature == feature; ++i) {
      const Segment& segment = segments_[std::size_t(reaching[i])];
      const Vector2 offset = position - segment.start;
      const float along = dot(offset, segment.direction), share = clamp01(along / segment.length);
      const float pastSide = std::abs(dot(offset, across(segment.direction))) - segment.halfWidth;
      const float pastEnd = std::max(-along, along - segment.length);
      // Negative within an area, so that its cover is whole even if its corners are not rounded.
      const float fromCore = pastSide < 0 && pastEnd < 0
                                 ? std::max(pastSide, pastEnd)
                                 : length(Vector2{std::max(pastEnd, 0.0f), std::max(pastSide, 0.0f)});
      // With radii 4 and 6, a point 7 beside the middle of a line is 7 - 5 = 2 outside. At the
      // centre of an area with half width 3 and rounding 2 it is -3 - 2 = -5.
      const float outside = fromCore - blend(segment.radii.x, segment.radii.y, share);
      if (outside < nearest.outside) nearest = {outside, blend(segment.heights.x, segment.heights.y, share)};
    }
    visit(features_[std::size_t(feature)], nearest);
  }
}

// Heights -------------------------------------------------------------------------------------------------------------

Heightfield::Relief Heightfield::naturalReliefAt(Vector2 position) const {
  Relief relief;
  float weights = 0, hills = 0, mountains = 0, nearest = INFINITY;
  for (const TerrainAnchor& anchor : anchors_) {
    // The weight is 1 at the anchor and 1/8 at a squared distance of 4000. Heights of 10 and 30
    // with these weights give (10 + 3.75) / 1.125 = 12.2.
    const float squared = squaredLength(position - flat(anchor.position)), soft = 1 + squared / 4000;
    const float weight = 1 / (soft * soft * soft);
    weights += weight;
    relief.height += weight * anchor.position.y;
    // Averaged as a number, so midway between biomes 0 and 2 lies 1.
    relief.biome += weight * float(anchor.biome);
    hills += weight * anchor.hills;
    mountains += weight * anchor.mountains;
    nearest = std::min(nearest, squared);
  }
  // Noise is read at world positions, so it does not move with the terrain's object.
  const Vector2 world = position + origin_;
  if (weights > 0) {
    relief.biome /= weights;
    relief.height =
        (relief.height + (roughNoise(world.x / hillSize_, world.y / hillSize_, seed_) - 0.5f) * 2 * hills) / weights;
    const float away = eased((std::sqrt(nearest) - mountainsFrom) / (mountainsFull - mountainsFrom));
    if (away > 0 && mountains > 0) {
      // Noise below about 0.34 makes no ridge. 0.5 gives 0.35, which the next statement lowers to
      // 0.35 * 0.78 = 0.27 of the mountains' height, so that low ridges stay flat.
      const float ridge =
          std::max(roughNoise(world.x / ridgeSize, world.y / ridgeSize, seed_ + 7) * 2.2f - 0.75f, 0.0f);
      relief.upland = ridge * eased(ridge * 2) * away * mountains / weights;
      relief.height += relief.upland;
    }
  }
  for (const auto& [mound, right] : mounds_) {
    const Vector2 offset = position - mound.centre;
    // This is 1 on the rim of the ellipse. A radius of zero gives infinity or NaN, and the negated
    // test skips both.
    const float out =
        squaredLength(Vector2{dot(offset, right) / mound.radii.x, dot(offset, across(right)) / mound.radii.y});
    if (!(out < 1)) continue;
    const float rise =
        mound.height * (1 - out) * (1 - out) * (0.8f + 0.4f * smoothNoise(world.x / 22, world.y / 22, seed_ + 9));
    relief.height += rise;
    // Hollows count as upland too, hence the absolute value.
    relief.upland += std::abs(rise);
  }
  return relief;
}

Heightfield::Relief Heightfield::reliefAt(Vector2 position, float cell) const {
  Relief relief = naturalReliefAt(position);
  const auto marginOf = [](float cell) { return std::min(0.7f * cell, widestMargin); };
  // A grid of 8 widens earthworks by 5.6, about half a cell's diagonal.
  const float margin = marginOf(cell), finestMargin = marginOf(finestCell);
  forFeaturesAt(position, [&](const Feature& feature, Nearest nearest) {
    if (feature.coverOnly) return;
    if (feature.grade <= 0) {
      // The area's height holds inside, half of it remains at half the slope, and beyond that the
      // ground is natural.
      relief.height = blend(relief.height, nearest.height, eased(1 - nearest.outside / feature.slope));
      return;
    }
    // This reads relief.height as it stands, so the cut has to be measured before the height is
    // changed.
    const auto movedBy = [&](float margin) {
      // Ground is kept between two slopes that open away from the edge. With height 20, grade 0.5
      // and margin 1.4, a point 5.4 outside may lie between 20 - 4.7 * 0.5 = 17.65 and 20 + 4 *
      // 0.5 = 22, so ground at 30 is cut to 22.
      const float highest = nearest.height + std::max(nearest.outside - margin, 0.0f) * feature.grade;
      const float lowest =
          nearest.height - std::max(nearest.outside - margin / 2, 0.0f) * std::min(feature.grade, 0.6f);
      // Stays at 1 for two thirds of the slope, then falls to 0 at its end.
      const float fade = eased((1 - (nearest.outside - margin) / feature.slope) * 3);
      return (std::clamp(relief.height, lowest, highest) - relief.height) * fade;
    };
    // The bare earth of a cutting keeps its place on all grids, or it would jump as the rings move.
    relief.cut = std::max(relief.cut, -movedBy(finestMargin));
    relief.height += movedBy(margin);
  });
  return relief;
}

// Interpolates within a triangle of the finest grid, whose cells are split from (0, 0) to (1, 1),
// so the result can differ from reliefAt() between grid points. With 10 at (0, 0), 12 at (1, 0)
// and 16 at (1, 1), u 0.75 and v 0.25 give 10 + 1.5 + 1 = 12.5.
float Heightfield::heightAt(Vector2 position) const {
  const Vector2 cells = position / finestCell, corner{std::floor(cells.x), std::floor(cells.y)};
  const auto at = [&](float x, float z) { return reliefAt((corner + Vector2{x, z}) * finestCell).height; };
  const float u = cells.x - corner.x, v = cells.y - corner.y;
  const float first = at(0, 0), last = at(1, 1), between = u > v ? at(1, 0) : at(0, 1);
  return first + (between - first) * std::max(u, v) + (last - between) * std::min(u, v);
}

// Covers --------------------------------------------------------------------------------------------------------------

Heightfield::Ground Heightfield::groundAt(Vector2 position, float texel, const Relief& relief) const {
  Ground ground;
  if (palettes_.empty()) return ground;
  const Vector2 world = position + origin_;
  // Borders stray by `stray`, from 0 to 1. Each cover has three flat tones, which follow the same noise.
  float stray = 0.5f, spots = 0.5f;
  if (texel <= 4) {
    constexpr float spotSize = 8.5f, toneStep = 0.07f;
    float noise = roughNoise(world.x / spotSize, world.y / spotSize, seed_ + 11) - 0.5f;
    if (texel < 2) noise += 0.1f * (smoothNoise(world.x / 0.9f, world.y / 0.9f, seed_ + 14) - 0.5f);
    stray = eased(0.5f + 2.4f * noise);
    // Dividing by the gradient turns a difference in noise into metres: 0.05 is 0.05 * 8.5 / 0.4 =
    // 1.1 m.
    const auto above = [&](float level) { return covered((noise - level) * spotSize / noiseSlope, texel); };
    spots = (above(-toneStep) + above(toneStep)) / 2;
  }
  // Rounds to a biome with a border that strays: 1.4 becomes 1 at stray 0.5, but 2 at stray 1.
  const auto number = std::size_t(std::clamp(int(relief.biome + 0.3f + 0.4f * stray), 0, int(palettes_.size()) - 1));
  const Palette& palette = palettes_[number];
  ground.biome = palette.biome.get();

  // Lines and areas first: under them nothing else needs to be computed.
  constexpr int mostLayers = 8;
  std::pair<const GroundCover*, float> layers[mostLayers];
  int layerCount = 0;
  float open = INFINITY;  // distance to the nearest of them, as far as fields care
  forFeaturesAt(position, [&](const Feature& feature, Nearest nearest) {
    const GroundCover* cover = feature.covers[number];
    if (!cover) return;
    // Up to 4 m of a feature's slope are kept free of fields.
    open = std::min(open, nearest.outside - std::min(feature.slope, 4.0f));
    if (feature.grade > 0) ground.clearance = std::min(ground.clearance, nearest.outside);
    const float ragged = cover->ragged * (stray - 0.5f);
    const float amount = covered(ragged - nearest.outside, texel * (1 + 0.2f * cover->ragged));
    // A whole cover hides what came before, so the list starts again with it. Only the first entry
    // can therefore be whole, which is why the test below looks at that one. Once the list is
    // full, further partial covers are dropped.
    if (amount >= 1) layerCount = 0;
    if (amount > 0 && layerCount < mostLayers) layers[layerCount++] = {cover, amount};
  });

  if (layerCount == 0 || layers[0].second < 1) {
    const List<GroundCover>& covers = palette.biome->covers;
    lay(ground, covers[0], 1, spots);
    for (int i = 1; i < covers.count(); ++i) {
      if (covers[i].share <= 0) continue;
      const float size = std::max(covers[i].patchSize, 1.0f);
      const float chance = roughNoise(world.x / size, world.y / size, seed_ + 20 + std::uint32_t(i));
      // A share of 0.5 puts the limit at 0.5. Noise of 0.45 with patches of 25 m is then 0.05 * 25
      // / 0.4 = 3.1 m inside, and stray moves that by up to 2.5 m.
      float inside = (covers[i].share * 0.7f + 0.15f - chance) * size / noiseSlope + 5 * (stray - 0.5f);
      if (covers[i].water > 0) inside = std::min(inside, open - 2 * stray);  // no pond lies on the side of a bank
      lay(ground, covers[i], covered(inside, texel), spots);
    }
    if (open > 0 && relief.upland < 4) layFields(ground, palette, world, open, texel, spots);
    // Upland sets in at a rise of 1 to 3 m, depending on stray, and covers fields that reach that
    // high.
    if (palette.upland) lay(ground, *palette.upland, covered(4 * (relief.upland - 1 - 2 * stray), texel), spots);
    if (!palette.heights.empty() && relief.upland > 0) {
      constexpr float tongue = 45;  // by which a cover reaches down in gullies, in metres
      const float height = relief.upland + tongue * (roughNoise(world.x / 70, world.y / 70, seed_ + 40) - 0.5f);
      // Heights ascend, so a higher cover hides the lower ones.
      for (const auto& [cover, from] : palette.heights) lay(ground, *cover, covered(height - from, texel), spots);
    }
  }
  // Bare earth sets in where 0.9 to 1.9 m were cut away, depending on stray.
  const auto layCutting = [&](float amount) {
    if (palette.cutting) lay(ground, *palette.cutting, amount * covered(relief.cut - 0.9f - stray, texel), spots);
  };
  layCutting(1);
  for (const auto& [cover, amount] : std::span(layers, std::size_t(layerCount))) {
    lay(ground, *cover, amount, spots);
    if (cover->stones < 0.5f && cover->water == 0) layCutting(amount);  // grass does not hold on a cut face
  }
  return ground;
}

// Fields lie in strips of equal width, each strip cut elsewhere; old borders are never quite straight.
void Heightfield::layFields(Ground& ground, const Palette& palette, Vector2 world, float open, float texel,
                            float spots) const {
  const FieldPattern& fields = palette.biome->fields;
  if (palette.crops.empty() || fields.share <= 0) return;
  world += Vector2{smoothNoise(world.x / 30, world.y / 30, seed_ + 31),
                   smoothNoise(world.x / 30, world.y / 30, seed_ + 32)} *
           4.5f;
  const float strips = dot(world, across(palette.fieldRight)) / fields.size.y;
  const int strip = int(std::floor(strips));
  // The offset differs from strip to strip, so that cross borders do not line up.
  const float along = dot(world, palette.fieldRight) / fields.size.x + noiseAt(strip, 0, seed_ + 33);
  const int number = int(std::floor(along));

  // Slow noise gathers fields in groups, and a fifth of the value varies from field to field. Land
  // whose value exceeds the share stays open.
  const float chance =
      smoothNoise(float(number) * fields.size.x / 130, float(strip) * fields.size.y / 130, seed_ + 34) * 0.8f +
      noiseAt(number, strip, seed_ + 35) * 0.2f;
  if (chance > fields.share) return;
  // With strips of 26 m, 60 m across is 2.31: strip 2, 8 m from its nearer side.
  const float fromSide = std::min(strips - float(strip), float(strip + 1) - strips) * fields.size.y;
  const float fromEnd = std::min(along - float(number), float(number + 1) - along) * fields.size.x;
  const float inside = std::min({fromSide, fromEnd, open});  // distance from the border
  // The border is laid whole and the crop over it, so it shows only where the crop stops short.
  lay(ground, *palette.border, 1, spots);

  const GroundCover& crop =
      *palette.crops[std::size_t(noiseAt(number, strip, seed_ + 36) * float(palette.crops.size()))];
  // The crop starts 0.45 m in, which leaves banks of 0.9 m between neighbouring fields.
  const float amount = covered(inside - 0.45f, texel);
  lay(ground, crop, amount, spots);
  float light = 0.16f * noiseAt(number, strip, seed_ + 37) - 0.08f;
  // Rows repeat every 1.45 m and would form false patterns in coarser texels. Below 0.3 m the wave
  // is clipped, which gives the rows harder edges.
  if (texel < 0.6f) {
    const float wave = std::sin((strips - float(strip)) * fields.size.y * (2 * pi / 1.45f));
    light += 0.13f * crop.furrows * (texel < 0.3f ? std::clamp(2 * wave, -1.0f, 1.0f) : 0.8f * wave);
  }
  // Weighted by the crop's amount, so that banks keep their colour.
  light = 1 + light * amount;
  ground.color = ground.color * Color{light, light, light};
}

}  // namespace platform
