/*
 * Copies the games listed in the settings into a table indexed by title, keeps a second list of
 * those marked as on sale, and builds store addresses from the settings. Initialize has to run
 * before getRateLink, because until then the package ids in the table are empty.
 */
#include "ui/community/GameCredentials.h"

#include "core/Settings.h"
#include "platform/services/Links.h"

DESCRIPTION(GameTitleData, Component, button, gameLink, OpenNow)
DESCRIPTION(WhatsNewData, Component, icon, headline, date, description, button)
DESCRIPTION(VersionData, Component, value, selection, button)
DESCRIPTION(ChangelogData, Component, text)
DESCRIPTION(CreditsManager, Component)

List<GameCredentials> GameCredentials::gameTitle(static_cast<std::size_t>(KestrovaGameTitles::Title12) + 1);
List<GameCredentials> GameCredentials::activeTitles;

void GameCredentials::Initialize() {
  const List<GameListing>& listed = settings().games;
  // The table sets the length, not the settings: it has thirteen places, a title that the settings
  // do not list gets a default entry, and listed games after the thirteenth are left out.
  for (int i = 0; i < gameTitle.count(); ++i) {
    const GameListing game = i < listed.count() ? listed[i] : GameListing();
    gameTitle[i] = {static_cast<KestrovaGameTitles>(i), game.iOSAppID, game.androidBundleID, game.gameName,
                    game.status};
  }
  getActiveGameList();
}

void GameCredentials::getActiveGameList() {
  // Emptying the list first lets this run again without entering a game twice.
  activeTitles.clear();
  for (const GameCredentials& game : gameTitle)
    if (game.status) activeTitles.add(game);
}

std::string GameCredentials::getRateLink(KestrovaGameTitles title) {
  return settings().appDetailsPage + gameTitle[static_cast<int>(title)].androidBundleID;
}

std::string GameCredentials::getMoreGamesLink() { return settings().developerPage; }

void GameTitleData::onStart() {
  button->clicked.removeAll();
  button->clicked.add(this, &GameTitleData::OpenNow);
}

void GameTitleData::OpenNow() {
  if (!gameLink.empty()) openLink(settings().appDetailsPage + gameLink);
}
