// The real game without a display, on an install of its own: started, played by touches, left, and started again.
#pragma once

#include "content/AllAssetManager.h"
#include "core/loading/DynamicLoad.h"
#include "core/saves/PlayerNotices.h"
#include "core/start/MainController.h"
#include "platform/interface/Input.h"
#include "platform/interface/Layout.h"
#include "platform/motion/Tween.h"
#include "platform/services/Device.h"
#include "platform/services/Files.h"
#include "platform/services/NewInstall.h"
#include "platform/services/SafeFiles.h"
#include "platform/services/phone/Phone.h"
#include "platform/sound/Listener.h"
#include "services/ServiceComponents.h"
#include "services/consent/Consent.h"
#include "trip/Game.h"
#include "ui/UIManager.h"
#include "ui/screens/MainMenuScreenController.h"

// False when it hasn't come true within that time.
template <class Condition>
bool runUntil(Condition condition, float seconds = 20) {
  for (int frame = 0; frame < seconds * 60 && !condition(); ++frame) runFrame();
  return static_cast<bool>(condition());
}

// With a display open, the real service would replace the reminder of whoever runs the tests.
struct NoNotifications : Notifications {
  void askPermission(std::function<void(bool)>) override {}
  bool allowed() const override { return false; }
  bool hasChannel(const std::string&) const override { return false; }
  void addChannel(const std::string&, const std::string&, const std::string&) override {}
  void schedule(const std::string&, const std::string&, const std::string&, DateTime,
                const NotificationLook&) override {}
  void cancelAll() override {}
};

struct RunningGame {
  NewInstall install;
  bool hasAcceptedPrivacy = true;  // false: the consent panel covers the first menu, as on a new install
  std::unique_ptr<Notifications> realNotifications =
      std::exchange(phone().notifications, std::make_unique<NoNotifications>());

  RunningGame() {
    device::pretendFreeMemory(4000);  // on a busy machine, trips would leave out part of their scenery
    kill();
  }
  ~RunningGame() {
    kill();
    device::pretendFreeMemory(std::nullopt);
    phone().notifications = std::move(realNotifications);
  }

  // From the first scene until the menu shows.
  bool start() {
    if (hasAcceptedPrivacy && !consent::isAnswered()) consent::keepAnswer(true);
    Scene::open(0);
    return runUntil([] { return DynamicLoad::instance && DynamicLoad::instance->isFirstTime; });
  }
  // As a player who has chosen their language, seen the first steps and allowed reminders before.
  bool startAtMenu() {
    for (const char* key : {"languageChosen", "firstDriveAnswered", "storyShown", "remindersWanted"})
      preferences::set(key, 1);
    return start();
  }
  // Ends the game as a signal would: what is only in memory or still queued for the disk is lost. Call finishWriting()
  // first to test that something was saved.
  void kill() {
    abandonWrites();
    stopAllTweens();
    for (const Ref<SceneObject>& root : allRoots())
      if (root) root->destroyNow();
    MainController::createGlobals();
    phone().signIn->signOut();
    UIManager::isFirst = UIManager::isInitializeAllInternet = false;
    AdScript::adscriptInit = MainMenuScreenController::GameInside = true;
    Game::gamemode = GameMode::playnow;
    Game::reLoadScene = false;
    Listener::volume = 1;
    setTimeScale(1);
    abandonWrites();  // what objects saved as they were destroyed
    install.restart();
    forgetPlayerNotices();
    clearLog();
  }
  void leave() {
    MainController::SerializedData(false);
    finishWriting();
    kill();
  }

  // Not downloaded: as in the edition that fetches its content. Without a network no trip can then be opened.
  static void setRoutes(DownloadState state) {
    for (const Ref<AssetBundleClass>& package :
         MainController::allAssetManager->object().findAllBelow<AssetBundleClass>())
      if (package->assetType == AssetBundleType::route) package->downloadState = state;
  }
  // A finger on the widget's place, whatever lies there on top.
  static void tap(Ref<SceneObject> widget) {
    layOutNow();
    Vector3 place = widget->find<Rectangle>()->centre();
    pressTouch(0, {place.x, place.y});
    releaseTouch(0);
    runSeconds(0.1f);
  }
  static std::string complaints() {
    std::string all;
    for (const LogLine& line : logLines())
      if (line.severity != Severity::note) all += line.text + "\n";
    return all;
  }
};
