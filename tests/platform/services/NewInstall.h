// An install of its own for one test: an empty data folder that is gone afterwards.
#pragma once

#include <stdlib.h>

#include <filesystem>
#include <set>
#include <string>

#include "platform/services/DeviceIdentifier.h"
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
    std::filesystem::remove_all(folder + "-backup");
  }

  // The contents of the files in a subfolder that were kept as damaged.
  std::multiset<std::string> damagedCopies(const std::string& subfolder = "") const {
    platform::finishWriting();
    std::multiset<std::string> contents;
    for (const auto& entry : std::filesystem::directory_iterator(folder + subfolder))
      if (entry.path().filename().string().find(" damaged ") != std::string::npos)
        contents.insert(platform::readFile(entry.path()));
    return contents;
  }

  // Waits for queued writes, then forgets all that is cached in memory, as at the next start of the game.
  void restart() {
    platform::useDataFolder("/nowhere");
    platform::preferences::has("");
    platform::device::identifierCopies();
    platform::useDataFolder(folder);
  }
};
