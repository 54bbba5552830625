// Works the options of a running game by touches.
#pragma once

#include "core/start/MenuController.h"
#include "freedrive/FreeDriveMenus.h"
#include "ui/options/OptionsScreenController.h"

struct OptionsMenus {
  static OptionsScreenController& hub() { return *MenuController::ui_manager->optionsScreenController; }
  static void open() { FreeDriveMenus::tap(CommonPop::_commonPopController->settingsBtn); }
  static void showTab(const std::string& name) { FreeDriveMenus::tap(hub().object().child("stage/tabs/" + name)); }
  // A widget of the open page: "unit/controls/miles".
  static Ref<SceneObject> widget(const std::string& path) { return hub().currentSubScreen->object().child(path); }
  static void choose(const std::string& row, const std::string& value) {
    FreeDriveMenus::tap(widget(row + "/controls/" + value));
  }
};
