// The community screen: who made the game, and links to the maker's pages. Every address is a setting, and a link
// without a real one is not shown.
#pragma once

#include "ui/ScreenType.h"
#include "ui/community/GameCredentials.h"

// In the order of the screen's buttons.
ENUM(CommunityLink, facebook, review, report, website, tester, moreGames, makerPage, instagram, twitter, youtube,
     privacy, discord, attribution)

class CommunityScreenController : public ScreenType {
 public:
  List<Ref<Button>> SupportButtonButtons;  // by CommunityLink; each has a parent of its own
  Ref<SceneObject> noLinks;                // shown in their place while none has an address
  Ref<SceneObject> gamelistContent;
  Ref<Label> version;
  List<Asset<Texture>> gameIcons;  // by KestrovaGameTitles

  // Room for a list of other games and for news. The screen does not fill them.
  Ref<GameTitleData> gameSample;
  List<Ref<GameTitleData>> gamesList;
  List<KestrovaGameTitles> selectedTitles;
  List<WhatsNew> posts;

  void onOpen() override;
  void onBackButtonPressed() override;

  void ButtonClicked(int action);  // a CommunityLink; other numbers do nothing
  static void CallLink(const std::string& link);
  // The game does not use it.
  Asset<Texture> getGameIcon(KestrovaGameTitles title) const { return gameIcons[static_cast<int>(title)]; }

  DESCRIBED(CommunityScreenController)
};
