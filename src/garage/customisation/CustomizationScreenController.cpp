/*
 * Runs the three customisation tabs: skins, horns and cab props. Opening connects the tab buttons
 * and enters the first tab; MainOptions then arranges the view, removes the old cards and calls
 * the tab's own screen, for which addCard builds new ones. A tap on a card leads to SubOptions,
 * which marks it, clears the panel's listeners and passes the index to that same screen.
 * customizeEnu names the open tab and has to be none again before the next opening, since
 * MainOptions ignores a tab that is already open.
 */
#include "garage/customisation/CustomizationScreenController.h"

#include "garage/GarageTools.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/customisation/HornCustomizationScreen.h"
#include "garage/customisation/PropsCustomizationScreen.h"
#include "garage/customisation/SkinCustomizationScreen.h"
#include "garage/home/TrainBuilderCommon.h"
#include "garage/shed/TrainBuilderObjectPalcement.h"
#include "platform/motion/Tween.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/CommonPop.h"

using namespace garage;
using namespace screens;

DESCRIPTION(CustomizationScreenController, ScreenType, container, customizeOptions, individualOptions,
            customizeOptionsBtns, selected, deselected, skinContent, buildingEnvi, customizationContainer, audioSource,
            skinCustomizationScreen, hornCustomizationScreen, propsCustomizationScreen, MainOptions,
            CustomizeBackButton)

CustomizationScreenController& garage::tabs() { return *screen().customizationScreenController; }

void CustomizationScreenController::Init() {
  customizeEnu = CustomizeEnu::none;
  container->setActive(false);
}

void CustomizationScreenController::onOpen() {
  screen().trainBuilderCommon->container->setActive(false);
  container->setActive(true);
  if (isInMenu()) overlay().showHomeButton(true);
  buildingEnvi->setActive(true);
  customizationContainer->CustomizationInit();
  showMenuBackground(false);
  for (int i = 0; i < customizeOptionsBtns.count(); ++i) {
    Button& tab = *customizeOptionsBtns[i];
    tab.interactable = i == 0 || isEngine(selectedTrain());  // a coach has only skins
    // The buttons outlast a visit, so without this a tap would sound twice from the second opening
    // on.
    tab.clicked.removeAll();
    tab.clicked.add(this, [this, i] {
      playSound(soundType::selection);
      MainOptions(i);
    });
  }
  for (const Ref<SceneObject>& part : {customizeOptions, individualOptions}) part->setActive(true);
  // Starts at nothing so that MainOptions can grow the row to full size.
  individualOptions->setScale(0);
  MainOptions(0);
}

void CustomizationScreenController::onClose() {
  showMenuBackground(false);
  ClearButton();
  Init();
}

void CustomizationScreenController::CustomizeBackButton() {
  playSound(soundType::goBack);
  ClearButton();
  Init();
}

void CustomizationScreenController::MainOptions(int index) {
  // A tap on the open tab ends here, so its cards are not rebuilt and the chosen option stays.
  if (index < 0 || index > 2 || index == static_cast<int>(customizeEnu)) return;
  customizeEnu = static_cast<CustomizeEnu>(index);
  // Skins are judged on the model in the shed, without the background. Horns and props switch the
  // shed off and, inside the menu, the background on; props hide the model as well, which
  // CustomizationBack later undoes.
  const bool showsModel = customizeEnu == CustomizeEnu::skinScreen;
  screen().showShed(showsModel);
  show(screen().backGround, !showsModel && isInMenu());
  screen().trainBuilderObjectPalcement->showModel(customizeEnu != CustomizeEnu::propsScreen);
  screen().BuildGarageLight(true);
  // The old cards must be gone before the tab's screen adds its own, because addCard numbers a
  // card by the length of the list and leftovers would shift the indexes.
  ClearButton();
  if (customizeEnu == CustomizeEnu::skinScreen) skinCustomizationScreen->SkinAssignment(index);
  if (customizeEnu == CustomizeEnu::hornScreen) hornCustomizationScreen->HornAssignMent(index);
  if (customizeEnu == CustomizeEnu::propsScreen) propsCustomizationScreen->PropsAssignment(index);
  scaleTo(individualOptions, 1, 0.1f);
  SubSelection(index);
}

void CustomizationScreenController::SubSelection(int index) {
  // The picture of each tab button has to be its first child.
  for (int i = 0; i < customizeOptionsBtns.count(); ++i)
    customizeOptionsBtns[i]->object().child(0)->find<Image>()->texture = i == index ? selected : deselected;
}

// Chooses card `index` of tab `selection`. The previous option's listeners and pictures go first,
// so that the tab's screen can set its own. With a selection outside 0 to 2 the cleanup still
// happens, but currentIndex keeps its value.
void CustomizationScreenController::SubOptions(int index, int selection, bool /*isManual*/) {
  selectionIndex = selection;
  markSelected(individualOptionsBtns, index);
  customizationContainer->removeListeners();
  customizationContainer->CanvasRemove();
  if (selection < 0 || selection > 2) return;
  currentIndex = index;
  if (selection == 0) skinCustomizationScreen->SkinSubOption(index);
  if (selection == 1) hornCustomizationScreen->HornSubOption(index);
  if (selection == 2) propsCustomizationScreen->PropsSelectionSubOption(index);
}

void CustomizationScreenController::ClearButton() {
  destroyCards(individualOptionsBtns);
  // Moves the row back to its start, as the old scroll offset need not suit the next set of cards.
  skinContent->find<Rectangle>()->setAnchoredX(0);
}

Ref<CustomizeOptionCard> CustomizationScreenController::addCard(const CustomizeOptionCard& sample,
                                                                const std::string& name, Asset<Texture> icon,
                                                                int selection) {
  // Taken before the card is added, so the first card gets 0 and the third 2; the tap handler
  // keeps a copy of that number.
  const int index = individualOptionsBtns.count();
  individualOptionsBtns.add(sample.copyInto(skinContent, translated(name), icon,
                                            [this, index, selection] { SubOptions(index, selection, false); }));
  return individualOptionsBtns.back();
}

// An index of 1 stands for equipped and lets the badge grow from nothing; any other value hides
// it.
void CustomizationScreenController::StatusUpdates(int index) {
  const Ref<SceneObject> badge = customizationContainer->status;
  badge->setActive(index == 1);
  badge->setScale(0);
  if (index == 1) scaleTo(badge, 1, 0.3f);
}

// Replaces the listener, so calling it again for the same option still equips once per tap. The
// button and the badge exclude each other: an equipped option shows the badge, any other the
// button.
void CustomizationScreenController::offerEquip(bool isEquipped, std::function<void()> equip) {
  customizationContainer->equip->clicked.removeAll();
  customizationContainer->equip->clicked.add(this, std::move(equip));
  customizationContainer->EquipStatus(!isEquipped);
  StatusUpdates(isEquipped ? 1 : 0);
}
