#pragma once

#include <functional>
#include <string>

#include "platform/drawing/Bitmap.h"

namespace platform {

// Hands a picture to another program, which the player chooses. On a desktop that is the mail program.
class Sharing {
 public:
  virtual ~Sharing() = default;

  virtual bool installed(const std::string& program) const = 0;
  // Naming a program skips the chooser.
  virtual void share(const Bitmap& picture, const std::string& title, const std::string& text, const std::string& link,
                     const std::string& program, std::function<void(bool good)> answer) = 0;
};

}  // namespace platform
