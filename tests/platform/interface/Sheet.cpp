// All widgets in the game's look, and the effects on pictures.
#include <cstdlib>

#include "ExpectPicture.h"
#include "platform/assets/Templates.h"
#include "platform/drawing/ScreenTest.h"
#include "platform/interface/Effects.h"
#include "platform/interface/Input.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

class InterfaceSheet : public ScreenTest {
 protected:
  // This runs before ScreenTest takes down its stage, as derived destructors come first. The sheet
  // is null when the test never got as far as placing it.
  ~InterfaceSheet() override {
    if (sheet) sheet->destroyNow();
    runFrame();
  }

  void show(const char* path, int width, int height) {
    Display::resize(width, height);
    sheet = place(path);
    ASSERT_TRUE(sheet);
    draw(2);
  }
  // What changes softly needs some frames.
  void draw(int frames) {
    // The scene runs before it is drawn, so each picture shows the state of its own frame.
    for (int i = 0; i < frames; ++i) {
      runFrame();
      Display::draw(1 / 60.0f);
    }
  }

  Ref<SceneObject> sheet;
};

TEST_F(InterfaceSheet, WidgetsLookAsPeopleLikedThem) {
  show("interface/sheet", 960, 540);
  Vector3 pressed = sheet->child("buttons/pressed")->position();
  // The touch stays down until the picture is taken, so that it shows this button pressed.
  pressTouch(0, {pressed.x, pressed.y});
  draw(10);
  expectPicture(Display::capture(), "platform/interface/sheet.png");
  releaseTouch(0);
  runFrame();
  runFrame();

  // Larger ones for the eye: SAVE_PICTURES=/tmp ./test InterfaceSheet
  if (const char* folder = std::getenv("SAVE_PICTURES"))
    for (int height : {360, 1080, 2160}) {
      // The width follows from 16 to 9: 640, 1920 and 3840 pixels.
      Display::resize(height * 16 / 9, height);
      draw(3);
      savePng(Display::capture(), std::string(folder) + "/sheet" + text(height) + ".png");
    }
}

TEST_F(InterfaceSheet, EffectsLookAsPeopleLikedThem) {
  // Paths that begin with "tests:" are read from the test files; an absent file gives nullopt.
  addAssetSource("tests", [](std::string_view path) -> std::optional<std::string> {
    std::string file = testFile(std::string(path));
    return std::filesystem::exists(file) ? std::optional(readFile(file)) : std::nullopt;
  });
  show("tests:platform/interface/effects", 1040, 400);
  sheet->child("grid/shining")->find<Shine>()->Play();
  draw(22);
  expectPicture(Display::capture(), "platform/interface/effects.png");
  // The sheet goes before its templates and their source, so nothing on screen outlives what it
  // was made from.
  sheet->destroyNow();
  forgetTemplates("tests:");
  removeAssetSource("tests");
}

}  // namespace
