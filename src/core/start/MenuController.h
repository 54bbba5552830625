// Starts the menu scene: spawns its screens, and on the first visit runs MainController's second start-up stage.
#pragma once

#include "ui/ScreenType.h"

class MainController;
class MenuOnboarding;
class TweenBase;
class UIManager;

class MenuController : public Component {
 public:
  static inline Ref<UIManager> ui_manager;
  static inline Ref<TweenBase> tweenBase;
  static inline Ref<MenuController> menuController;
  static inline Ref<MainController> mainController;  // null until the menu is first opened
  static inline Ref<MenuOnboarding> menuOnboarding;

  List<Ref<ScreenType>> menuObject;  // the templates of the screens

  DESCRIBED(MenuController)

 protected:
  void onStart() override;

 private:
  Sequence setUp();
};
