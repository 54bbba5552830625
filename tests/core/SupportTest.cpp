/*
 * Checks how the game reaches programs outside itself, with FakePrograms standing in for xdg-open
 * and recording each call as a line of text. The mail tests set a support address, send, and
 * compare the recorded link; the dialog test taps through the small dialog with the network
 * switched off and on. Address and network state are shared by the process, so they are set
 * explicitly along the way.
 */
#include <gtest/gtest.h>

#include "Complaints.h"
#include "core/RunningGame.h"
#include "core/Settings.h"
#include "core/texts/FeatureManager.h"
#include "core/utilities/CommonDialogueBox.h"
#include "platform/services/FakePrograms.h"

namespace {

TEST(SupportMail, IsReadyToSendWhateverItsTextHolds) {
  expectComplaint("a + b &attach=saves");
  // Has to exist before anything is sent, so that no real mail program opens.
  FakePrograms desktop({"xdg-open"});
  const std::string before = std::exchange(settings().supportAddress, "help@kestrova.test");
  const std::string mail = "[xdg-open][mailto:help@kestrova.test?subject=";
  // The plus, the ampersand and the equals sign would end or change the body if they stood in the
  // link as they are. They have to arrive as %2B, %26 and %3D.
  FeatureManager::SendEmail("a + b &attach=saves");
  EXPECT_EQ(desktop.calls(1),
            mail + "Exception%20in%20Tarvalo&body=%0A%0A%0A%0A%0A%0AException%3A%20a%20%2B%20b%20%26attach%3Dsaves]\n");
  int sent = 1;
  for (auto [kind, subject, hasProcessor] :
       {std::tuple{1, "Suggestions%20for%20Tarvalo", false}, {2, "Reporting%20Issue%20in%20Tarvalo", true}}) {
    FeatureManager::SendEmail(kind);
    ++sent;
    // The record grows with each call. After the second mail, `sent` is 2 and the line at index 1
    // is the newest.
    std::string call = split(desktop.calls(sent), '\n')[sent - 1];
    EXPECT_TRUE(call.starts_with(mail + subject + "&body=Game%20Version%3A%20")) << call;
    EXPECT_EQ(call.find("Processor") != call.npos, hasProcessor) << call;
  }
  settings().supportAddress = before;
}

TEST(SupportMail, IsNotOpenedWithoutAnAddressThatItCouldReach) {
  expectComplaint("broken");
  FakePrograms desktop({"xdg-open"});
  const std::string before = std::exchange(settings().supportAddress, "support@tarvalo.example");
  FeatureManager::SendEmail("broken");
  settings().supportAddress = "help@kestrova.test";
  FeatureManager::SendEmail(1);
  // The first call on record goes to the second address, which proves that the first attempt
  // opened nothing.
  EXPECT_TRUE(desktop.calls(1).starts_with("[xdg-open][mailto:help@kestrova.test")) << desktop.calls(1);
  settings().supportAddress = before;
}

TEST(SmallDialog, StaysUntilThereIsANetworkAndOpensTheStoreOnce) {
  FakePrograms desktop({"xdg-open"});
  RunningGame game;
  Ref<CommonDialogueBox> dialog = spawn("menu/CommonDialogueBox")->find<CommonDialogueBox>();
  device::pretendOnline(false);
  dialog->ContainerEnable(dialogueBoxType::rateit);
  dialog->ContainerEnable(dialogueBoxType::connectivity);
  // Asking for both kinds in the same frame shows neither of them yet; the frame that follows
  // brings up the alert.
  EXPECT_FALSE(dialog->rateItContainer->isActive() || dialog->alert->isActive());
  runFrame();
  game.tap(dialog->confirm->object());
  EXPECT_TRUE(dialog->alert->isActiveInScene());
  device::pretendOnline(true);
  game.tap(dialog->confirm->object());
  device::pretendOnline(false);
  EXPECT_FALSE(dialog->container->isActive());

  // Both answers close the dialog, but only the confirming one opens the store, so one call is
  // expected after two rounds.
  for (const Ref<Button>& answer : {dialog->cancelRateIt, dialog->confirmRateIt}) {
    dialog->ContainerEnable(dialogueBoxType::rateit);
    runFrame();
    game.tap(answer->object());
    EXPECT_FALSE(dialog->container->isActive());
  }
  EXPECT_EQ(desktop.calls(1), "[xdg-open][" + settings().storePage + "]\n");
  EXPECT_EQ(game.complaints(), "");
}

}  // namespace
