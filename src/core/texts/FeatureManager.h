// Mails to the game's support: composed here, sent by the player from their own mail program.
#pragma once

#include "platform/platform.h"

class FeatureManager : public Component {
 public:
  static void SendEmail(int a);                 // 1: a suggestion, 2: an issue
  static void SendEmail(const std::string& s);  // something went wrong, and this is its text
  static std::string MyEscapeURL(const std::string& url);
  // A place for per-frame code to hand over what it caught. Nothing follows.
  static void handleException(const std::string& /*s*/) {}

  DESCRIBED(FeatureManager)
};
