#pragma once

#include <functional>
#include <string>

namespace platform {

enum class SignInStatus { success, failed, cancelled };

// The player's identity. On a desktop it is the logged-in user.
class SignIn {
 public:
  virtual ~SignIn() = default;

  // A sign-in dialog may be shown only if `playerAsked`.
  virtual void signIn(bool playerAsked, std::function<void(SignInStatus)> answer) = 0;
  // Where only the system's own settings can sign the player out, this opens them.
  virtual void signOut() = 0;
  virtual bool signedIn() const = 0;
  virtual std::string userName() const = 0;
};

}  // namespace platform
