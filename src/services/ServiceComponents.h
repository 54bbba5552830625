// The wrappers around a phone's services. The game's start creates one of each, and they live for the whole run.
//
//   account/      sign-in, the cloud backup with its merge rules, leaderboards
//   advertising/  advertisements, and the scene between a trip and the menu
//   analytics/    what is reported about play
//   consent/      the player's answer to the privacy question, and the storage permission
//   unused/       small components that the game does not use
//
// Three rules hold for all of them. Offline they do nothing. Advertising and analytics start only with the player's
// consent. Nothing in the game waits without a limit for a service's answer.
#pragma once

#include "services/AppStore.h"
#include "services/LocalNotification.h"
#include "services/account/GameService.h"
#include "services/account/PlatformServicesManager.h"
#include "services/advertising/AdScript.h"
#include "services/analytics/AnalyticsServices.h"
#include "services/consent/PermissionCheckingStatus.h"

// Does nothing: the program's own loop keeps the frame rate.
class FrameRateManager : public Component {
 public:
  DESCRIBED(FrameRateManager)
};

// Does nothing: the engine layer already delivers every service's answer on the main thread.
class MainThreadTrackingSystem : public Component {
 public:
  DESCRIBED(MainThreadTrackingSystem)
};
