/*
 * Keeps two lists under one mutex: the notices told in this run, and those still waiting to be
 * shown. Showing a notice takes it from the second list alone, so tellPlayer still recognises it
 * and drops a repeat.
 */
#include "core/saves/PlayerNotices.h"

#include <mutex>

namespace {
std::mutex mutex;  // write errors are reported by the file writer's thread
List<PlayerNotice> told, waiting;
}  // namespace

void tellPlayer(const PlayerNotice& notice) {
  std::lock_guard lock(mutex);
  if (told.contains(notice)) return;
  told.add(notice);
  waiting.add(notice);
}

void tellPlayerAgain(const PlayerNotice& notice) {
  std::lock_guard lock(mutex);
  if (!waiting.contains(notice)) waiting.add(notice);
}

void withdrawPlayerNotice(const PlayerNotice& notice) {
  std::lock_guard lock(mutex);
  // A notice that was already shown stays in `told`; one withdrawn unseen can be told anew.
  if (waiting.remove(notice)) told.remove(notice);
}

std::optional<PlayerNotice> takePlayerNotice() {
  std::lock_guard lock(mutex);
  if (waiting.empty()) return {};
  // Taken out before the loop, so it is not merged with itself.
  PlayerNotice notice = waiting.takeFirst();
  for (const PlayerNotice& other : waiting)
    if (other.title == notice.title) notice.about.addAll(other.about);
  std::erase_if(waiting, [&](const PlayerNotice& other) { return other.title == notice.title; });
  return notice;
}

void forgetPlayerNotices() {
  std::lock_guard lock(mutex);
  told.clear();
  waiting.clear();
}
