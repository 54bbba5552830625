/*
 * Draws four greyscale layers by scattering random flakes, blades and stones over a wrapping grid,
 * and packs them into the channels of one texture. draw() runs the layer functions in turn,
 * centres their results and writes them out; groundGrain() does this once. Later shapes cover
 * earlier ones, so the order of calls within a layer matters. Seeds are fixed, so the picture is
 * the same on each run.
 */
#include "platform/atmosphere/GroundDetail.h"

#include "platform/basics/Random.h"

namespace platform {
namespace {

// Must be a power of two, as Layer::at() wraps with the mask side - 1.
constexpr int side = 512;

// One channel, from 0 to 1. Coordinates wrap. Shapes have flat tones and hard edges, like the models.
class Layer {
 public:
  explicit Layer(std::uint64_t seed) : random(seed) {}

  Random random;

  // The mask wraps negative numbers too: -1 becomes 511. A shape that crosses a border goes on at
  // the opposite one, which makes the texture tile.
  float& at(int x, int y) { return texels_[std::size_t((y & (side - 1)) * side + (x & (side - 1)))]; }
  Vector2 anywhere() { return {random.real(0, side), random.real(0, side)}; }

  // An irregular convex polygon around the centre, as its outward edge normals divided by their distances.
  using Outline = std::array<Vector2, 6>;
  Outline outline(float radius) {
    Outline edges;
    const float turn = random.real(0, 2 * pi), squash = random.real(0.6f, 1);
    for (std::size_t i = 0; i < edges.size(); ++i) {
      const float angle = (float(i) + random.real(-0.3f, 0.3f)) * pi / 3;
      const float reach = radius * random.real(0.75f, 1) * blend(1.0f, squash, std::abs(std::sin(angle)));
      // Dividing by the distance makes dot(edge, offset) exactly 1 on the edge, however far out it
      // lies.
      edges[i] = Vector2{std::cos(angle + turn), std::sin(angle + turn)} / reach;
    }
    return edges;
  }

  // Calls tone(texel, edge, out) inside the outline: the nearest edge, and 0 at the centre to 1 on that edge.
  template <class Tone>
  void fill(Vector2 centre, float radius, const Outline& edges, Tone tone) {
    // Corners lie further out than the edges, so the box is wider than the radius.
    const int reach = int(1.4f * radius) + 1;
    for (int y = int(centre.y) - reach; y <= int(centre.y) + reach; ++y)
      for (int x = int(centre.x) - reach; x <= int(centre.x) + reach; ++x) {
        const Vector2 offset = Vector2{float(x), float(y)} - centre;
        const Vector2 edge = std::ranges::max(edges, {}, [&](Vector2 e) { return dot(e, offset); });
        // Softens the border over one texel: with radius 10, `out` of 0.95 gives 1, 1 gives 0.5
        // and 1.05 gives 0.
        const float out = dot(edge, offset), covered = clamp01((1 - out) * radius + 0.5f);
        if (covered > 0) at(x, y) = blend(at(x, y), tone(at(x, y), edge, out), covered);
      }
  }

  void addFlakes(int count, float minRadius, float maxRadius, float contrast) {
    for (int i = 0; i < count; ++i) {
      const float radius = random.real(minRadius, maxRadius), light = 0.5f + random.real(-contrast, contrast);
      fill(anywhere(), radius, outline(radius), [&](float under, Vector2, float) { return blend(under, light, 0.8f); });
    }
  }

  // Faceted, with a shadow to one side.
  void addStone(Vector2 centre, float radius, float light) {
    const Outline edges = outline(radius);
    // The shadow goes first and has the same outline, so the stone hides all but the part that
    // sticks out.
    fill(centre + Vector2{0.3f, 0.3f} * radius, radius, edges,
         [](float under, Vector2, float) { return under * 0.4f; });
    fill(centre, radius, edges, [&](float, Vector2 edge, float out) {
      // The inner half is a flat top. The facets around it are darker towards the shadow and
      // lighter on the opposite side.
      return out < 0.5f ? light : light - 0.05f - 0.1f * (edge.x + edge.y) * radius;
    });
  }

  // A stroke that tapers to a point.
  void addBlade(Vector2 root, float angle, float length, float width, float light) {
    const Vector2 along{std::cos(angle), std::sin(angle)};
    // Steps shorter than a texel leave no holes in a slanting stroke.
    for (float done = 0; done < length; done += 0.6f) {
      const float half = width / 2 * (1 - done / length);
      for (float aside = -half; aside <= half; aside += 0.6f) {
        // The added side keeps coordinates positive, because int() rounds towards zero and would
        // put -0.5 and 0.5 into the same texel.
        const Vector2 point = root + along * done + Vector2{-along.y, along.x} * aside + Vector2{side, side};
        at(int(point.x), int(point.y)) = light;
      }
    }
  }

  // Shifts the mean to 0.5, so that the smallest mipmap leaves the ground's colour as it is.
  void centre() {
    double sum = 0;
    for (float texel : texels_) sum += texel;
    // With a mean of 0.42, texels rise by 0.08; what then leaves the range is cut off.
    for (float& texel : texels_) texel = clamp01(texel + 0.5f - float(sum / double(texels_.size())));
  }

 private:
  std::vector<float> texels_ = std::vector<float>(side * side, 0.5f);
};

// Tufts: light blades that fan out over a dark heart.
Layer grass() {
  Layer layer(5);
  Random& random = layer.random;
  layer.addFlakes(500, 8, 22, 0.1f);
  for (int i = 0; i < 1100; ++i) {
    const Vector2 root = layer.anywhere();
    const float size = random.real(8, 19), light = random.real(0.25f, 0.85f), lean = random.real(0, 2 * pi);
    // The dark heart comes first, so that the fan of five lighter blades lies over it.
    for (int blade = 0; blade < 4; ++blade) layer.addBlade(root, random.real(0, 2 * pi), size * 0.6f, 5, light - 0.25f);
    for (int blade = -2; blade <= 2; ++blade)
      layer.addBlade(root, lean + 0.5f * float(blade) + random.real(-0.2f, 0.2f), size * random.real(0.7f, 1.1f), 3.6f,
                     light + random.real(-0.06f, 0.06f));
  }
  return layer;
}

Layer gravel() {
  Layer layer(6);
  for (int i = 0; i < 5200; ++i)
    layer.addStone(layer.anywhere(), layer.random.real(2.5f, 5), layer.random.real(0.4f, 0.7f));
  for (int i = 0; i < 420; ++i)
    layer.addStone(layer.anywhere(), layer.random.real(5, 10), layer.random.real(0.35f, 0.85f));
  return layer;
}

// Trodden earth: crusts, a few cracks, and pebbles in loose groups.
Layer soil() {
  Layer layer(7);
  Random& random = layer.random;
  layer.addFlakes(260, 14, 38, 0.08f);
  layer.addFlakes(900, 3, 10, 0.13f);
  for (int i = 0; i < 26; ++i) {
    Vector2 at = layer.anywhere();
    float angle = random.real(0, 2 * pi);
    for (int piece = random.integer(3, 7); piece > 0; --piece) {
      const float length = random.real(7, 15);
      // A piece is drawn longer than the step to the next one, which therefore starts before its
      // tip has thinned out.
      layer.addBlade(at, angle, length * 1.3f, 1.8f, 0.27f);
      at += Vector2{std::cos(angle), std::sin(angle)} * length;
      angle += random.real(-0.9f, 0.9f);
    }
  }
  for (int i = 0; i < 110; ++i) {
    const Vector2 group = layer.anywhere();
    // The last stone of a group may be the largest, with a radius of up to 8 instead of 4.5.
    for (int stone = random.integer(1, 7); stone > 0; --stone)
      layer.addStone(group + Vector2{random.real(-20, 20), random.real(-20, 20)},
                     random.real(2, stone == 1 ? 8.0f : 4.5f), random.real(0.55f, 0.9f));
  }
  return layer;
}

Layer patches() {
  Layer layer(8);
  // Sizes go down from call to call, or the large flakes would bury the small ones.
  layer.addFlakes(150, 20, 44, 0.3f);
  layer.addFlakes(520, 7, 18, 0.4f);
  layer.addFlakes(1100, 3, 7, 0.45f);
  return layer;
}

Bitmap draw() {
  Bitmap bitmap{side, side, std::vector<std::uint8_t>(4 * side * side)};
  std::size_t channel = 0;
  // This order decides the channels, from red to alpha.
  for (const auto make : {grass, gravel, patches, soil}) {
    Layer layer = make();
    layer.centre();
    // at() wraps x, so i = 513 is texel 1 of row 1.
    for (int i = 0; i < side * side; ++i)
      bitmap.pixels[4 * std::size_t(i) + channel] = std::uint8_t(layer.at(i, i / side) * 255 + 0.5f);
    ++channel;
  }
  return bitmap;
}

}  // namespace

const Asset<Texture>& groundGrain() {
  static const Asset<Texture> grain = std::make_shared<Texture>(draw(), "grain");
  return grain;
}

}  // namespace platform
