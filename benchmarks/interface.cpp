// What a full screen costs while nothing on it changes.
#include "Aims.h"
#include "platform/interface/CanvasContent.h"
#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

// 50 cards of ten widgets and two labels each.
void restingScreen(benchmark::State& state) {
  aimAt(state, 0.2);
  Ref<SceneObject> screen = SceneObject::make("screen");
  screen->add<Canvas>();
  std::vector<Asset<Texture>> pictures;
  for (int i = 0; i < 40; ++i)
    pictures.push_back(std::make_shared<Texture>(Bitmap{96, 96, std::vector<std::uint8_t>(96 * 96 * 4, 200)}));
  for (int i = 0; i < 50; ++i) {
    Ref<SceneObject> card = SceneObject::make("card", screen);
    card->add<CanvasGroup>();
    card->add<Rectangle>()->setAnchoredPosition(
        {static_cast<float>(i % 10) * 180 - 800, static_cast<float>(i / 10) * 200 - 400});
    for (int part = 0; part < 10; ++part) {
      Ref<SceneObject> widget = SceneObject::make("widget", card);
      Ref<Image> image = widget->add<Image>();
      if (part % 2) image->texture = pictures[static_cast<std::size_t>(i * 10 + part) % pictures.size()];
      if (part % 5 == 0) widget->add<Button>();
    }
    for (const char* text : {"Rajdhani Express", "<b>1,250</b> coins"})
      SceneObject::make("text", card)->add<Label>()->text = text;
  }
  auto frame = [&] {
    runFrame();
    for (auto& content : canvasContents()) content->paint();
  };
  frame();
  frame();
  for (auto _ : state) frame();
  aimAt(state, "draw calls", static_cast<double>(canvasContents()[0]->triangles.batches.size()), 10);
  screen->destroyNow();
  runFrame();
}
BENCHMARK(restingScreen);

}  // namespace
