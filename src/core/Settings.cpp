#include "core/Settings.h"

RECORD_DESCRIPTION(Settings, supportAddress, storePage, endOfTripStorePage, timeServer, featureFeed, versionList,
                   contentMirrors, saveSalt, saveInitialVector)

const Settings& settings() {
  static const Settings read = [] {
    Settings settings;
    try {
      std::string name = "settings/settings.json";
      auto file = AssetFile::parse(name, readAssetBytes(name).value_or(""));
      Settings::staticType().readFields(&settings, file->content());
    } catch (const Error& error) {
      logError(error.what());
    }
    return settings;
  }();
  return read;
}
