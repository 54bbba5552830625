// File operations for data that the player must not lose: exclusive use of the data folder, transactions over several
// files, and reads that tell a missing file from an unreadable one.
#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "platform/basics/Error.h"

namespace platform {

// Locks the data folder until this process ends, then completes a transaction that the last run left unfinished.
// Returns false, without changing any file, if another process holds the lock.
bool lockDataFolder();

// An I/O or permission error. It says nothing about the file's content, so the file must not be replaced.
class UnreadableFile : public Error {
 public:
  using Error::Error;
};
// Returns nothing if the file doesn't exist. Throws UnreadableFile after three failed attempts.
std::optional<std::string> readFileIfPresent(const std::filesystem::path& path);

// Runs `changes` and commits all its writeFileSoon and deleteFileSoon calls as one transaction: after a kill or a power
// cut either all of them have happened or none. Calls may nest. What was written before an exception is committed.
void writeTogether(const std::function<void()>& changes);

// Stores the bytes beside `original` as "<name> damaged <date and time>", numbered if that name is taken.
void keepDamagedCopy(const std::filesystem::path& original, std::string bytes);

// For tests: drops all queued writes and stops the running transaction before its next file, as a kill does.
void abandonWrites();

}  // namespace platform
