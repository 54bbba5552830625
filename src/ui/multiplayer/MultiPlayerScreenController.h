// The multiplayer screen and its four pages. There is no network behind them, so players are not shown them.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/ScrollView.h"
#include "platform/interface/TextInput.h"
#include "platform/platform.h"
#include "ui/ScreenType.h"

ENUM(MultiplayerSubScreens, home, playWithFriend, findRoom, confirmation)

class MultiPlayerScreenController : public ScreenType {
 public:
  List<Ref<ScreenType>> SubMenuScreens;  // by MultiplayerSubScreens
  Ref<SceneObject> boltCount;            // shown while the screen is open
  Ref<ScreenType> currentSubScreen, previousSubScreen;

  void onOpen() override;
  void onClose() override { boltCount->setActive(false); }
  void onBackButtonPressed() override;
  void ShowSubScreen(MultiplayerSubScreens page);

  DESCRIBED(MultiPlayerScreenController)
};

// Cards ---------------------------------------------------------------------------------------------------------------

class LeaderBoardMultiplayerCard : public Component {
 public:
  Ref<Label> rank, score, playerName;
  Ref<Image> playerIcon;

  DESCRIBED(LeaderBoardMultiplayerCard)
};

class RoomCard : public Component {
 public:
  Ref<Label> roomName;
  Ref<Image> baseIcon, modeImage, selection;
  Ref<Button> button;

  DESCRIBED(RoomCard)
};

class UserCard : public Component {
 public:
  Ref<Image> icon;
  Ref<Label> userID;

  DESCRIBED(UserCard)
};

// Pages ---------------------------------------------------------------------------------------------------------------

class MultiplayerPage : public ScreenType {
 public:
  Ref<MultiPlayerScreenController> mpsc;

  void onOpen() override;  // finds the screen

  DESCRIBED(MultiplayerPage)

 protected:
  void leadTo(const Ref<Button>& button, MultiplayerSubScreens page);
};

class HomeScreenController : public MultiplayerPage {
 public:
  Ref<Button> createRoom, findMatch;
  // A leaderboard that nothing fills.
  Ref<LeaderBoardMultiplayerCard> _sampleLeaderBoardCard;
  Ref<SceneObject> leaderBoardParent;
  List<Ref<LeaderBoardMultiplayerCard>> leaderBoardDetailsCard;

  void onOpen() override;
  void onClose() override;
  void onBackButtonPressed() override;

  DESCRIBED(HomeScreenController)
};

// Any code of three characters joins a room; hosting shows a fixed code after 3 s and goes on after 3 s more.
class PlayWithFriend : public MultiplayerPage {
 public:
  static constexpr int choicePage = 0, joinPage = 1, hostPage = 2;
  static inline int screenIndex = choicePage;

  List<Ref<SceneObject>> friendScreen;  // those three
  Ref<UserCard> player;
  Ref<Button> joinGame, hostGame, SubmitCode, ShareCode;
  Ref<TextInput> joiningCode, createCode;
  Ref<Image> joinCodeCheck, hostCodeCheck;
  std::string userId, hostCode;  // placeholders

  void onOpen() override;
  void onBackButtonPressed() override;
  void OpenScreen(int page);
  void ScreenInitialize(int page);
  void SetPlayerInfo() { player->userID->text = userId; }
  void CodeChanged();
  void CreateRoomCalled(const std::string& /*code*/) {}  // the game does not use it

  DESCRIBED(PlayWithFriend)

 private:
  Sequence host();
};

// Slides a list of rooms past.
class PlayRandom : public MultiplayerPage {
 public:
  Ref<RoomCard> sample;
  Ref<ScrollView> activeRoomScroll;
  Ref<Button> confirmSelection;

  void onOpen() override;
  void onBackButtonPressed() override { mpsc->ShowSubScreen(MultiplayerSubScreens::home); }
  void CalledConformation() { mpsc->ShowSubScreen(MultiplayerSubScreens::confirmation); }
  void FindMatchCalled() {}  // the game does not use it

  DESCRIBED(PlayRandom)

 private:
  Sequence slideRooms();
};

// Chooses engine and coach for a fixed trip of four stops. The last step prepares the trip and opens nothing.
class ConfirmationScreenController : public MultiplayerPage {
 public:
  List<Ref<Button>> engine, coach;  // by catalogue position
  Ref<Button> Select;
  Ref<Label> engineValue, coachValue;

  void onOpen() override;
  void onBackButtonPressed() override;
  void EngineSelection(int k);
  void CoachSelection(int k);
  static void StationSelection();
  static void SelectFinalStage();

  DESCRIBED(ConfirmationScreenController)

 protected:
  void setUp();
};

// The same outside the multiplayer screen: it sets itself up when it starts. The game does not
// use it.
class LobbyScreenController : public ConfirmationScreenController {
 public:
  DESCRIBED(LobbyScreenController)

 protected:
  void onStart() override { setUp(); }
};
