// Faults of the disk that last as long as the object does. They also work for root, whom permissions don't stop.
#pragma once

#include <filesystem>
#include <string>

#include "platform/services/Files.h"

// Replacing this file fails with "no space left".
struct NoRoomFor {
  const std::string temporary;

  explicit NoRoomFor(const std::string& path) : temporary(path + ".new") {
    platform::finishWriting();
    std::filesystem::create_symlink("/dev/full", temporary);
  }
  ~NoRoomFor() {
    platform::finishWriting();
    std::filesystem::remove(temporary);
  }
};

// Opening this file fails, although it could be replaced or renamed: a link to itself stands in its place.
struct ReadErrorIn {
  const std::string path;

  explicit ReadErrorIn(std::string file) : path(std::move(file)) {
    platform::finishWriting();
    std::filesystem::rename(path, path + ".hidden");
    std::filesystem::create_symlink(path, path);
  }
  ~ReadErrorIn() {
    platform::finishWriting();
    if (!std::filesystem::is_symlink(path)) return;  // it was replaced, so the original is lost
    std::filesystem::remove(path);
    std::filesystem::rename(path + ".hidden", path);
  }
};
