/*
 * Moves a clip's time on once a frame and has the object's PoseMixer show the pose at that time.
 * play() only prepares this; the pose changes with the next advance(), which advanceAll() calls
 * for the enabled players.
 */
#include "platform/motion/ClipPlayer.h"

#include "platform/basics/Log.h"
#include "platform/motion/ActiveList.h"

namespace platform {

DESCRIPTION(ClipPlayer, Component, clips, clip, time, speed, repeats, playsWhenShown, play, playClip, stop)

namespace {
ActiveList<ClipPlayer> players;
}

void ClipPlayer::advanceAll() {
  players.each([](ClipPlayer& player) { player.advance(frameTime()); });
}

void ClipPlayer::onEnabled() {
  players.add(this);
  // Has to come before play(), which uses the mixer.
  mixer_ = PoseMixer::of(object());
  if (playsWhenShown) play();
}
void ClipPlayer::onDisabled() {
  players.remove(this);
  playing_ = false;
}

void ClipPlayer::play() {
  auto now = clips ? clips->find(clip) : nullptr;
  if (!now) return warnOnce(object().path() + ": there is no clip \"" + clip + "\" to play");
  if (!active()) return;
  if (speed < 0 && time <= 0) time = now->length;
  if (speed >= 0 && time >= now->length) time = 0;
  playing_ = true;
  mixer_->rebind();
}

void ClipPlayer::playClip(const std::string& name) {
  clip = name;
  time = 0;
  play();
}

void ClipPlayer::stop() {
  playing_ = false;
  time = 0;
}

void ClipPlayer::advance(float seconds) {
  auto now = playing_ && clips ? clips->find(clip) : nullptr;
  if (!now) return;
  time += speed * seconds;
  if (repeats && now->length > 0) {
    // Wraps in both directions: with a length of 2, 2.5 becomes 0.5 and -0.5 becomes 1.5.
    time -= now->length * std::floor(time / now->length);
  } else if ((speed < 0 && time <= 0) || (speed >= 0 && time >= now->length)) {
    // Lands exactly on the end; show() below still runs, so the last pose is seen.
    time = speed < 0 ? 0 : now->length;
    playing_ = false;
  }
  mixer_->show(now, time);
}

}  // namespace platform
