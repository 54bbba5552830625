/*
 * Saves photos as PNG files below the pictures folder, in one subfolder per album. save() encodes
 * the photo, lets freePath() pick an unused name and writes the file; each answer goes through
 * inNextFrame() instead of being called directly.
 */
#include "platform/basics/Error.h"
#include "platform/basics/Log.h"
#include "platform/basics/Text.h"
#include "platform/services/Files.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

// A reinstalled game numbers its photos from 0 again, so find a name that doesn't overwrite an old one.
std::string freePath(const std::string& folder, const std::string& name) {
  std::string path = folder + "/" + name + ".png";
  // The first copy is numbered 2: if Cat.png and Cat (2).png exist, the result is Cat (3).png.
  for (int copy = 2; fileExists(path); ++copy) path = folder + "/" + name + " (" + text(copy) + ").png";
  return path;
}

class DesktopGallery : public Gallery {
 public:
  bool allowed() const override { return true; }
  void askPermission(std::function<void(bool)> answer) override {
    inNextFrame([answer] { answer(true); });
  }

  void save(const Bitmap& photo, const std::string& album, const std::string& name,
            std::function<void(bool, std::string)> answer) override {
    std::string path;
    try {
      if (photo.empty()) throw Error("it is empty");
      std::vector<std::uint8_t> png = writePng(photo, false);
      path = freePath(picturesFolder() + "/" + cleanFileName(album), cleanFileName(name));
      writeFile(path, {reinterpret_cast<const char*>(png.data()), png.size()});
    } catch (const std::exception& error) {
      logWarning(std::string("the photo can't be saved: ") + error.what());
      // The empty path is what tells the answer below that saving failed, even if a name had
      // already been chosen.
      path.clear();
    }
    inNextFrame([answer, path] { answer(!path.empty(), path); });
  }
};

}  // namespace

std::unique_ptr<Gallery> gallery() { return std::make_unique<DesktopGallery>(); }

}  // namespace platform::desktop
