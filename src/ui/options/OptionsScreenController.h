// The options: five tabs over five pages, each of which edits a part of OptionsData.
//   OptionsGamePlayScreenController      levers, sensitivity, speed unit
//   OptionsGraphicScreenController       quality level, shadows, rail traffic
//   OptionsStoreScreenController         the account: sign-in, backup and privacy
//   OptionAudioManagerScreenController   six volumes
//   OptionsLanguageScreenController
// Quality, menu volume and language apply at once. All else is read by the trip when it starts.
#pragma once

#include "core/records/OptionsData.h"
#include "ui/ScreenType.h"
#include "ui/widgets/EditableButton.h"

ENUM(OptionsSubScreenNames, Gameplay, Store, language, Graphics)  // the game does not use it

class OptionsScreenController : public ScreenType {
 public:
  List<Ref<ScreenType>> SubMenuScreens;  // in the order above
  List<Ref<Button>> Options;             // their tabs
  List<Asset<Texture>> settingTab;       // a tab's picture: normal, chosen
  Ref<ScreenType> currentSubScreen, previousSubScreen;
  OptionsData optionData;  // never saved; only remembers the last tab

  // Gives a new player the defaults and applies the settings. Runs when the menu starts up, and at every opening.
  void Init() override;
  void onOpen() override;
  void onClose() override { save(); }
  void onBackButtonPressed() override;

  void ButtonClicked(int tab);
  void ShowSubScreen(int index) { start(ShowSubScreenRoutine(index)); }

  static void save();

  DESCRIBED(OptionsScreenController)

 protected:
  void onQuit() override { save(); }
  void onBackground(bool away) override;

 private:
  Sequence ShowSubScreenRoutine(int index);
};

// A page is shown and hidden with its object.
class OptionsPage : public ScreenType {
 public:
  void onOpen() override;  // runs Init again
  void onClose() override { object().setActive(false); }

  DESCRIBED(OptionsPage)

 protected:
  static void highlight(const List<Ref<EditableButton>>& buttons, int chosen);
};

class OptionsLanguageScreenController : public OptionsPage {
 public:
  List<Ref<EditableButton>> languages;  // by OptionsData::language

  void Init() override;

  DESCRIBED(OptionsLanguageScreenController)
};
