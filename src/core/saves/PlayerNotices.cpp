#include "core/saves/PlayerNotices.h"

namespace {
List<PlayerNotice> told, waiting;
}

void tellPlayer(const PlayerNotice& notice) {
  if (told.contains(notice)) return;
  told.add(notice);
  waiting.add(notice);
}

std::optional<PlayerNotice> takePlayerNotice() {
  if (waiting.empty()) return {};
  return waiting.takeFirst();
}
