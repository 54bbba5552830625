// Messages for the player that belong to no screen: a damaged save, a full disk. Each waits until the alert window can
// show it, and is shown once in a run.
#pragma once

#include <optional>

#include "platform/platform.h"

// All fields are text keys.
struct PlayerNotice {
  std::string title, text;
  List<std::string> about;  // listed in place of the text's "{0}"
  bool operator==(const PlayerNotice&) const = default;
};

// May be called from any thread.
void tellPlayer(const PlayerNotice& notice);
// For the answer to something that the player has just tried: shown even if it was shown before.
void tellPlayerAgain(const PlayerNotice& notice);
// For a problem that has gone away: the notice is not shown if it is still waiting.
void withdrawPlayerNotice(const PlayerNotice& notice);
// Removes and returns the oldest waiting notice, merged with all others of the same title.
std::optional<PlayerNotice> takePlayerNotice();
void forgetPlayerNotices();  // for a new run of the game
