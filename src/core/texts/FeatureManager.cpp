/*
 * Composes a mailto link for each kind of message and has the platform open it. Both forms of
 * SendEmail end in openMail, which encodes subject and body. An error text is logged first, so it
 * is recorded even when no mail can be opened.
 */
#include "core/texts/FeatureManager.h"

#include "core/Settings.h"
#include "platform/services/Application.h"
#include "platform/services/Device.h"
#include "platform/services/Links.h"

DESCRIPTION(FeatureManager, Component)

namespace {

constexpr const char* roomForThePlayer = "\n\n\n\n\n\n";

std::string deviceFacts(bool inFull) {
  std::string facts = "Game Version: " + applicationVersion() + "\nDevice Model: " + device::model() +
                      "\nDevice OS: " + device::system();
  if (inFull)
    facts += "\nGraphics Device Name: " + device::graphicsName() +
             "\nGraphics Memory Size: " + text(device::graphicsMemory()) +
             "\nSystem Memory Size: " + text(device::memory()) + "\nProcessor Type: " + device::processor();
  return facts;
}

// Opens nothing while the game has no address that a mail would reach.
void openMail(const std::string& subject, const std::string& body) {
  if (!isRealAddress(settings().supportAddress)) return;
  // Mail programs show "+" as it stands, so spaces must not be written that way.
  auto escaped = [](const std::string& part) { return replaced(FeatureManager::MyEscapeURL(part), "+", "%20"); };
  openLink("mailto:" + settings().supportAddress + "?subject=" + escaped(subject) + "&body=" + escaped(body));
}

}  // namespace

// "a b" is encoded as "a%20b" and returned as "a+b"; openMail turns the plus back into "%20".
std::string FeatureManager::MyEscapeURL(const std::string& url) { return replaced(percentEncode(url), "%20", "+"); }

// Any number but 1 and 2 opens a mail with no subject or text.
void FeatureManager::SendEmail(int a) {
  if (a == 1)
    openMail("Suggestions for Tarvalo", deviceFacts(false) + roomForThePlayer);
  else if (a == 2)
    openMail("Reporting Issue in Tarvalo", deviceFacts(true) + roomForThePlayer);
  else
    openMail("", "");
}

void FeatureManager::SendEmail(const std::string& s) {
  logError(s);
  // The blank lines come first here, so the player writes above the error text. The brackets make
  // a string first, since two character pointers can't be added.
  openMail("Exception in Tarvalo", roomForThePlayer + ("Exception: " + s));
}
