// Mails to the game's support: composed here, sent by the player from their own mail program.
#pragma once

#include "platform/platform.h"

class FeatureManager : public Component {
 public:
  static void SendEmail(int a);                 // 1: a suggestion, 2: an issue
  static void SendEmail(const std::string& s);  // reports an error with this text
  static std::string MyEscapeURL(const std::string& url);
  // A hook for exceptions caught in per-frame code. Does nothing.
  static void handleException(const std::string& /*s*/) {}

  DESCRIBED(FeatureManager)
};
