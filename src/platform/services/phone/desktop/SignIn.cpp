#include <pwd.h>
#include <unistd.h>

#include "platform/basics/Text.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

class DesktopSignIn : public SignIn {
 public:
  void signIn(bool, std::function<void(SignInStatus)> answer) override {
    isWanted_ = true;
    inNextFrame([this, answer] {
      signedIn_ = isWanted_;
      answer(signedIn_ ? SignInStatus::success : SignInStatus::cancelled);
    });
  }

  void signOut() override { signedIn_ = isWanted_ = false; }

  bool signedIn() const override { return signedIn_; }

  std::string userName() const override {
    const passwd* user = getpwuid(getuid());
    if (!user) return "Player";
    // The full name is the first of several fields; many accounts have none.
    std::string fullName = split(user->pw_gecos ? user->pw_gecos : "", ',')[0];
    return fullName.empty() ? user->pw_name : fullName;
  }

 private:
  bool signedIn_ = false;
  bool isWanted_ = false;  // false if a sign-out has overtaken the sign-in
};

}  // namespace

std::unique_ptr<SignIn> signIn() { return std::make_unique<DesktopSignIn>(); }

}  // namespace platform::desktop
