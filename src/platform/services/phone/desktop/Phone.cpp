#include "platform/services/phone/Phone.h"

#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform {

Phone& phone() {
  static Phone services = {
      desktop::signIn(),      desktop::leaderboards(),      desktop::cloudSaves(),
      desktop::advertising(), desktop::analytics(),         desktop::notifications(),
      desktop::store(),       desktop::installPacks(),      desktop::gallery(),
      desktop::sharing(),     desktop::storagePermission(),
  };
  return services;
}

}  // namespace platform
