/*
 * Runs the rail-network hub and its list of stations. The hub shows one sub-screen at a time
 * through ShowSubScreen, which closes the one before it. The list builds a header for each state
 * that has stations and a card for each station, with railNetworks and railNetworkDatas filled in
 * step, so that one number finds both the card and its station. ButtonClicked handles a tap as
 * well as the selection restored on opening; it hands the station to the hub and stores the choice
 * in the preferences.
 */
#include "garage/network/RailNetworkScreenController.h"

#include "core/records/RouteNetworkData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/wallet/RDataTVQ.h"
#include "garage/GarageTools.h"
#include "garage/network/RailNetworkCustomization.h"
#include "garage/network/RailNetworkData.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "platform/motion/Tween.h"
#include "platform/text/Unicode.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"

using namespace screens;

DESCRIPTION(RailNetworkData, Component, id, _priorityType, isAvailable, itemBuyValue)
DESCRIPTION(RailNetworkScreenController, ScreenType, SubMenuScreens, railNetworkCustomization, ButtonClicked)
DESCRIPTION(RailNetworkSampleCard, Component, stateName, stationCard, bg, selection)
DESCRIPTION(RailNetworkStationScreen, ScreenType, cityTitle, cityDescription, stationCardTitle, cityIcon,
            railNetworkBgIcon, customization, contentParent, Vscrollbar, railNetworkSampleCard, headerSampleCard)

namespace {

// The card's number counts through the whole list, not within its state. The presence of cardKey
// also serves as the sign that the list has been opened, which hasBeenSeen reads.
constexpr const char *cardKey = "RailNetworkSelection", *stateKey = "NetworkSelection";

// Underscores are replaced last, because the key given to the translation must still contain them.
std::string stateTitle(StateName state) { return replaced(upperCase(translated(upperCase(nameOf(state)))), "_", " "); }

}  // namespace

// The city is looked for on the same object; without one, id stays 0.
void RailNetworkData::onCreated() {
  city = object().find<CityClass>();
  if (city) id = city->stationid;
}

// The hub -------------------------------------------------------------------------------------------------------------

bool RailNetworkScreenController::hasBeenSeen() { return preferences::has(cardKey); }

void RailNetworkScreenController::onOpen() {
  garage::showMenuBackground(true);
  RewardSystem::GetAllDataBasedOnCredits();
  // All sub-screens are switched off first, since ShowSubScreen switches on only the one it is
  // asked for.
  for (const Ref<ScreenType>& subScreen : SubMenuScreens) subScreen->object().setActive(false);
  object().setActive(true);
  ShowSubScreen(RailNetworkSubScreen::RailNetworkStationScreen);
}

void RailNetworkScreenController::onClose() {
  if (currentSubScreen) currentSubScreen->onClose();
}

// The enum's value is the index into SubMenuScreens, so the list must follow the enum's order and
// have no empty entry for a value in use. Only the first call has no previous sub-screen to close.
// The fields are set before onOpen runs, so the new sub-screen already finds itself as the current
// one.
void RailNetworkScreenController::ShowSubScreen(RailNetworkSubScreen subScreen) {
  networkSubScreen = subScreen;
  previousSubScreen = std::exchange(currentSubScreen, SubMenuScreens[static_cast<int>(subScreen)]);
  if (previousSubScreen) previousSubScreen->onClose();
  currentSubScreen->object().setActive(true);
  currentSubScreen->onOpen();
}

void RailNetworkScreenController::onBackButtonPressed() {
  // While the overlay has no way back to offer, or a download is running, the press goes to the
  // overlay and the sub-screen stays. Otherwise the customization leads back to the list, the list
  // leads to the main menu, and the announcement sub-screen ignores the press.
  if (!overlay().IsBackAvailable() || garage::isDownloading()) return overlay().BackCalled();
  if (networkSubScreen == RailNetworkSubScreen::RailNetworkCustomization)
    ShowSubScreen(RailNetworkSubScreen::RailNetworkScreen);
  else if (networkSubScreen != RailNetworkSubScreen::RailNetworkAnnouncement)
    menu().ShowScreen(ScreenNames::MainMenu);
}

void RailNetworkScreenController::refreshAfterDownload() {
  if (networkSubScreen == RailNetworkSubScreen::RailNetworkCustomization)
    railNetworkCustomization->SubOptions(railNetworkCustomization->currentIndex, 0);
}

// The list of stations ------------------------------------------------------------------------------------------------

void RailNetworkStationScreen::onOpen() {
  if (const Ref<ButtonAddListenerMechanism> button = overlay()._railNetwork) button->_notificationDot->setActive(false);
  // The cards are rebuilt only if the menu does not yet name this screen as its current one;
  // otherwise they stay, and just the selection below is made anew.
  if (menu()._currentScreenNames != ScreenNames::railNetwork) {
    RemoveRailNetworkCard();
    menu().TopBarSwitchItems();
    // Cleared before adding, so that after a rebuild one tap opens the customization once.
    customization->clicked.removeAll();
    customization->clicked.add(this, [] {
      playSound(soundType::selection);
      overlay().railNetworkScreenController->ShowSubScreen(RailNetworkSubScreen::RailNetworkCustomization);
    });
    SpawnButton();
  }
  // The button starts at nothing and ButtonClicked lets it grow. With no stations selectStored
  // returns early, and the button stays hidden.
  customization->object().setScale(0);
  selectStored();
  scaleTo(&object(), 1, 0.5f);
}

void RailNetworkStationScreen::SpawnButton() {
  saveTogether([&] {
    for (const StateName state : allOf<StateName>()) addState(static_cast<int>(state));
  });
}

void RailNetworkStationScreen::addState(int state) {
  const List<Ref<RailNetworkData>> stations = cities(state);
  // A state without an available station gets no header.
  if (stations.empty()) return;
  const Ref<SceneObject> header = headerSampleCard->object().copy(contentParent);
  railHeaderNetworks.add(header->find<RailNetworkSampleCard>());
  railHeaderNetworks.back()->stateName->text = stateTitle(static_cast<StateName>(state));
  for (const Ref<RailNetworkData>& station : stations) {
    const auto card = railNetworkSampleCard->object().copy(header)->find<RailNetworkSampleCard>();
    card->stateName->text = translated(station->object().name());
    showPicture(card->bg, MainController::routeInfo->GetThumbnail(station->id));
    // The index is captured by value before the card is added, so it is the card's own place in
    // railNetworks. If the first state has 3 stations, the first card of the next state gets 3.
    onTap(card->stationCard, this,
          [this, index = railNetworks.count(), state, station] { ButtonClicked(index, state, station); });
    railNetworks.add(card);
    railNetworkDatas.add(station);
    MainController::routeNetworkData->SetBuilderData(station, true);
  }
  // The header starts with no height and unfolds downwards or upwards to full size, taking its
  // cards with it.
  header->setScale({1, 0, 1});
  scaleTo(header, 1, 0.3f);
}

// The stations come in the order of routeInfo->cities, and the card numbers, the stored one
// included, rest on that order.
List<Ref<RailNetworkData>> RailNetworkStationScreen::cities(int stateName) {
  List<Ref<RailNetworkData>> stations;
  for (const Ref<CityClass>& city : MainController::routeInfo->cities)
    if (city->_railNetworkData && static_cast<int>(city->stateName) == stateName &&
        city->_availableState == AvailableState::available)
      stations.add(city->_railNetworkData);
  return stations;
}

void RailNetworkStationScreen::selectStored() {
  if (railNetworkDatas.empty()) return;
  // At the first visit, a station that the player has reached.
  int card = preferences::getInt(cardKey, railNetworkDatas.indexOf(reached()));
  // A negative number, or one past the end, falls back to the first card: a stored 12 in a list of
  // 10 becomes 0.
  if (card < 0 || card >= railNetworkDatas.count()) card = 0;
  const int state = static_cast<int>(railNetworkDatas[card]->city->stateName);
  ButtonClicked(card, state, railNetworkDatas[card]);
  const float share = static_cast<float>(state) / static_cast<float>(railHeaderNetworks.count());
  // A scroll that is still running is left to finish.
  if (!scrollMovement.running()) scrollMovement = start(garage::scrollTo(Vscrollbar, scrollTarget(share)));
}

// Takes the first such station in list order.
Ref<RailNetworkData> RailNetworkStationScreen::reached() const {
  const auto found = std::ranges::find_if(railNetworkDatas, &RailNetworkData::isAvailable);
  return found == railNetworkDatas.end() ? nullptr : *found;
}

// The bar's value runs from 1 at the top downwards. Past a share of 0.1 the target lies a further
// tenth down: 0.1 gives 0.9, but 0.5 gives 0.4.
float RailNetworkStationScreen::scrollTarget(float share) { return 1 - share - (share > 0.1f ? 0.1f : 0); }

// The station must have its city, which is read without a check. mainParentIndex is only stored;
// the title takes the state from the city itself.
void RailNetworkStationScreen::ButtonClicked(int clicked, int mainParentIndex, Ref<RailNetworkData> station) {
  const CityClass& city = *station->city;
  overlay().railNetworkScreenController->railNetworkData = station;
  cityTitle->text = upperCase(cityName(city));
  stationCardTitle->text = stateTitle(city.stateName);
  cityDescription->text = translated(city.description);
  showPicture(railNetworkBgIcon, MainController::routeInfo->GetThumbnail(city.stationid));
  showPicture(cityIcon, city.cityIcon);
  SelectionIcon(clicked);
  scaleTo(&customization->object(), 1, 0.25f);
  preferences::set(cardKey, clicked);
  preferences::set(stateKey, mainParentIndex);
}

// Goes through all cards, so the earlier selection needs no record of its own.
void RailNetworkStationScreen::SelectionIcon(int selection) {
  for (int i = 0; i < railNetworks.count(); ++i) railNetworks[i]->selection->setEnabled(i == selection);
}

void RailNetworkStationScreen::RemoveRailNetworkCard() {
  // The cards are children of their headers and go with them, so the lists below need only be
  // emptied.
  for (const Ref<RailNetworkSampleCard>& header : std::exchange(railHeaderNetworks, {})) header->object().destroyNow();
  railNetworks.clear();
  railNetworkDatas.clear();
  scrollMovement.stop();
}
