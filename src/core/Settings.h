// Addresses and the like that belong to a release, not to the code: assets/settings/settings.json.
#pragma once

#include "platform/platform.h"

struct Settings {
  std::string supportAddress;        // for mails of the players
  std::string storePage;             // of the game
  std::string endOfTripStorePage;    // the link that goes with a shared end screen
  std::string timeServer;            // any web server that tells the time
  std::string featureFeed;           // what the next version brings
  std::string versionList;           // of the packages that developers test with
  List<std::string> contentMirrors;  // in the order in which downloads try them
  std::string saveSalt, saveInitialVector;

  DESCRIBED_RECORD
};

const Settings& settings();
