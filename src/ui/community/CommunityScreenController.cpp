/*
 * Shows the community page, on which each button opens an outside link or, for a report, a mail.
 * onOpen() builds the link table, hides the buttons whose address is not a real one and binds the
 * others by index. ButtonClicked() builds the table again, reports the event if there is one and
 * follows the link. The index ties button, table entry and CommunityLink together, so their order
 * must agree.
 */
#include "ui/community/CommunityScreenController.h"

#include "core/Settings.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/texts/FeatureManager.h"
#include "platform/motion/Tween.h"
#include "platform/services/Application.h"
#include "platform/services/Links.h"
#include "services/ServiceTools.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/BackgroundManager.h"

using namespace screens;

DESCRIPTION(CommunityScreenController, ScreenType, SupportButtonButtons, noLinks, gamelistContent, version, gameIcons,
            gameSample, gamesList, selectedTitles, ButtonClicked)

namespace {

struct Link {
  std::string event, address;  // a link without an event is not reported
};

// By CommunityLink.
List<Link> links() {
  const Settings& all = settings();
  return {{"Join Us FsceBook", all.facebookPage},
          {"Review", GameCredentials::getRateLink(KestrovaGameTitles::TarvaloSim)},
          {"Report", all.supportAddress},
          {"", all.webSite},
          {"Became a Tester", all.testerPage},
          {"More Game", GameCredentials::getMoreGamesLink()},
          {"Kestrova Page", all.facebookPage},
          {"", all.instagramPage},
          {"", all.twitterPage},
          {"", all.youtubeChannel},
          {"", serviceSettings().privacyPolicyLink},
          {"", all.discordInvitation},
          {"", all.attributionPage}};
}

}  // namespace

void CommunityScreenController::onOpen() {
  // Must precede links(), which asks GameCredentials for two of its addresses.
  GameCredentials::Initialize();
  BackgroundManager::_backgroundManager->BackgroundOn_Off(true);
  menu().TopBarSwitchItems();
  overlay().showHomeButton(true);
  const List<Link> all = links();
  noLinks->setActive(true);
  // Every button needs an entry at its own index, so the table must be at least as long as the
  // button list.
  for (int i = 0; i < SupportButtonButtons.count(); ++i) {
    Ref<SceneObject> holder = SupportButtonButtons[i]->object().parent();
    holder->setActive(isRealAddress(all[i].address));
    // The notice is on from the start, and the first usable link turns it off; it stays only if no
    // button is left.
    if (holder->isActive()) noLinks->setActive(false);
    onTap(SupportButtonButtons[i], this, [this, i] { ButtonClicked(i); });
    scaleTo(holder, 1, fadeTime);
  }
  version->text = applicationVersion();
  scaleTo(gamelistContent, 1, fadeTime);
  MainController::AnalyticsScreen("Community", "");
}

void CommunityScreenController::onBackButtonPressed() { menu().ShowScreen(ScreenNames::MainMenu); }

void CommunityScreenController::ButtonClicked(int action) {
  constexpr int suggestionMail = 1;
  const List<Link> all = links();
  // An index outside the table is dropped before it is used.
  if (action < 0 || action >= all.count()) return;
  if (!all[action].event.empty()) MainController::AnalyticsScreen("Community", all[action].event);
  // The report's address only decides in onOpen() whether its button shows; the click goes to the
  // mail function instead.
  if (static_cast<CommunityLink>(action) == CommunityLink::report)
    FeatureManager::SendEmail(suggestionMail);
  else
    CallLink(all[action].address);
}

void CommunityScreenController::CallLink(const std::string& link) { openLink(link); }
