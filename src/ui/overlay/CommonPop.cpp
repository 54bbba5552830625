/*
 * Runs the layer shared by the menu screens. Init registers it and looks up the screens it works
 * with, so the menu's list must be filled by then. After that it serves on request: toasts, flying
 * rewards and shortfall dialogs, navigation and highlights in the top bar, and the back key for
 * whatever lies above the screen. Dialogs go through AlertWindow, and changes of screen through
 * the menu's ShowScreen.
 */
#include "ui/overlay/CommonPop.h"

#include "content/delivery/AssetInstaller.h"
#include "core/loading/DownloadLoadingItem.h"
#include "core/records/RouteNetworkData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/utilities/Panels.h"
#include "core/wallet/bdtCLS.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/network/RailNetworkData.h"
#include "garage/network/RailNetworkScreenController.h"
#include "platform/interface/Input.h"
#include "platform/interface/Tweens.h"
#include "store/packs/StoreScreenController.h"
#include "store/pass/SeasonPassData.h"
#include "trip/messages/MessageCard.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/options/OptionsScreenController.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/FlyAnimation.h"
#include "ui/widgets/Rotate.h"

using namespace screens;

DESCRIPTION(CommonPop, ScreenType, commonPopCanvas, topBar, backParent, topBarCanvasGroup, gemValue, rupees, ticket,
            gemValueTm, rupeesTm, nextB, backB, mechanism, settingsBtn, homeBtn, _trainBuilder, _railNetwork,
            downloadLoadingItem, menuLoader, menuLoaderSpinner, itemUnlock, itemUnlockCard, _flyAnimation,
            ButtonClickedTopBar)

namespace {

template <class Screen>
Ref<Screen> screenNamed(ScreenNames name) {
  // The list is indexed by the enum's value, so its order must follow ScreenNames.
  return menu().MenuScreens[static_cast<int>(name)].as<Screen>();
}

// Empty while there is no garage controller, so callers pass on an empty reference in that case.
Ref<CanvasGroup> blueprintPanel() {
  Ref<TrainBuilderScreenController> garage = TrainBuilderScreenController::_trainBuilderScreenController;
  return garage ? garage->blueprintPanel() : nullptr;
}

// The title is a key and is translated here, but the body must come translated, since CashRequired
// puts figures into it. The empty action text hides the confirm button and leaves only OKAY.
void tellShortfall(const std::string& title, const std::string& body) {
  AlertWindow::_instance->SetDetails(translated(title), body, nullptr, "", translated("OKAY"), true);
}

}  // namespace

void CommonPop::Init() {
  panels::showAtOnce(menuLoader, false);
  menuLoaderSpinner->setEnabled(false);
  _commonPopController = this;
  _storescreenController = screenNamed<StoreScreenController>(ScreenNames::Store);
  railNetworkScreenController = screenNamed<RailNetworkScreenController>(ScreenNames::railNetwork);
  menu().optionsScreenController = screenNamed<OptionsScreenController>(ScreenNames::Setting);
}

void CommonPop::onStart() { start(showTopBar()); }

Sequence CommonPop::showTopBar() {
  co_await nextFrame;
  commonPopCanvas = object().find<Canvas>();
  fade(topBarCanvasGroup, 1, fadeTime);
}

void CommonPop::onFrame() {
  if (keyWentDown(Key('q'))) ShowUnlockMessage("NEW ENGINE UNLOCKED", "<b>WAP 4</b> IS READY TO USE");
}

// Telling the player --------------------------------------------------------------------------------------------------

void CommonPop::SetLoadStatus(bool state) {
  menuLoaderSpinner->setEnabled(state);
  panels::show(menuLoader, state, 0.01f);
}

// A second toast reuses the same card, so the timer of the first must not survive. If a toast of
// 1.5 s is replaced after 1 s, the old timer would hide the new one half a second later.
void CommonPop::ShowUnlockMessage(const std::string& header, const std::string& body, float shownSeconds) {
  fade(itemUnlock, 1, 0.1f);
  itemUnlockCard->header->text = header;
  itemUnlockCard->messageText->text = body;
  itemUnlockCard->scoreText->text = "";
  start(itemUnlockCard->displaySpecialMessageForMenu(true));
  toastEnd.stop();  // of the toast that this one replaces
  toastEnd = after(shownSeconds, this, [this] { fade(itemUnlock, 0, 0.1f); });
}

// Cancels the pending fade as well, so it cannot run after the toast has been hidden.
void CommonPop::HideUnlockMessage() {
  toastEnd.stop();
  panels::showAtOnce(itemUnlock, false);
}

void CommonPop::FlyAnimation(Asset<Texture> icon, int count, Vector3 spawnPos, Ref<SceneObject> transform,
                             std::function<void()> action) {
  // The result is cut to a whole number before doubling, so the number of icons is even: a count
  // of 500 maps to about 8.49, becomes 8 and gives 16.
  int icons = 2 * truncated(remap(static_cast<float>(count), 1, 1000, 2, 15));
  // Init must run before the flight: it fills the pool, places the icons at the spawn point and
  // drops what an earlier flight left running.
  _flyAnimation->Init(icon, icons, {spawnPos.x, spawnPos.y});
  // The action goes in as the last callback, which runs at the end of the sequence. The two empty
  // ones would run at take-off and when icon 0 arrives.
  start(_flyAnimation->FlyToLocation(transform, nullptr, nullptr, std::move(action)));
}

void CommonPop::GemsRequired() { tellShortfall("INSUFFICIENT GEMS", translated("PLAY MORE TO GET MORE GEMS")); }
void CommonPop::CashRequired(int price) {
  const std::string figures =
      formatText(translated("Coins needed: {0}. You have {1}."), {text(price), text(MainController::bdt->GetCT())});
  // Coins still waiting in the season pass are worth more to the player than the advice to play
  // on, so a gift above 0 replaces that line.
  const int gift = MainController::seasonPassData->waitingCoins();
  const std::string advice =
      gift > 0
          ? formatText(translated("A gift of {0} coins waits for you in the menu: “Your welcome gift”."), {text(gift)})
          : translated("PLAY MORE TO GET MORE CASH");
  tellShortfall("INSUFFICIENT CASH", figures + "<br>" + advice);
}

// The top bar ---------------------------------------------------------------------------------------------------------

void CommonPop::ButtonClickedTopBar(ScreenNames _screenNames, float _scrollValue) {
  // Opens a screen for callers that are not navigation buttons. It makes the same download and
  // current-screen checks, but touches neither the highlight nor the recorded area.
  if (MainController::assetInstaller->downloadstate == AssetDownloadState::Downloading) return;
  if (_screenNames == menu()._currentScreenNames) return;
  ClosePremiumPackMenu();
  show(nextB->canvasGroup, false);
  menu().scrollValue = _scrollValue;
  menu().ShowScreen(_screenNames);
}

void CommonPop::ClosePremiumPackMenu() {
  // Acts only while the store is the current screen, so callers must use it before they switch
  // screens.
  if (menu()._currentScreenNames != ScreenNames::Store || !_storescreenController) return;
  Ref<PremiumPackController> pack = _storescreenController->premiumPackController;
  if (pack->container->isActive()) start(pack->CloseScreen());
}

// The two buttons trade places by scale alone; both objects stay active.
void CommonPop::showHomeButton(bool shown) {
  scaleTo(&homeBtn->object(), shown ? 1 : 0, 0.01f);
  scaleTo(&settingsBtn->object(), shown ? 0 : 1, 0.01f);
}

void CommonPop::SelectionChanges(ButtonType _buttonType) {
  // Runs through all the buttons, so the previous highlight goes out in the same pass. A kind that
  // no button carries clears them all.
  for (int i = 0; i < mechanism.count(); ++i)
    SelectionStatus(mechanism[i]->buttonType == _buttonType && mechanism[i]->isSelectionOn, i);
}

// The index must lie within mechanism. Mask, shadow and picture are optional, as not every button
// has them.
void CommonPop::SelectionStatus(bool isSelection, int index) {
  const ButtonAddListenerMechanism& button = *mechanism[index];
  if (button.mask) button.mask->setActive(!isSelection);
  if (button.shadow) button.shadow->setActive(!isSelection);
  if (button.selectionItem) button.selectionItem->texture = isSelection ? button.selection : button.unselection;
}

void CommonPop::ShowGarageNotification(bool shown) {
  if (_trainBuilder && _trainBuilder->_notificationDot) _trainBuilder->_notificationDot->setActive(shown);
}

void CommonPop::RailNetworkNotification(Ref<RailNetworkData> railNetworkData) {
  Ref<SceneObject> dot = _railNetwork ? _railNetwork->_notificationDot : nullptr;
  // A dot that is already lit is left alone, so this call can light it but never put it out. Once
  // the network has been seen, it does nothing.
  if (!dot || dot->isActive() || RailNetworkScreenController::hasBeenSeen()) return;
  dot->setActive(MainController::routeNetworkData->IsBought(railNetworkData));
}

void CommonPop::Enable_Disable(Ref<EditableButton> _selectionbg, float range) {
  if (_selectionbg->icon) _selectionbg->icon->color.a = range;
  // The text turns black only at exactly 1, and any other value gives white. The same number is
  // the icon's alpha, so 0 hides the icon completely.
  if (_selectionbg->value) _selectionbg->value->color = range == 1 ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1};
}

// The back key --------------------------------------------------------------------------------------------------------

bool CommonPop::IsBackAvailable() const { return !AlertWindow::_instance->isOpen() && !isShown(blueprintPanel()); }

// Meant for when IsBackAvailable is false. With no dialog open it takes the blueprint panel to be
// what is in the way. Closing the dialog here also drops its confirm action, as cancelling does.
void CommonPop::BackCalled() {
  if (AlertWindow::_instance->isOpen())
    AlertWindow::_instance->CloseDialogueBox(true);
  else
    show(blueprintPanel(), false);
}
