#pragma once

#include <functional>
#include <string>

#include "platform/drawing/Picture.h"

namespace platform {

// Hands a picture to another program, which the player chooses. On a desktop that is the mail program.
class Sharing {
 public:
  virtual ~Sharing() = default;

  virtual bool installed(const std::string& program) const = 0;
  // With a program's name the choice is made already.
  virtual void share(const Picture& picture, const std::string& title, const std::string& text, const std::string& link,
                     const std::string& program, std::function<void(bool good)> answer) = 0;
};

}  // namespace platform
