#pragma once

#include <functional>
#include <string>

#include "platform/drawing/Bitmap.h"

namespace platform {

// The player's photos. On a desktop an album is a folder among the player's pictures.
class Gallery {
 public:
  virtual ~Gallery() = default;

  virtual bool allowed() const = 0;
  virtual void askPermission(std::function<void(bool allowed)> answer) = 0;
  virtual void save(const Bitmap& photo, const std::string& album, const std::string& name,
                    std::function<void(bool good, std::string path)> answer) = 0;
};

}  // namespace platform
