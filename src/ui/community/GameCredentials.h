// The maker's games and their store pages, and the records and cards of a news list.
#pragma once

#include "platform/interface/Image.h"
#include "platform/platform.h"

// This game, and twelve places for the maker's others.
ENUM(KestrovaGameTitles, TarvaloSim, Title1, Title2, Title3, Title4, Title5, Title6, Title7, Title8, Title9, Title10,
     Title11, Title12)

struct GameCredentials {
  static List<GameCredentials> gameTitle;  // by KestrovaGameTitles; blank until Initialize
  static List<GameCredentials> activeTitles;

  KestrovaGameTitles title = KestrovaGameTitles::TarvaloSim;
  std::string iOSAppID, androidBundleID, gameName;
  bool status = false;  // it is on sale

  static void Initialize();  // from the settings
  static void getActiveGameList();
  static std::string getRateLink(KestrovaGameTitles title);
  static std::string getMoreGamesLink();
};

// The game does not use what follows ----------------------------------------------------------------------------------

struct KestrovaTitles {
  int gameID = 0;
  std::string gameTitle, bundleID;
};

// A button that opens a game's store page.
class GameTitleData : public Component {
 public:
  Ref<Button> button;
  std::string gameLink;  // the package id; empty: nothing opens

  void OpenNow();

  DESCRIBED(GameTitleData)

 protected:
  void onStart() override;
};

struct WhatsNew {
  int id = 0;
  std::string headline, date, body, link;
  DateTime datetime;
};

class WhatsNewData : public Component {
 public:
  Ref<Image> icon;
  Ref<Label> headline, date, description;
  Ref<Button> button;

  DESCRIBED(WhatsNewData)
};

class VersionData : public Component {
 public:
  Ref<Label> value;
  Ref<SceneObject> selection;
  Ref<Button> button;

  DESCRIBED(VersionData)
};

class ChangelogData : public Component {
 public:
  Ref<Label> text;

  DESCRIBED(ChangelogData)
};

class CreditsManager : public Component {
 public:
  DESCRIBED(CreditsManager)
};
