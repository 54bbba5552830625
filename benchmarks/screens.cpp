// What opening the menu's screens costs. It finds them by itself: every screen that the menu lists, and all that each
// of its buttons opens, on its first page and on the page after "next".
#include "Aims.h"
#include "core/RunningGame.h"
#include "core/start/MenuController.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/CommonPop.h"

namespace {

class ScreenWalk {
 public:
  double slowest = 0;  // milliseconds
  std::string where;
  int screens = 0, taps = 0;

  void visitAll() {
    game.startAtMenu();
    runSeconds(0.5f);
    for (ScreenNames name : allOf<ScreenNames>()) {
      if (name == ScreenNames::CommonPop || !menu().MenuScreens[static_cast<int>(name)]) continue;
      ++screens;
      for (bool secondPage : {false, true})
        for (int i = 0; open(name, secondPage) && tapButton(i); ++i) ++taps;
    }
  }

 private:
  static UIManager& menu() { return *MenuController::ui_manager; }

  // The action runs inside a frame, as a tap's handler does.
  void measure(const std::string& what, std::function<void()> action) {
    after(0, &menu(), std::move(action));
    for (int frame = 0; frame < 30 && !DynamicLoad::instance->container->isActive(); ++frame) {
      const double took = millisecondsOfFrame();
      if (took > slowest) where = what;
      slowest = std::max(slowest, took);
    }
  }

  // Returns false if the screen has no such page.
  bool open(ScreenNames name, bool secondPage) {
    if (DynamicLoad::instance->container->isActive()) {  // the last tap began a trip
      game.kill();
      game.startAtMenu();
    }
    menu().ShowScreen(name == ScreenNames::MainMenu ? ScreenNames::Setting : ScreenNames::MainMenu);
    runSeconds(0.1f);
    measure(nameOf(name), [name] { menu().ShowScreen(name); });
    if (!secondPage) return true;
    const Ref<EditableButton> next = CommonPop::_commonPopController->nextB;
    if (!screens::isShown(next->canvasGroup)) return false;
    measure(nameOf(name) + ", next", [next] { next->mainButton->click(); });
    return !DynamicLoad::instance->container->isActive();
  }

  // Returns false if the screen has no more buttons.
  bool tapButton(int index) {
    List<Ref<Button>> buttons = menu().currentScreen->object().findAllBelow<Button>();
    std::erase_if(buttons, [](const Ref<Button>& button) { return !button->isUsable(); });
    if (index >= buttons.count()) return false;
    measure(buttons[index]->object().path(), [button = buttons[index]] { button->click(); });
    return true;
  }

  RunningGame game;
};

void openingEveryScreen(benchmark::State& state) {
  aimAt(state, 16);
  for (auto _ : state) {
    ScreenWalk walk;
    walk.visitAll();
    state.SetIterationTime(walk.slowest / 1000);
    state.SetLabel("slowest: " + walk.where);
    state.counters["screens"] = walk.screens;
    state.counters["taps"] = walk.taps;
  }
}
BENCHMARK(openingEveryScreen)->Iterations(1)->UseManualTime();

}  // namespace
