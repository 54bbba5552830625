/*
 * Ground heights and colours are computed for small pieces of land and compared with values worked
 * out by hand. Lines cut or raise the ground, anchors set its height and hills, and areas paint
 * covers over it. Queries go through the terrain itself or through a Heightfield built from it,
 * which is made after all settings are in place.
 */
#include "platform/atmosphere/Terrain.h"

#include <gtest/gtest.h>

#include "platform/atmosphere/Heightfield.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

class TerrainTest : public testing::Test {
 protected:
  void SetUp() override {
    Scene::make("test")->makeCurrent();
    country_ = SceneObject::make("country");
  }
  void TearDown() override { country_->destroyNow(); }

  // Each piece gets the same hills, so a flat result in a test comes from its lines or anchors.
  Ref<Terrain> terrainAt(Vector3 place) {
    const Ref<Terrain> terrain = SceneObject::make("land", country_)->add<Terrain>();
    terrain->object().setPosition(place);
    terrain->anchors = {{.hills = 20}};
    return terrain;
  }

  Ref<SceneObject> country_;
};

}  // namespace

TEST_F(TerrainTest, ARailwayRunsEvenlyThroughHills) {
  const Ref<Terrain> land = terrainAt({1000, 30, 0});
  FlattenLine railway;
  railway.points = {{-200, 4, 0}, {200, 8, 0}};  // it rises by 1 in 100
  railway.width = 12;
  land->lines = {railway};
  float lowest = INFINITY, highest = -INFINITY;
  for (float x = -200; x <= 200; x += 7) {
    // Points of the line are relative to the land, which lies at height 30: at x = -200 that makes
    // 30 + 4 = 34, which is 36 - 2. Offsets of 3 to either side are well within the width of 12
    // and must be as high as the middle.
    for (float z : {-3.0f, 0.0f, 3.0f}) EXPECT_NEAR(land->worldHeightAt(1000 + x, z), 36 + x / 100, 0.05f) << x;
    lowest = std::min(lowest, land->heightAt(1000 + x, 90));
    highest = std::max(highest, land->heightAt(1000 + x, 90));
  }
  // Away from the railway, at z = 90, the hills must remain, or a terrain that is flat everywhere
  // would pass.
  EXPECT_GT(highest - lowest, 5);
}

TEST_F(TerrainTest, NeighboursMeetWithoutAStep) {
  const Ref<Terrain> west = terrainAt({0, 0, 0}), east = terrainAt({400, 0, 0});
  // Both are asked at x = 200, halfway between their centres, where they share an edge.
  for (float z = -200; z <= 200; z += 10) EXPECT_NEAR(west->heightAt(200, z), east->heightAt(200, z), 1e-3f);
}

// Far from the camera the ground is drawn with large triangles.
TEST_F(TerrainTest, ACuttingStaysOpenOnCoarseGrids) {
  const Ref<Terrain> land = terrainAt({});
  land->anchors = {{.position = {0, 10, 0}}};
  land->lines = {{.points = {{5, 0, -200}, {5, 0, 200}}, .width = 6, .slope = 30, .grade = 1}};
  const Heightfield heights(*land);
  EXPECT_NEAR(land->heightAt(14, 0), 4.6f, 0.01f);
  EXPECT_EQ(land->heightAt(30, 0), 10);
  const float bareEarth = heights.reliefAt({14, 0}).cut;
  for (const float cell : {2.0f, 4.0f, 8.0f, 16.0f}) {
    // The grid points on either side of the line at x = 5: 4 and 6 for cells of 2, but 0 and 16
    // for cells of 16. Even the one 11 away must lie at the bottom, or the triangle between them
    // would close the cutting.
    for (const float vertex : {std::floor(5 / cell) * cell, std::ceil(5 / cell) * cell})
      EXPECT_EQ(heights.reliefAt({vertex, 0}, cell).height, 0) << cell;
    EXPECT_EQ(heights.reliefAt({14, 0}, cell).cut, bareEarth) << cell;  // or its edge would jump
  }
}

TEST_F(TerrainTest, AnAreaWithSharpCornersHidesTheGroundUnderIt) {
  const Ref<Terrain> land = terrainAt({});
  land->biomes = {Asset<Biome>::load("landscape/terrain/rajasthan.json")};
  land->covers = {{.name = "lawn", .color = {0, 1, 0}, .spots = {0, 1, 0}, .ragged = 1}};
  land->areas = {{.size = {40, 20}, .coverOnly = true, .cover = "lawn"}};
  const Heightfield heights(*land);
  // The lawn has no red at all, so any red found is bare ground showing through.
  const auto redAt = [&](Vector2 place) { return heights.groundAt(place, 0.5f, heights.reliefAt(place)).color.r; };
  // The area reaches 20 to each side in x and 10 in z. The points lie about 2 inside and 2 outside
  // its edges, so a soft or ragged border would show.
  for (const Vector2 inside : {Vector2{0, 0}, {18, 0}, {-18, 8}}) EXPECT_NEAR(redAt(inside), 0, 1e-4f);
  for (const Vector2 outside : {Vector2{22, 0}, {0, -12}}) EXPECT_GT(redAt(outside), 0.02f);
}
