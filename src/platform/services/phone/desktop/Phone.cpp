/*
 * Gathers the desktop services into the one Phone object that phone() hands out, and gives them
 * attempt() for steps that may throw.
 */
#include "platform/services/phone/Phone.h"

#include "platform/basics/Log.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform {

bool desktop::attempt(const std::string& what, const std::function<void()>& step) {
  try {
    step();
    return true;
  } catch (const std::exception& error) {
    logWarning("cannot " + what + ": " + error.what());
    return false;
  }
}

Phone& phone() {
  // Built at the first call and kept until the program ends. The initialisers go by position, so
  // their order must match Phone's members.
  static Phone services = {
      desktop::signIn(),      desktop::leaderboards(),      desktop::cloudSaves(),
      desktop::advertising(), desktop::analytics(),         desktop::notifications(),
      desktop::store(),       desktop::installPacks(),      desktop::gallery(),
      desktop::sharing(),     desktop::storagePermission(),
  };
  return services;
}

}  // namespace platform
