// Works the garage and the rail-network screen of a running game by touches. Every step raises an Error when the player
// could not take it.
#pragma once

#include "content/AllAssetManager.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "freedrive/FreeDriveMenus.h"
#include "garage/GarageTools.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/customisation/CustomizationScreenController.h"
#include "garage/home/TrainBuilderCommon.h"
#include "garage/home/TrainBuilderHomeSelection.h"
#include "garage/home/TrainBuilderSelection.h"
#include "garage/network/RailNetworkCustomization.h"
#include "garage/network/RailNetworkData.h"
#include "garage/network/RailNetworkScreenController.h"
#include "garage/shed/TrainBuilderObjectPalcement.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/interface/ScrollView.h"
#include "trip/messages/MessageCard.h"
#include "ui/overlay/AlertWindow.h"

// Everything is static and holds no state: each accessor asks the running game's controllers anew,
// so a reference is best fetched again after a change of screen rather than kept. The screen
// concerned has to be open before its methods are used.
struct GarageMenus : FreeDriveMenus {
  static constexpr int wap4 = 101, wap7 = 102, blueCoach = 201;  // a new player owns these

  static int engines() { return MainController::engineBuilderData.count(); }
  static int coaches() { return MainController::coachBuilderData.count() - 1; }  // the trial rake is not offered

  // The garage ------------------------------------------------------------------------------------
  static void openGarage() { tap(MainController::mainMenuScreenController->object().child("tiles/row/garage")); }
  // Taps the train's card, and waits until the model has grown and the customise card has come.
  static void openTrain(int id) {
    // The card may lie outside the visible part of the list, so the list is scrolled until it can
    // be touched.
    tapInList(cardOf(id).object(), *selection().scrollView);
    waitForModel();
  }
  static void waitForModel() {
    // The flag is set while the model is still coming, so the tap has to have set it before this
    // is called. The fixed time after it is for the card.
    runUntil([] { return !turntable().isEngineDisplay; });
    runSeconds(0.6f);
  }
  static void customise(CustomizeEnu tab) {
    // Only when the options are closed, so a test can go from tab to tab without tapping the
    // customise card again. The tab's number is the index of its button, so the enum and the
    // buttons must keep the same order.
    if (!options().container->isActive()) tap(panel().customize);
    tap(options().customizeOptionsBtns[static_cast<int>(tab)]);
  }
  static void selectOption(int index) { selectCard(*options().individualOptionsBtns[index]); }
  // The three steps depend on each other: the index counts within the tab that is open, and the
  // equip button acts on the card selected last.
  static void equipOption(CustomizeEnu tab, int index) {
    customise(tab);
    selectOption(index);
    tap(options().customizationContainer->equip);
  }
  // The back key, once nothing moves any more.
  static void goBack() {
    runUntil([] { return !isAnythingTweening(); });
    pressBack();
  }

  static TrainBuilderSelection& selection() { return *garage::screen().trainBuilderSelection; }
  // The id is not a position: ReturnCardIndex() turns one such as 101 into the place in the list,
  // so the id has to belong to a card there.
  static TrainSelectionCard& cardOf(int id) { return *selection().cardList[selection().ReturnCardIndex(id)]; }
  static TrainBuilderCommon& panel() { return *garage::screen().trainBuilderCommon; }
  static TrainBuilderObjectPalcement& turntable() { return *garage::screen().trainBuilderObjectPalcement; }
  static CustomizationScreenController& options() { return *garage::screen().customizationScreenController; }

  // The rail network ------------------------------------------------------------------------------
  static void openNetwork() { tap(MainController::mainMenuScreenController->object().child("shortcuts/network")); }
  static void selectStation(const std::string& name) {
    runSeconds(0.3f);
    // Two lists run side by side: the data at i belongs to the card at i. The name is compared
    // with the data's object, but the tap goes to the card, and the first match ends the search.
    for (int i = 0; i < stations().railNetworks.count(); ++i)
      if (stations().railNetworkDatas[i]->object().name() == name)
        return tapInList(stations().railNetworks[i]->object(), *stations().contentParent->findAbove<ScrollView>());
    throw Error(name + " is not listed");
  }
  static void selectAnnouncement(int index) {
    // Opens the announcements only when they are hidden, so that several can be chosen one after
    // another.
    if (!announcements().object().isActive()) tap(stations().customization);
    selectCard(*announcements().individualOptionsBtns[index]);
  }

  static RailNetworkScreenController& network() { return *overlay().railNetworkScreenController; }
  // The station screen is found by its position among the sub-menus, so a change in their order
  // has to be followed here.
  static RailNetworkStationScreen& stations() { return *network().SubMenuScreens[1].as<RailNetworkStationScreen>(); }
  static RailNetworkCustomization& announcements() { return *network().railNetworkCustomization; }

  // The player's things ---------------------------------------------------------------------------
  static garage::Train train(int id) {
    return MainController::allAssetManager->GetAssetFromID(id)->object().find<TrainBuilderRequirements>();
  }
  static void own(int id) {
    // A train is owned through its blueprints, so this grants the full number that it requires,
    // cut to a whole number.
    MainController::builderData->SetBluePrintValueManual(id, truncated(train(id)->totalBlueprint), 0);
  }
  static void wear(int id, float condition) {
    // Gives every serviceable part the same condition. The engine info is refreshed once after the
    // loop, so that it takes in all of them.
    for (const ServicingRequirement& item : train(id)->servicingData)
      MainController::builderData->SetAfterServicingData(id, condition, item);
    MainController::engineInfo->FeedRealTimeData();
  }
  static int coins() { return MainController::bdt->GetCT(); }
  // Credits only the difference: with 500 coins and a wish for 200 it books -300. Going through
  // the wallet keeps to the game's own way of changing the balance.
  static void setCoins(int amount) { MainController::playerDetails->Credit_System(amount - coins(), 0, 0, 0, true); }

  static CommonPop& overlay() { return *CommonPop::_commonPopController; }
  static std::string toastText() {
    return overlay().itemUnlockCard->header->text + ": " + overlay().itemUnlockCard->messageText->text;
  }
  // One matching part is enough. Among::all widens the search to all the parts below the model,
  // and a material without a texture is passed over before its path is read.
  static bool isFestive(const SceneObject& model) {
    for (const Ref<MeshRenderer>& part : model.findAllBelow<MeshRenderer>(Among::all))
      for (const Asset<Material>& material : part->materials)
        if (material->texture() && material->texture()->path.ends_with("new_year.png")) return true;
    return false;
  }

 private:
  // Finds the list from the card itself, so it serves the paint options and the announcements
  // alike.
  static void selectCard(CustomizeOptionCard& card) {
    tapInList(card.object(), *card.object().findAbove<ScrollView>());
  }
  static void tapInList(SceneObject& card, ScrollView& list) {
    // Goes through the list in steps of a fortieth, from 0 to 1 on both axes, so it works for
    // lists that scroll either way: at i = 10 the position is 0.25, 0.25. A card that can be
    // touched already leaves the list where it is. The tap follows in any case, so a card that was
    // never reached fails there.
    constexpr int stops = 40;
    for (int i = 0; i <= stops && !isReachable(card); ++i) list.setPosition(Vector2{1, 1} * (float(i) / stops));
    tap(Ref<SceneObject>(card));
  }
};
