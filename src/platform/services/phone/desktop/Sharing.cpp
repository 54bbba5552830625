/*
 * Shares a picture by opening a mail draft through xdg-email, with the picture attached as a PNG.
 * share() has to write the file before it starts the program, which gets only the path; an
 * exception on the way leaves the result false.
 */
#include "platform/basics/Log.h"
#include "platform/services/Files.h"
#include "platform/services/ProgramsInternal.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

class DesktopSharing : public Sharing {
 public:
  // The apps that the game asks about exist only on phones.
  bool installed(const std::string&) const override { return false; }

  void share(const Bitmap& picture, const std::string& title, const std::string& text, const std::string& link,
             const std::string&, std::function<void(bool)> answer) override {
    bool good = false;
    try {
      std::vector<std::uint8_t> png = writePng(picture, false);
      // The name is fixed, so each share overwrites the picture of the one before and the files
      // don't pile up.
      std::string file = dataFolder() + "/shared/Image.png";  // not deleted: the mail program reads it later
      writeFile(file, {reinterpret_cast<const char*>(png.data()), png.size()});
      good = startProgram({"xdg-email", "--utf8", "--subject", title, "--body", text + "\n" + link, "--attach", file});
    } catch (const std::exception& error) {
      logWarning(std::string("the picture can't be shared: ") + error.what());
    }
    inNextFrame([answer, good] { answer(good); });
  }
};

}  // namespace

std::unique_ptr<Sharing> sharing() { return std::make_unique<DesktopSharing>(); }

}  // namespace platform::desktop
