// All widgets in the game's look, and the effects on pictures.
#include <cstdlib>

#include "ExpectPicture.h"
#include "platform/assets/Templates.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/drawing/ScreenTest.h"
#include "platform/interface/Effects.h"
#include "platform/interface/Image.h"
#include "platform/interface/Input.h"
#include "platform/interface/Layout.h"
#include "platform/interface/TextureAtlas.h"
#include "platform/scene/Scene.h"
#include "platform/services/Files.h"

using namespace platform;

namespace {

class InterfaceSheet : public ScreenTest {
 protected:
  // This runs while the stage of ScreenTest still stands. A test needs to clear away only what it
  // made outside the sheet.
  ~InterfaceSheet() override {
    if (sheet) sheet->destroyNow();
    runFrame();
  }

  // The return type must be void, as ASSERT_TRUE leaves the function with a plain return.
  void show(const char* path, int width, int height) {
    Display::resize(width, height);
    sheet = spawn(path);
    ASSERT_TRUE(sheet);
    draw(2);
  }
  // What changes softly needs some frames.
  void draw(int frames) {
    for (int i = 0; i < frames; ++i) runFrame();
  }

  Ref<SceneObject> sheet;
};

TEST_F(InterfaceSheet, WidgetsLookAsPeopleLikedThem) {
  show("interface/sheet", 960, 540);
  Vector3 pressed = sheet->child("buttons/pressed")->position();
  // The finger is lifted only after the capture, and ten frames give the soft change to the
  // pressed look time to finish.
  pressTouch(0, {pressed.x, pressed.y});
  draw(10);
  expectPicture(Display::capture(), "platform/interface/sheet.png");
  releaseTouch(0);
  runFrame();
  runFrame();

  // Larger ones for the eye: SAVE_PICTURES=/tmp ./test InterfaceSheet
  if (const char* folder = std::getenv("SAVE_PICTURES"))
    for (int height : {360, 1080, 2160}) {
      Display::resize(height * 16 / 9, height);
      draw(3);
      savePng(Display::capture(), std::string(folder) + "/sheet" + text(height) + ".png");
    }
}

TEST_F(InterfaceSheet, EffectsLookAsPeopleLikedThem) {
  // The source answers for paths that begin with "tests:" and must be there before show asks for
  // one.
  addAssetSource("tests", [](std::string_view path) -> std::optional<std::string> {
    std::string file = testFile(std::string(path));
    return std::filesystem::exists(file) ? std::optional(readFile(file)) : std::nullopt;
  });
  show("tests:platform/interface/effects", 1040, 400);
  sheet->child("grid/shining")->find<Shine>()->play();
  draw(22);
  // Where the picture lies on its sheet changes the last bits of its edges.
  expectPicture(Display::capture(), "platform/interface/effects.png", 25);
  sheet->destroyNow();
  forgetTemplates("tests:");
  removeAssetSource("tests");
}

// The wall at depth 8 ends at x = 0, in the middle of the picture. The board behind it, at depth
// 10, is 100 * 0.06 = 6 units wide and reaches from -3 to 3, so its left half is hidden and its
// right half is seen. Farther right only the blue background is left.
TEST_F(InterfaceSheet, WhatStandsBeforeACanvasInTheWorldHidesIt) {
  Ref<Camera> camera = SceneObject::make("eye")->add<Camera>();
  camera->background = {0, 0, 1, 1};
  auto wall = std::make_shared<Mesh>();
  wall->positions = {{-9, -9, 0}, {-9, 9, 0}, {0, 9, 0}, {0, -9, 0}};
  // Two triangles that share the diagonal from corner 0 to corner 2 make up the wall.
  wall->submeshes = {{"flat", {0, 3, 2, 0, 2, 1}}};
  wall->computeBounds();
  Ref<MeshRenderer> left = SceneObject::make("wall")->add<MeshRenderer>();
  left->mesh = wall;
  left->materials = {std::make_shared<Material>("flat")};
  left->material()->setColor({0, 1, 0, 1});
  left->object().setPosition({0, 0, 8});

  sheet = SceneObject::make("board");
  sheet->add<Canvas>()->place = CanvasPlace::world;
  sheet->setPosition({0, 0, 10});
  sheet->setScale(0.06f);
  sheet->find<Rectangle>()->setSize({100, 100});
  sheet->add<Image>()->color = {1, 0, 0, 1};
  draw(2);
  Bitmap picture = Display::capture();
  // Camera and wall are roots of their own, which the destructor does not know; left standing they
  // would show up in later tests.
  camera->object().destroyNow();
  left->object().destroyNow();

  Shade hidden = shadeAt(picture, 0.4f, 0.5f), seen = shadeAt(picture, 0.6f, 0.5f),
        beside = shadeAt(picture, 0.95f, 0.5f);
  EXPECT_TRUE(hidden.green > 150 && hidden.red < 90);
  EXPECT_TRUE(seen.red > 200 && seen.green < 50);
  EXPECT_TRUE(beside.blue > 150 && beside.red < 90);
}

// Nine pictures take two pages of the atlas. The first eight go, and eight new ones on the upper
// canvas then force a flush while the ninth is still shown. The lower canvas has to find its
// picture again at its new place, though nothing on that canvas changed.
TEST_F(InterfaceSheet, ACanvasKeepsItsPicturesWhenTheOneAboveItFlushesTheAtlas) {
  constexpr int side = 510, perPage = 8;
  sheet = SceneObject::make("canvases");
  const auto addCanvas = [&](int order) {
    const Ref<Canvas> canvas = SceneObject::make("canvas", sheet)->add<Canvas>();
    canvas->order = order;
    // Unscaled, one unit is one pixel, which the places of the pictures count on.
    canvas->scaled = false;
    return Ref<SceneObject>(&canvas->object());
  };
  const auto addPicture = [&](Ref<SceneObject> canvas, std::uint8_t grey, float x) {
    Bitmap bitmap{side, side, std::vector<std::uint8_t>(4 * side * side, grey)};
    // Every fourth byte is alpha; it has to be full, or the grey would mix with what lies behind.
    for (std::size_t alpha = 3; alpha < bitmap.pixels.size(); alpha += 4) bitmap.pixels[alpha] = 255;
    const Ref<SceneObject> picture = SceneObject::make("picture", canvas);
    picture->add<Image>()->texture = std::make_shared<Texture>(std::move(bitmap), "grey");
    picture->find<Image>()->sizeToTexture();
    picture->find<Rectangle>()->setAnchoredX(x);
    return picture;
  };
  const Ref<SceneObject> lower = addCanvas(1), upper = addCanvas(2);
  flushAtlas();
  List<Ref<SceneObject>> firstPage;
  // Shifted by 255, half its side, a picture ends at the middle of the screen. The lower canvas so
  // fills the left half and the upper one the right.
  for (int i = 0; i < perPage; ++i) firstPage.add(addPicture(lower, 0, -side / 2));
  addPicture(lower, 200, -side / 2);
  draw(1);
  ASSERT_EQ(atlasPages().size(), 2u);
  for (const Ref<SceneObject>& picture : firstPage) picture->destroyNow();
  draw(2);

  const std::uint32_t version = atlasVersion();
  for (int i = 0; i < perPage; ++i) addPicture(upper, 90, side / 2);
  // No frame runs between adding the pictures and the capture, so they are laid out by hand.
  layOutNow();
  const Bitmap screen = Display::capture();
  // A new version proves that the flush took place; without it the two shades would say nothing
  // about it.
  EXPECT_NE(atlasVersion(), version);
  EXPECT_NEAR(shadeAt(screen, 0.25f, 0.5f).green, 200, 2);
  EXPECT_NEAR(shadeAt(screen, 0.75f, 0.5f).green, 90, 2);
}

}  // namespace
