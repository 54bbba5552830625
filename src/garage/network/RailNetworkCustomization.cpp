/*
 * Lets the player listen to a station's announcement voice, choose one and equip it. Opening the
 * page goes through MainOptions to AnnouncementAssignment, which makes one card per pack and
 * selects the equipped one. Selecting a card goes through SubOptions, which stores currentIndex,
 * to AnnouncementSubOption, which fills the side panel. Equipping and the sample both read
 * currentIndex later, so it must be set before the panel is bound. Cards, packs and the saved
 * choice share one index, so the order of the packs has to be the same for all of them.
 */
#include "garage/network/RailNetworkCustomization.h"

#include "content/AnnouncementInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/records/RouteNetworkData.h"
#include "core/start/MainController.h"
#include "garage/GarageTools.h"
#include "garage/network/RailNetworkData.h"
#include "garage/network/RailNetworkScreenController.h"
#include "network/cities/Routeinfo.h"
#include "platform/interface/Tweens.h"
#include "platform/text/Unicode.h"
#include "presentation/sound/TripVolumes.h"
#include "stations/StationAnnouncement.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/CommonPop.h"

using namespace screens;

DESCRIPTION(RailNetworkCustomization, ScreenType, customizeOptions, customizeOptionsBtns, selected, deselected,
            individualOptions, startPos, reachPos, customizationContent, scrollbar, customizationContainer, previewIcon,
            railNetworkAnnouncementScreen, MainOptions)
DESCRIPTION(RailNetworkAnnouncementScreen, ScreenType, railnetworkcustomizationScreenController, annoucementCard,
            listen, loudspeaker, builtInVoice)

namespace {

constexpr float slideTime = 1 / 3.0f;

RailNetworkScreenController& hub() { return *overlay().railNetworkScreenController; }
RailNetworkData& station() { return *hub().railNetworkData; }
Asset<Texture> iconOf(int index) {
  return MainController::announcementInfo->GetThumbnail(announcementPacks()[index]->id);
}
// Each station has its own choice: station 7 uses "SelectedAnnouncement7".
std::string announcementKey() { return "SelectedAnnouncement" + text(station().id); }

// From the record, which trips read and a cloud restore may have changed.
int equippedAnnouncement() {
  const Shared<RouteNetworkDataValue> saved = MainController::routeNetworkData->GetRouteNetworkAvailable(station().id);
  const int index = saved ? saved->announcementSelection : preferences::getInt(announcementKey());
  // Anything outside the list falls back to the first pack: with 5 packs, a saved 5 or -1 gives 0.
  return index > 0 && index < announcementPacks().count() ? index : 0;
}

}  // namespace

// The sub-screen ------------------------------------------------------------------------------------------------------

void RailNetworkCustomization::onOpen() {
  scaleTo(&hub().SubMenuScreens[static_cast<int>(RailNetworkSubScreen::RailNetworkStationScreen)]->object(), 0, 0.1f);
  overlay().showHomeButton(true);
  garage::showMenuBackground(true);
  for (int i = 0; i < customizeOptionsBtns.count(); ++i) {
    // The first option alone reacts to touch; MainOptions fills cards for no other.
    customizeOptionsBtns[i]->interactable = i == 0;
    onTap(customizeOptionsBtns[i], this, [this, i] { MainOptions(i); });
  }
  customizeOptions->setActive(true);
  MainOptions(0);
}

void RailNetworkCustomization::onClose() {
  object().setActive(false);
  // Destroys the cards and stops the scrolling, which would otherwise go on for a page that is
  // closed.
  ClearButton();
  garage::clearDownloads();
}

void RailNetworkCustomization::MainOptions(int index) {
  if (index > 2) return;
  // The cards are made before the slide begins, so the pane moves in already filled.
  if (index == 0) railNetworkAnnouncementScreen->AnnouncementAssignment(0);
  // Put back to the start every time, or a second choice would have no distance left to slide.
  individualOptions->setAnchoredPosition(startPos);
  slideTo(individualOptions, reachPos, slideTime, {.ease = Ease::linear});
  SubSelection(index);
}

void RailNetworkCustomization::SubSelection(int index) {
  for (int i = 0; i < customizeOptionsBtns.count(); ++i) {
    const SceneObject& option = customizeOptionsBtns[i]->object();
    // Relies on the order of the button's children: the picture first, the label second.
    option.child(0)->find<Image>()->texture = i == index ? selected : deselected;
    option.child(1)->find<Label>()->color = i == index ? Color{0, 0, 0, 1} : Color{};
  }
}

void RailNetworkCustomization::SubOptions(int index, int selection) {
  markSelected(individualOptionsBtns, index);
  // Drops what the previous card bound to the panel. This has to come before
  // AnnouncementSubOption, which binds the equip button for the new card.
  customizationContainer->removeListeners();
  // For any other selection the card is marked and the panel is left alone.
  if (selection != 0) return;
  currentIndex = index;
  railNetworkAnnouncementScreen->AnnouncementSubOption(index);
}

void RailNetworkCustomization::ClearButton() {
  destroyCards(individualOptionsBtns);
  scrollMovement.stop();
}

// Announcements -------------------------------------------------------------------------------------------------------

void RailNetworkAnnouncementScreen::AnnouncementAssignment(int selection) {
  const Ref<RailNetworkCustomization> page = railnetworkcustomizationScreenController;
  // The page can be filled again while it is open, so the old cards go first; otherwise the new
  // ones would be appended and card indexes would no longer match the packs.
  page->ClearButton();
  for (int i = 0; i < announcementPacks().count(); ++i)
    page->individualOptionsBtns.add(
        annoucementCard->copyInto(page->customizationContent, announcementPacks()[i]->announcementLanguage, iconOf(i),
                                  [page, i, selection] { page->SubOptions(i, selection); }));
  // Opens on the equipped pack, which also fills the panel before the player has tapped anything.
  page->SubOptions(equippedAnnouncement(), 0);
  // The scroll target is the card's share of the list: index 2 of 5 packs gives 0.4.
  const float share = static_cast<float>(equippedAnnouncement()) / static_cast<float>(announcementPacks().count());
  page->scrollMovement = page->start(garage::scrollTo(page->scrollbar, share));
}

void RailNetworkAnnouncementScreen::AnnouncementSubOption(int index) {
  RailNetworkCustomization& page = *railnetworkcustomizationScreenController;
  CustomizationContainer& panel = *page.customizationContainer;
  const AnnouncementClass& offer = *announcementPacks()[index];
  // Every card's download badge is refreshed on each selection, so a pack that has arrived since
  // the last one loses its badge here.
  for (int i = 0; i < announcementPacks().count(); ++i)
    page.individualOptionsBtns[i]->download->setActive(!garage::isPresent(announcementPacks()[i]->package()));
  markApplied(page.individualOptionsBtns, equippedAnnouncement());
  showPicture(page.previewIcon, iconOf(index));

  panel.describe(station().object().name(), offer.description, MainController::routeInfo->GetThumbnail(station().id));
  panel.subTitle->text = offer.announcementLanguage;
  panel.showPrice(static_cast<float>(offer.object().find<AnnouncementRequirementData>()->creditsValue),
                  station().itemBuyValue,
                  MainController::routeNetworkData->GetAnnouncementStatus(station().id, offer.id));
  panel.DownloadStatus(announcementPacks()[index]->package());
  // Status and equip button are opposites: the equipped pack shows its status, any other can be
  // equipped.
  panel.status->setActive(index == equippedAnnouncement());
  panel.EquipStatus(index != equippedAnnouncement());
  onTap(panel.equip, this, [this] { EquipAnnouncement(); });

  // Silences the sample of the pack shown before.
  loudspeaker->stop();
  listen->object().setActive(garage::isPresent(announcementPacks()[index]->package()));
  // This runs for every card tapped. Without clearing, each visit would add another playSample and
  // one tap would trigger several.
  listen->clicked.removeAll();
  listen->clicked.add(this, &RailNetworkAnnouncementScreen::playSample);
}

void RailNetworkAnnouncementScreen::EquipAnnouncement() {
  RailNetworkCustomization& page = *railnetworkcustomizationScreenController;
  // Record and preference are written in one save because equippedAnnouncement reads the record
  // first and turns to the preference if there is none. They must hold the same index.
  saveTogether([&] {
    MainController::routeNetworkData->AnnouncementSelection(station().id, page.currentIndex);
    preferences::set(announcementKey(), page.currentIndex);
  });
  page.customizationContainer->EquipStatus(false);
  // Moves the mark without rebuilding the cards, as nothing else about them has changed.
  markApplied(page.individualOptionsBtns, page.currentIndex);
  const AnnouncementClass& chosen = *announcementPacks()[page.currentIndex];
  garage::toast(
      translated("STATION ANNOUNCEMENT EQUIPPED"),
      formatText(translated("<b>{0}</b> ANNOUNCEMENT IS APPLIED AT {1}"),
                 {translated(chosen.announcementLanguage), translated(upperCase(nameOf(station().city->stateName)))}));
}

// The sample ----------------------------------------------------------------------------------------------------------

void RailNetworkAnnouncementScreen::playSample() {
  const int index = railnetworkcustomizationScreenController->currentIndex;
  const Ref<AssetBundleClass> package = announcementPacks()[index]->package();
  // English plays from a voice the screen already holds, and a built-in package gives its content
  // at once. Other packs have to be loaded first, and OnDownloadComplete then plays them.
  if (announcementPacks()[index]->audioLanguage == AudioLanguage::English) return speak(builtInVoice);
  if (package->downloadState == DownloadState::built_in) return speak(package->builtInContent());
  AssetBundleDownload& loader = *AssetBundleDownload::instance;
  // Removed before it is added, so tapping again during a load leaves one subscription and the
  // sample starts once.
  loader.downloadResultEvent.remove(this, &RailNetworkAnnouncementScreen::OnDownloadComplete);
  loader.downloadResultEvent.add(this, &RailNetworkAnnouncementScreen::OnDownloadComplete);
  loader.loadFromLocal(package, BundleType::Manual);
}

void RailNetworkAnnouncementScreen::OnDownloadComplete(const DownloadResultDataNew& result) {
  // The event reports other loads too. If the player has moved to another pack meanwhile, the late
  // result no longer matches and is not played. The subscription stays, as the awaited result may
  // still come.
  if (result.id != announcementPacks()[railnetworkcustomizationScreenController->currentIndex]->id) return;
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &RailNetworkAnnouncementScreen::OnDownloadComplete);
  // A failed load ends quietly; the player can tap again, which subscribes anew.
  if (result.success) speak(AssetBundleClass::contentOf(result.asset));
}

void RailNetworkAnnouncementScreen::speak(Ref<SceneObject> voice) {
  const Ref<AnnouncementAudioData> clips = voice ? voice->find<AnnouncementAudioData>() : nullptr;
  // Content without announcement clips leaves the loudspeaker as it is.
  if (!clips) return;
  loudspeaker->clip = clips->_2_yourKindAttention;
  // Read at each start, so a changed slider takes effect with the next sample.
  loudspeaker->volume = effectsSlider();
  loudspeaker->play();
}
