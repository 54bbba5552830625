#include "core/saves/PlayerNotices.h"

#include <mutex>

namespace {
std::mutex mutex;  // the disk's troubles come from another thread
List<PlayerNotice> told, waiting;
}  // namespace

void tellPlayer(const PlayerNotice& notice) {
  std::lock_guard lock(mutex);
  if (told.contains(notice)) return;
  told.add(notice);
  auto same = std::ranges::find(waiting, notice.title, &PlayerNotice::title);
  if (same == waiting.end())
    waiting.add(notice);
  else
    same->about.addAll(notice.about);
}

std::optional<PlayerNotice> takePlayerNotice() {
  std::lock_guard lock(mutex);
  if (waiting.empty()) return {};
  return waiting.takeFirst();
}

void forgetPlayerNotices() {
  std::lock_guard lock(mutex);
  told.clear();
  waiting.clear();
}
