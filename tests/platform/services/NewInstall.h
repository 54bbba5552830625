// An install of its own for one test: an empty data folder that is gone afterwards.
#pragma once

#include <stdlib.h>

#include <filesystem>
#include <string>

#include "platform/services/Files.h"
#include "platform/services/Preferences.h"

struct NewInstall {
  std::string before = platform::dataFolder();
  std::string folder;

  NewInstall() {
    char name[] = "/tmp/installXXXXXX";
    folder = mkdtemp(name);
    platform::useDataFolder(folder);
  }
  ~NewInstall() {
    platform::useDataFolder(before);
    std::filesystem::remove_all(folder);
  }

  // What was kept in memory is forgotten, as at the next start of the game.
  void restart() {
    platform::useDataFolder("/nowhere");
    platform::preferences::has("");
    platform::useDataFolder(folder);
  }
};
