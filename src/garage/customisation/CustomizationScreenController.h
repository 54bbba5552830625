// The sub-screen in which the selected train is dressed. It switches between three tabs, whose controllers make the
// cards and fill the panel.
//
// A choice is kept twice, and saved as one: in BuilderData for trips, and in the preferences for these screens.
#pragma once

#include "garage/customisation/CustomizationContainer.h"
#include "ui/ScreenType.h"

class HornCustomizationScreen;
class PropsCustomizationScreen;
class SkinCustomizationScreen;

ENUM(CustomizeEnu, skinScreen, hornScreen, propsScreen, none)

class CustomizationScreenController : public ScreenType {
 public:
  Ref<SceneObject> container;
  Ref<SceneObject> customizeOptions, individualOptions;  // the tab bar, and the card list
  List<Ref<Button>> customizeOptionsBtns;                // by CustomizeEnu; child 0 of each is its background
  Asset<Texture> selected, deselected;                   // for those backgrounds
  Ref<SceneObject> skinContent;                          // the parent of every tab's cards
  Ref<SceneObject> buildingEnvi;
  Ref<CustomizationContainer> customizationContainer;
  Ref<SoundSource> audioSource;  // for the horns
  Ref<SkinCustomizationScreen> skinCustomizationScreen;
  Ref<HornCustomizationScreen> hornCustomizationScreen;
  Ref<PropsCustomizationScreen> propsCustomizationScreen;

  CustomizeEnu customizeEnu = CustomizeEnu::none;  // the open tab
  OptionCards individualOptionsBtns;
  int currentIndex = 0, selectionIndex = 0;  // the selected card, and its tab

  void Init() override;
  void onOpen() override;
  void onClose() override;
  void onBackButtonPressed() override { CustomizeBackButton(); }

  void MainOptions(int index);                               // opens a tab
  void SubOptions(int index, int selection, bool isManual);  // selects a card of tab `selection`
  void CustomizeBackButton();

  // For the tabs
  void ClearButton();
  Ref<CustomizeOptionCard> addCard(const CustomizeOptionCard& sample, const std::string& name, Asset<Texture> icon,
                                   int selection);
  void StatusUpdates(int index);  // 1 shows the "equipped" badge; anything else hides it
  void offerEquip(bool isEquipped, std::function<void()> equip);  // shows either the badge or the button

  DESCRIBED(CustomizationScreenController)

 private:
  void SubSelection(int index);
};

namespace garage {

CustomizationScreenController& tabs();

}  // namespace garage
