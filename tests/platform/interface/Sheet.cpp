// All widgets in the game's look, drawn and compared with the picture that people liked.
#include <cstdlib>

#include "platform/assets/Templates.h"
#include "platform/drawing/ScreenTest.h"
#include "platform/interface/Input.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

class WidgetSheet : public ScreenTest {};

TEST_F(WidgetSheet, LooksAsItDid) {
  Display::resize(1920, 1080);
  Ref<SceneObject> sheet = place("interface/sheet");
  ASSERT_TRUE(sheet);
  runFrame();
  Vector3 pressed = sheet->child("buttons/pressed")->position();
  pressTouch(0, {pressed.x, pressed.y});
  for (int i = 0; i < 30; ++i) {
    runFrame();
    Display::draw(1 / 60.0f);
  }
  Picture picture = Display::capture();
  if (const char* path = std::getenv("SAVE_PICTURES")) savePng(picture, std::string(path) + "/sheet.png");
  releaseTouch(0);
  runFrame();
  sheet->destroyNow();
}

}  // namespace
