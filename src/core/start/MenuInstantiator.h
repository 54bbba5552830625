// Sets the game up in the first scene, one step per frame: the loading overlay, the catalogues, and removal of content
// that a new version has outdated. Then opens the menu.
#pragma once

#include "platform/platform.h"

class LanguageSelection;
class MainController;

class MenuInstantiator : public Component {
 public:
  static inline Ref<MainController> mainController;
  static inline Ref<SceneObject> mainCanvas;
  static inline Ref<LanguageSelection> language;
  static inline int isVersionChanged = 0;  // what the stored version requires to be removed

  Ref<SceneObject> tempInfo;

  void initiate();
  Sequence loadInfos();

  DESCRIBED(MenuInstantiator)

 protected:
  void onStart() override;

 private:
  Sequence setUp();
  void prepareContent();
  static void chooseMigration();
  static void removeOutdatedPackages(int migration);
};
