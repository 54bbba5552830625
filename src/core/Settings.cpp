/*
 * Keeps the one record of the release's settings and judges whether an address has a real host.
 */
#include "core/Settings.h"

RECORD_DESCRIPTION(Settings, supportAddress, storePage, endOfTripStorePage, timeServer, featureFeed, versionList,
                   contentMirrors, saveSalt, saveInitialVector, webSite, attributionPage, testerPage, developerPage,
                   facebookPage, instagramPage, twitterPage, youtubeChannel, discordInvitation, appDetailsPage, games)
RECORD_DESCRIPTION(GameListing, gameName, androidBundleID, iOSAppID, status)

Settings& settings() {
  // Read on the first call; later calls return the same record, changes included.
  static Settings read = readSettings<Settings>("settings/settings.json");
  return read;
}

bool isRealAddress(const std::string& address) {
  const bool isWeb = address.find("://") != address.npos;
  const std::size_t before = address.find(isWeb ? "://" : "@");
  if (before == address.npos) return false;
  const std::string rest = address.substr(before + (isWeb ? 3 : 1));
  // Cut at the first slash, question mark or colon, so that a path, query or port doesn't hide the
  // ending tested below.
  const std::string host = rest.substr(0, rest.find_first_of("/?:"));
  return !host.empty() && !host.ends_with(".example");
}
