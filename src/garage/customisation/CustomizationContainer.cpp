/*
 * Builds and marks the cards of the options, and fills the panel that shows the selected one. A
 * caller first describes the option, which resets much of the panel, and then adds its price and
 * the buttons that apply. Downloads started here go through the shared installer queue, and a new
 * one is refused while another is running. The panel also works without a customisation
 * controller, as on the rail-network screen.
 */
#include "garage/customisation/CustomizationContainer.h"

#include "content/delivery/AssetInstaller.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/utilities/Panels.h"
#include "core/wallet/RDataTVQ.h"
#include "garage/GarageTools.h"
#include "garage/customisation/CustomizationScreenController.h"
#include "garage/customisation/HornCustomizationScreen.h"
#include "garage/customisation/PropsCustomizationScreen.h"
#include "garage/home/TrainBuilderCommon.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"

using namespace garage;
using namespace screens;

DESCRIPTION(CustomizeOptionCard, Component, button, objName, objIcon, locked, selected, download, bulited)
DESCRIPTION(CustomizationContainer, Component, title, subTitle, subTitleType, description, Icon, iconItem, gemsValue,
            _buyIcon, buyIcon, status, unlock, download, preview, equip, equipCanvas, unlockCanvas, downloadCanvas,
            customizationScreenController)

namespace {

// What goes, goes faster than what comes, so that two buttons in one place don't show through each other.
void fadeWidget(const Ref<CanvasGroup>& group, bool shown) { panels::show(group, shown, shown ? fadeTime : 0.1f); }

}  // namespace

// Cards ---------------------------------------------------------------------------------------------------------------

Ref<CustomizeOptionCard> CustomizeOptionCard::copyInto(Ref<SceneObject> parent, const std::string& name,
                                                       Asset<Texture> icon, std::function<void()> onTapped) const {
  // The whole template object is copied and the rest works on the copy, so the template keeps its
  // own marks and can serve for further cards.
  const Ref<CustomizeOptionCard> card = object().copy(parent)->find<CustomizeOptionCard>();
  card->objName->text = name;
  showPicture(card->objIcon, icon);
  for (const Ref<SceneObject>& mark : {card->locked, card->selected, card->download}) mark->setActive(false);
  card->AppliedStatus(false);
  onTap(card->button, card.get(), std::move(onTapped));
  return card;
}

void CustomizeOptionCard::AppliedStatus(bool show) { fadeWidget(bulited, show); }

void CustomizeOptionCard::DownloadStatus(Train record) { DownloadingScreenDetails::startDownload(record); }

// At most one card ends up marked; an index outside the list, such as -1, clears the mark from
// each of them.
void markSelected(const OptionCards& cards, int index) {
  for (int i = 0; i < cards.count(); ++i) cards[i]->selected->setActive(i == index);
}

void markApplied(const OptionCards& cards, int index) {
  for (int i = 0; i < cards.count(); ++i) cards[i]->AppliedStatus(i == index);
}

void destroyCards(OptionCards& cards) {
  // The caller's list is emptied before the loop starts, so it holds no card that is being
  // destroyed. Switching a card off first takes it out of sight whenever its destruction takes
  // effect.
  for (const Ref<CustomizeOptionCard>& card : std::exchange(cards, {})) {
    card->object().setActive(false);
    card->object().destroy();
  }
}

// The panel -----------------------------------------------------------------------------------------------------------

void CustomizationContainer::CustomizationInit() {
  const Train train = selectedTrain();
  const Ref<EngineClass> engine = train->object().find<EngineClass>();
  subTitle->text = nameInCapitals(train);
  // A coach has no EngineClass, so its line is built with an empty job name.
  subTitleType->text = kindLine(train, engine ? nameOf(engine->jobType) : "");
  showPicture(iconItem, pictureOf(train));
}

// Resets the preview button, the badge, the download and the unlock button left by the previous
// option. Call it before DownloadStatus or UnlockStatus, or it hides what they have just shown.
// The equip button is not touched, so the caller has to set that itself.
void CustomizationContainer::describe(const std::string& name, const std::string& about, Asset<Texture> picture) {
  title->text = translated(name);
  description->text = translated(about);
  showPicture(Icon, picture);
  preview->object().setActive(false);
  status->setActive(false);
  DissloveDownload();
  UnlockStatus(false);
}

void CustomizationContainer::showPrice(float credits, ItemBuyValue currency, bool isOwned) {
  gemsValue->text = text(truncated(MainController::rDataTVQ->ReturnTypeBasedMoney(credits, currency)));
  // The list needs a texture for each currency in use, in the order of the enum; the index is not
  // checked.
  _buyIcon->texture = buyIcon[static_cast<int>(currency)];
  gemsValue->object().parent()->setActive(!isOwned);
}

// Listeners left from the previous option would fire along with those of the next. The download
// button is not among these three, as DownloadStatus sets its tap itself.
void CustomizationContainer::removeListeners() {
  for (const Ref<Button>& button : {preview, unlock, equip}) button->clicked.removeAll();
}

void CustomizationContainer::EquipStatus(bool show) { fadeWidget(equipCanvas, show); }
void CustomizationContainer::UnlockStatus(bool show) { fadeWidget(unlockCanvas, show); }
void CustomizationContainer::DissloveDownload() { fadeWidget(downloadCanvas, false); }
void CustomizationContainer::CanvasEnable(Ref<CanvasGroup> group) { fadeWidget(group, true); }

void CustomizationContainer::CanvasRemove() {
  // Without a controller there are no horn or prop tabs whose pictures could be hidden.
  if (!customizationScreenController) return;
  show(customizationScreenController->hornCustomizationScreen->hornCanvasGroup, false);
  show(customizationScreenController->propsCustomizationScreen->propsCanvas, false);
}

bool CustomizationContainer::IsDownloaded(Ref<AssetBundleClass> package) { return isPresent(package); }

// If the package is present or a download is running, the button stays as describe left it,
// hidden. The tap keeps its own reference to the package, since it fires long after this call.
void CustomizationContainer::DownloadStatus(Ref<AssetBundleClass> package) {
  if (isDownloading() || IsDownloaded(package)) return;
  fadeWidget(downloadCanvas, true);
  onTap(download, this, [package] { DownloadFunCalled(package); });
}

void CustomizationContainer::DownloadFunCalled(Ref<AssetBundleClass> package) {
  // Asked again at the tap, because another download may have begun since the button was shown.
  if (isDownloading()) return;
  AssetInstaller& queue = *MainController::assetInstaller;
  // Leftovers are cleared before the package joins the queue, and the installation starts last,
  // once the package and the parent screen are set.
  clearDownloads();
  queue.IsAddedAsset(package);
  queue.AssignDownloadParent(menu()._currentScreenNames);
  queue.Install_Asset();
}
