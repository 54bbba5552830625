#pragma once

#include <functional>
#include <string>

namespace platform {

enum class SignInStatus { success, failed, cancelled };

// Who plays. On a desktop it is whoever logged in there.
class SignIn {
 public:
  virtual ~SignIn() = default;

  // Only when the player asked for it may anything be shown.
  virtual void signIn(bool playerAsked, std::function<void(SignInStatus)> answer) = 0;
  virtual bool signedIn() const = 0;
  virtual std::string userName() const = 0;
};

}  // namespace platform
