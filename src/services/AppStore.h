// The app store's review sheet and update check. Failures are silent; a desktop has neither.
#pragma once

#include "platform/platform.h"

class InGameReviewManager : public Component {
 public:
  // Returns at once. The store decides whether the player sees the sheet.
  void RequestReviewCalling();

  DESCRIBED(InGameReviewManager)
};

class InappUpdate : public Component {
 public:
  static inline bool isUpdateCalled = false;  // the check has been started in this run

  // The first call online asks the store for a newer version, and starts the update if there is one.
  void Initialized();

  DESCRIBED(InappUpdate)

 protected:
  void onCreated() override { isUpdateCalled = false; }
};
