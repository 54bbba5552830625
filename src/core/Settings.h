// Addresses and the like that belong to a release, not to the code: assets/settings/settings.json.
#pragma once

#include "platform/platform.h"

// One of the maker's games in the stores.
struct GameListing {
  std::string gameName, androidBundleID, iOSAppID;
  bool status = false;  // it is on sale
  DESCRIBED_RECORD
};

struct Settings {
  std::string supportAddress;        // for mails of the players
  std::string storePage;             // of the game
  std::string endOfTripStorePage;    // the link that goes with a shared end screen
  std::string timeServer;            // any web server that tells the time
  std::string featureFeed;           // what the next version brings
  std::string versionList;           // of the packages that developers test with
  List<std::string> contentMirrors;  // in the order in which downloads try them
  std::string saveSalt, saveInitialVector;

  // The links of the community screen.
  std::string webSite, attributionPage, testerPage, developerPage;
  std::string facebookPage, instagramPage, twitterPage, youtubeChannel, discordInvitation;
  std::string appDetailsPage;  // followed by a game's package id
  List<GameListing> games;     // this one first

  DESCRIBED_RECORD
};

Settings& settings();

// Reads a settings file below the asset folder. A damaged one is logged and leaves the record as it is made.
template <class Record>
Record readSettings(const std::string& file) {
  Record record;
  try {
    Record::staticType().readFields(&record, AssetFile::parse(file, readAssetBytes(file).value_or(""))->content());
  } catch (const Error& error) {
    logError(error.what());
  }
  return record;
}

// Whether a web or mail address leads somewhere: it has a host, and not one of the placeholder domain ".example".
bool isRealAddress(const std::string& address);
