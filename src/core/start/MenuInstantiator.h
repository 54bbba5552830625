// Sets the game up in the first scene, a step a frame: the loading overlay, the catalogues, and what a new version of
// the game's content has outdated. Then it opens the menu.
#pragma once

#include "platform/platform.h"

class LanguageSelection;
class MainController;

class MenuInstantiator : public Component {
 public:
  static inline Ref<MainController> mainController;
  static inline Ref<SceneObject> mainCanvas;
  static inline Ref<LanguageSelection> language;
  static inline int isVersionChanged = 0;  // what the stored version asks to remove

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
