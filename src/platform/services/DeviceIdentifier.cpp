/*
 * Finds the identifier in its two stored places, or makes a random one, and keeps the result in
 * one Identity for the current data folder. identity reads the copies, and the public functions
 * start from it. storeChosen writes both places together, but only once both could be read. A
 * confirmed identifier takes precedence over the copies found.
 */
#include "platform/services/DeviceIdentifier.h"

#include <sys/random.h>

#include <algorithm>

#include "platform/services/Device.h"
#include "platform/services/Files.h"
#include "platform/services/Preferences.h"
#include "platform/services/PreferencesFile.h"
#include "platform/services/SafeFiles.h"

namespace platform::device {

namespace {

constexpr const char* preferenceKey = "device";

struct Identity {
  std::string folder;
  // Starting as incomplete makes the first call of identity read the copies.
  IdentifierCopies copies{.complete = false};
  std::string chosen;
  bool confirmed = false;

  std::string file() const { return folder + "/device"; }
};

void addCopy(IdentifierCopies& copies, const std::string& value) {
  // Missing or damaged copies are dropped here, so values holds only identifiers of 32 lower-case
  // hexadecimal digits.
  const bool wellFormed = value.size() == 32 && value.find_first_not_of("0123456789abcdef") == std::string::npos;
  if (wellFormed && std::ranges::count(copies.values, value) == 0) copies.values.push_back(value);
}

// Reads the copies once for each data folder, and again while one of them is unreadable.
Identity& identity() {
  static Identity known;
  // A new data folder resets everything, including chosen and confirmed.
  if (known.folder != dataFolder()) known = {dataFolder()};
  if (known.copies.complete) return known;
  known.copies.complete = preferences::isFileReadable();
  try {
    addCopy(known.copies, readFileIfPresent(known.file()).value_or(""));
  } catch (const UnreadableFile&) {
    known.copies.complete = false;
  }
  addCopy(known.copies, preferences::getText(preferenceKey));
  return known;
}

std::string randomIdentifier() {
  unsigned char bytes[16];
  if (getrandom(bytes, sizeof bytes, 0) != sizeof bytes) throw Error("the system has no random numbers");
  std::string digits;
  for (unsigned char byte : bytes) digits += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
  return digits;
}

void storeChosen(Identity& known) {
  // An unreadable copy may hold a different identifier, so nothing is written over it.
  if (!known.copies.complete) return;
  std::optional<std::string> stored = readFileIfPresent(known.file());
  writeTogether([&] {
    // The old content is set aside before the new one replaces it, in the same group of writes.
    if (stored && *stored != known.chosen) keepDamagedCopy(known.file(), *stored);
    if (stored != known.chosen) writeFileSoon(known.file(), known.chosen);
    preferences::set(preferenceKey, known.chosen);
  });
  addCopy(known.copies, known.chosen);
}

}  // namespace

std::string identifier() {
  Identity& known = identity();
  if (known.confirmed) return known.chosen;
  // The file's copy was added first, so it wins over a differing one in the preferences.
  if (!known.copies.values.empty()) return known.copies.values.front();
  // chosen stays in memory even when it can't be stored yet, so repeated calls give the same
  // identifier instead of a new random one.
  if (known.chosen.empty()) known.chosen = randomIdentifier();
  storeChosen(known);
  return known.chosen;
}

IdentifierCopies identifierCopies() { return identity().copies; }

void confirmIdentifier(const std::string& identifier) {
  Identity& known = identity();
  if (known.confirmed) return;
  known.chosen = identifier;
  storeChosen(known);
  // Set last, so that if storing throws, a later call can try again.
  known.confirmed = true;
}

}  // namespace platform::device
