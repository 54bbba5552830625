// What the game has to tell the player outside of any screen: a damaged save, a full disk. Each notice waits until a
// screen can show it, and comes once in a run.
#pragma once

#include <optional>

#include "platform/platform.h"

struct PlayerNotice {
  std::string title, text, about;  // keys of texts; "about" stands where the text has "{0}"
  bool operator==(const PlayerNotice&) const = default;
};

void tellPlayer(const PlayerNotice& notice);
// The next notice that nobody has shown yet. It counts as shown from now on.
std::optional<PlayerNotice> takePlayerNotice();
