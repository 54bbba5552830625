// What the game has to tell the player outside of any screen: a damaged save, a full disk. Each notice waits until a
// screen can show it, and comes once in a run.
#pragma once

#include <optional>

#include "platform/platform.h"

// All are keys of texts.
struct PlayerNotice {
  std::string title, text;
  List<std::string> about;  // listed where the text has "{0}"
  bool operator==(const PlayerNotice&) const = default;
};

// Waiting notices of the same title become one.
void tellPlayer(const PlayerNotice& notice);
// The next notice that nobody has shown yet. It counts as shown from now on.
std::optional<PlayerNotice> takePlayerNotice();
void forgetPlayerNotices();  // a new run of the game
