/*
 * Leads the player through four pages inside one screen: from home to a friend's room or a list of
 * rooms, and on to the choice of engine and coach. ShowSubScreen is the single switch between
 * them; it closes the old page, then opens the new one. Each page binds its buttons when it opens
 * and goes on through mpsc, so MultiplayerPage::onOpen comes first in each override. The choices
 * land in the shared trip plan, which SelectFinalStage prepares.
 */
#include "ui/multiplayer/MultiPlayerScreenController.h"

#include "content/AssetBundleClass.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "freedrive/setup/StopPlan.h"
#include "network/cities/Routeinfo.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "trip/TripTimingData.h"
#include "ui/Menu.h"
#include "ui/UIManager.h"

using stage::plan;

DESCRIPTION(MultiPlayerScreenController, ScreenType, SubMenuScreens, boltCount)
DESCRIPTION(LeaderBoardMultiplayerCard, Component, rank, score, playerName, playerIcon)
DESCRIPTION(RoomCard, Component, roomName, baseIcon, modeImage, selection, button)
DESCRIPTION(UserCard, Component, icon, userID)
DESCRIPTION(MultiplayerPage, ScreenType)
DESCRIPTION(HomeScreenController, MultiplayerPage, createRoom, findMatch, _sampleLeaderBoardCard, leaderBoardParent,
            leaderBoardDetailsCard)
DESCRIPTION(PlayWithFriend, MultiplayerPage, friendScreen, player, joinGame, hostGame, SubmitCode, ShareCode,
            joiningCode, createCode, joinCodeCheck, hostCodeCheck, userId, hostCode)
DESCRIPTION(PlayRandom, MultiplayerPage, sample, activeRoomScroll, confirmSelection, CalledConformation,
            FindMatchCalled)
DESCRIPTION(ConfirmationScreenController, MultiplayerPage, engine, coach, Select, engineValue, coachValue)
DESCRIPTION(LobbyScreenController, ConfirmationScreenController)

using enum MultiplayerSubScreens;

namespace {

// Replaces all listeners of the button. Pages bind again at each opening, and without the removal
// a tap would run the action once for each time the page was opened.
void setAction(const Ref<Button>& button, Component* owner, std::function<void()> action) {
  button->clicked.removeAll();
  button->clicked.add(owner, std::move(action));
}

}  // namespace

void MultiPlayerScreenController::onOpen() {
  menu().TopBarSwitchItems();
  boltCount->setActive(true);
  // ShowSubScreen hides only the page that it leaves, so the others must be hidden here.
  for (const Ref<ScreenType>& page : SubMenuScreens) page->object().setActive(false);
  ShowSubScreen(home);
}

void MultiPlayerScreenController::onBackButtonPressed() {
  // The page decides where "back" leads. ShowSubScreen closes the page that it leaves as well, so
  // onClose can run twice for one page and must bear that.
  currentSubScreen->onClose();
  currentSubScreen->onBackButtonPressed();
}

void MultiPlayerScreenController::ShowSubScreen(MultiplayerSubScreens page) {
  // There is no previous page on the very first call. Showing the current page again makes both
  // fields equal; the page is then not closed, only opened again. The confirmation page relies on
  // previousSubScreen to find its way back.
  previousSubScreen = std::exchange(currentSubScreen, SubMenuScreens[static_cast<int>(page)]);
  if (previousSubScreen && previousSubScreen != currentSubScreen) {
    previousSubScreen->onClose();
    previousSubScreen->object().setActive(false);
  }
  currentSubScreen->object().setActive(true);
  currentSubScreen->onOpen();
}

void MultiplayerPage::onOpen() { mpsc = menu().currentScreen.as<MultiPlayerScreenController>(); }

void MultiplayerPage::leadTo(const Ref<Button>& button, MultiplayerSubScreens page) {
  setAction(button, this, [this, page] { mpsc->ShowSubScreen(page); });
}

// Home ----------------------------------------------------------------------------------------------------------------

void HomeScreenController::onOpen() {
  MultiplayerPage::onOpen();
  leadTo(createRoom, playWithFriend);
  leadTo(findMatch, findRoom);
}

void HomeScreenController::onClose() {
  createRoom->clicked.removeAll();
  findMatch->clicked.removeAll();
}

void HomeScreenController::onBackButtonPressed() {
  onClose();
  menu().ShowScreen(menu()._previousScreenNames);
}

// With a friend -------------------------------------------------------------------------------------------------------

void PlayWithFriend::onOpen() {
  MultiplayerPage::onOpen();
  OpenScreen(choicePage);
}

void PlayWithFriend::onBackButtonPressed() {
  // From the join or host part, "back" returns to the choice; only from the choice does it leave
  // the page.
  if (screenIndex != choicePage) return OpenScreen(choicePage);
  mpsc->ShowSubScreen(home);
}

void PlayWithFriend::OpenScreen(int page) {
  for (int i = 0; i < friendScreen.count(); ++i) friendScreen[i]->setActive(i == page);
  ScreenInitialize(page);
  screenIndex = page;
}

void PlayWithFriend::ScreenInitialize(int page) {
  if (page == choicePage) {
    SetPlayerInfo();
    setAction(joinGame, this, [this] { OpenScreen(joinPage); });
    setAction(hostGame, this, [this] { OpenScreen(hostPage); });
  } else if (page == joinPage) {
    // The listener goes before the field is emptied and returns at the end, so clearing the text
    // cannot reach it. The direct call to CodeChanged puts the check mark and the button in step
    // with the empty field.
    joiningCode->changed.removeAll();
    joiningCode->setText("");
    CodeChanged();
    leadTo(SubmitCode, confirmation);
    joiningCode->changed.add(this, [this](std::string) { CodeChanged(); });
  } else {
    start(host());
  }
}

void PlayWithFriend::CodeChanged() {
  // Bytes of the form 10xxxxxx continue a character and are not counted. "né7" has four bytes, but
  // the second byte of "é" is skipped, which gives three characters and is long enough.
  auto beginsCharacter = [](unsigned char byte) { return (byte & 0xc0) != 0x80; };  // in UTF-8
  const bool isLongEnough = std::ranges::count_if(joiningCode->text(), beginsCharacter) >= 3;
  joinCodeCheck->object().setActive(isLongEnough);
  SubmitCode->interactable = isLongEnough;
}

Sequence PlayWithFriend::host() {
  // Clears what an earlier visit left, so that the old code is not on show during the first wait.
  createCode->setText("");
  hostCodeCheck->object().setActive(false);
  ShareCode->interactable = false;
  co_await seconds(3);
  createCode->setText(hostCode);
  hostCodeCheck->object().setActive(true);
  ShareCode->interactable = true;
  co_await seconds(3);
  mpsc->ShowSubScreen(confirmation);
}

// Finding a room ------------------------------------------------------------------------------------------------------

void PlayRandom::onOpen() {
  MultiplayerPage::onOpen();
  activeRoomScroll->object().setActive(false);
  confirmSelection->object().setActive(true);
  setAction(confirmSelection, this, [this] { start(slideRooms()); });
}

Sequence PlayRandom::slideRooms() {
  confirmSelection->object().setActive(false);
  activeRoomScroll->object().setActive(true);
  // Moves 10 units a frame from 0 to -2490, which takes 250 frames; the duration therefore depends
  // on the frame rate, about 4 s at 60 frames a second.
  for (float x = 0; x > -2500; x -= 10) {
    activeRoomScroll->content->setAnchoredX(x);
    co_await nextFrame;
  }
}

// Confirmation --------------------------------------------------------------------------------------------------------

void ConfirmationScreenController::onOpen() {
  MultiplayerPage::onOpen();
  setUp();
}

void ConfirmationScreenController::setUp() {
  for (int k = 0; k < engine.count(); ++k) setAction(engine[k], this, [this, k] { EngineSelection(k); });
  for (int k = 0; k < coach.count(); ++k) setAction(coach[k], this, [this, k] { CoachSelection(k); });
  setAction(Select, this, SelectFinalStage);
  // Each opening starts again from the first engine and coach. The first call still writes the
  // plan's old coach into the stops; the second one replaces it.
  EngineSelection(0);
  CoachSelection(0);
}

void ConfirmationScreenController::onBackButtonPressed() {
  // The target is worked out before ShowSubScreen runs, which matters because that call overwrites
  // previousSubScreen.
  mpsc->ShowSubScreen(mpsc->previousSubScreen.as<PlayWithFriend>() ? playWithFriend : findRoom);
}

void ConfirmationScreenController::EngineSelection(int k) {
  const EngineClass& chosen = *MainController::engineInfo->engineClass[k];
  // The plan takes the id of the asset bundle, not the position k in the catalogue.
  plan().engine_id = chosen._engineAssetBundleClass->id;
  engineValue->text = "Engine " + chosen.nameValue;
  StationSelection();
}

void ConfirmationScreenController::CoachSelection(int k) {
  const CoachClass& chosen = *MainController::coachInfo->coachClass[k];
  plan().coach_id = chosen._coachAssetBundleClass->id;
  coachValue->text = "Coach " + chosen.nameValue;
  StationSelection();
}

void ConfirmationScreenController::StationSelection() {
  const List<int> cities{0, 2, 3, 4};  // positions in the city graph
  stopPlan::Stops& stops = plan().StationList;
  for (int i = 0; i < cities.count(); ++i) {
    // This runs after either choice. On an empty list the first run appends stops for the cities
    // at 0, 2, 3 and 4, one city at a time; later runs find the places filled and only renew
    // engine and coach.
    if (i == stops.count()) stops.addAll(stopPlan::stopsAt({MainController::routeInfo->cities[cities[i]]}));
    stops[i]->engineId = plan().engine_id;
    stops[i]->coachId = plan().coach_id;
  }
}

// Needs engine, coach and stops in the plan. setUp sees to that by choosing position 0 of both
// lists when it binds the button.
void ConfirmationScreenController::SelectFinalStage() {
  Game::gamemode = GameMode::multi_player;
  menu().isCareerSubLevel = false;
  MainController::routeInfo->StopStateChanged();
  MainController::_tripTimingData->TraverseTimeTravelCity(plan().timer);
  plan().route_id = MainController::routeInfo->routeIdReturn(0);
}
