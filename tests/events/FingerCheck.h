// Whether the player can touch what a story asks for: the button under the hint's hand, and the mission's own buttons.
// A finger on their middle must reach them on every shape of screen. What stays out of reach for longer than a card
// needs to pass logs an error.
#pragma once

#include <map>
#include <optional>

#include "events/Staging.h"
#include "events/help/HelpController.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Display.h"
#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Layout.h"
#include "platform/interface/Pointer.h"

class FingerCheck {
 public:
  // Once a frame, while a story plays.
  void look() {
    constexpr double interval = 0.5;
    if (gameTime() < nextLook_) return;
    nextLook_ = gameTime() + interval;
    const List<Ref<SceneObject>> asked = askedFor();
    if (asked.empty()) return hidden_.clear();
    const int width = Display::width(), height = Display::height();
    std::map<std::string, double> hidden;
    for (const auto& [wide, high] : {std::pair{1024, 768}, {1280, 720}, {1600, 720}, {2340, 1080}}) {
      setScreen(wide, high);
      // Of several things beside the line one is enough.
      const bool canAim = std::ranges::any_of(
          asked, [](const Ref<SceneObject>& button) { return isInWorld(*button) && faultOf(*button) == ""; });
      for (const Ref<SceneObject>& button : asked) {
        const std::string fault = faultOf(*button).value_or("");
        if (fault.empty() || (canAim && isInWorld(*button))) continue;
        const std::string complaint = formatText("At {0}x{1} ", {text(wide), text(high)}) + button->path() + fault;
        const auto before = hidden_.find(complaint);
        hidden[complaint] = before == hidden_.end() ? gameTime() : before->second;
      }
    }
    setScreen(width, height);
    for (auto& [complaint, since] : hidden)
      if (gameTime() >= since + longest) {
        logError(complaint);
        since = INFINITY;  // once
      }
    hidden_ = hidden;
  }

 private:
  static constexpr double longest = 3;  // seconds

  static void setScreen(int width, int height) {
    Display::resize(width, height);
    for (Canvas* canvas : Canvas::shown()) canvas->fitScreen();
    layOutNow();
  }

  static bool isShown(const SceneObject& widget) {
    if (!widget.isActiveInScene() || !widget.find<Rectangle>() || widget.worldScale().x == 0) return false;
    for (const SceneObject* above = &widget; above; above = above->parent().get()) {
      if (const Ref<Canvas> canvas = above->find<Canvas>(); canvas && !canvas->enabled()) return false;
      if (const Ref<CanvasGroup> group = above->find<CanvasGroup>(); group && group->alpha < 1) return false;
    }
    return usable(widget);
  }

  static List<Ref<SceneObject>> askedFor() {
    List<Ref<SceneObject>> asked;
    const HelpController& hints = stage::hints();
    if (hints.helpIcon && hints._canvas->enabled() && isShown(hints.helpIcon->object()))
      asked.add(hints.helpIcon->object().parent());
    if (const Ref<EventBaseClass> mission = MainController::_eventSystemManager->_currentEvent)
      for (const Ref<Button>& button : mission->object().findAllBelow<Button>())
        if (button->interactable && isShown(button->object()) && !asked.contains(&button->object()))
          asked.add(&button->object());
    return asked;
  }

  static bool isInWorld(const SceneObject& widget) {
    return widget.findAbove<Canvas>()->outermost().place == CanvasPlace::world;
  }

  // "" if a finger reaches it; none if the player looks elsewhere.
  static std::optional<std::string> faultOf(const SceneObject& widget) {
    Vector3 middle = widget.find<Rectangle>()->centre();
    if (isInWorld(widget)) middle = Camera::main()->worldToScreen(middle);
    const bool isInPicture = middle.z >= 0 && std::min(middle.x, middle.y) > 0 && middle.x < float(screenWidth()) &&
                             middle.y < float(screenHeight());
    if (!isInPicture) return isInWorld(widget) ? std::nullopt : std::optional(" is off the screen");
    const Ref<SceneObject> touched = widgetAt({middle.x, middle.y});
    for (Ref<SceneObject> part = touched; part; part = part->parent())
      if (part.get() == &widget) return "";
    return touched ? " lies under " + touched->path() : " can't be touched";
  }

  std::map<std::string, double> hidden_;  // since when
  double nextLook_ = 0;
};
