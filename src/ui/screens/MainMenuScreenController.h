// The main menu: tiles that open the other screens, the featured season, and the sign-in. Back asks whether to quit.
#pragma once

#include "ui/ScreenType.h"
#include "ui/widgets/EditableButton.h"

class LobbySampleCard;

// The parts of a tile.
class MainMenuCardClass : public Component {
 public:
  Ref<Image> bg, icon;
  Ref<Label> text;

  DESCRIBED(MainMenuCardClass)
};

class MainMenuScreenController : public ScreenType {
 public:
  static inline bool GameInside = true;  // this run has not been counted yet

  Asset<Texture> exitIcon;
  Ref<EditableButton> signIn;
  Ref<SceneObject> signInObj;
  Ref<SceneObject> storyMode, challengeMode;  // the second joins the first once every story level is done
  Ref<LobbySampleCard> featured;
  int screenIndex = 0;  // the ScreenNames value of the last tile pressed

  void onOpen() override;
  void onBackButtonPressed() override;

  // For the tiles.
  void ButtonClicked(int screen);
  void OpenScreen();
  void ChooseLanguage();

  void StoryModeUpdate();  // fills the featured card
  void RestoredSaveLoadData();
  void SignInStatus(int status);  // 0: signed in

  DESCRIBED(MainMenuScreenController)

 protected:
  void onStart() override;

 private:
  void arrangeTopBar();
  void offerSignIn();
  void countRun();
};
