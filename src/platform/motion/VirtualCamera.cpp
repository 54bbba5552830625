/*
 * Moves real cameras to the view of the virtual camera that was enabled last. Virtual cameras
 * enter and leave a shared list as they are enabled and disabled, and its last entry is the chosen
 * one. Once a frame filmAll has each enabled brain compare that choice with its live camera, start
 * a cut or a blend if they differ, film the live camera and apply the result to its own object.
 */
#include "platform/motion/VirtualCamera.h"

#include "platform/drawing/Camera.h"
#include "platform/motion/ActiveList.h"
#include "platform/motion/Ease.h"

namespace platform {

DESCRIPTION(VirtualCamera, Component, fieldOfView, far, lookAt, follow, followOffset, damping, track, trackPosition,
            trackUnit, shake, shakeSpeed)
DESCRIPTION(CameraBrain, Component, blend, blendSeconds)

namespace {

ActiveList<CameraBrain> brains;
List<VirtualCamera*> shown;  // in order of activation

// The interpolation factor for exponential damping that settles in about `damping` seconds.
float dampingFactor(float damping, float seconds) { return damping > 0 ? 1 - std::exp(-4.6f * seconds / damping) : 1; }

float distanceOn(const Spline& track, float position, TrackUnit unit) {
  if (unit == TrackUnit::fraction) return track.distanceAt(position);
  // An empty track returns here, as the index of its last point would be -1.
  if (unit == TrackUnit::metres || track.pointCount() == 0) return position;
  // Clamps to the points that exist. With five points, 2.5 gives the distance halfway between
  // points 2 and 3, and 9 gives that of point 4. The max avoids dividing by zero on a track of one
  // point.
  float last = static_cast<float>(track.pointCount() - 1), at = clamp01(position / std::max(last, 1.0f)) * last;
  int point = static_cast<int>(at), next = std::min(point + 1, track.pointCount() - 1);
  return blend(track.distanceOf(point), track.distanceOf(next), at - static_cast<float>(point));
}

// Two sine waves of unrelated frequencies, as cheap noise.
float sway(float time, float phase) {
  // The weights add up to 1, so the result stays between -1 and 1.
  return 0.6f * std::sin(time * 2.1f + phase) + 0.4f * std::sin(time * 4.9f + 2 * phase);
}

VirtualCamera::View mix(const VirtualCamera::View& from, const VirtualCamera::View& to, float share) {
  return {blend(from.position, to.position, share), blend(from.rotation, to.rotation, share),
          blend(from.fieldOfView, to.fieldOfView, share), blend(from.far, to.far, share)};
}

}  // namespace

void VirtualCamera::onEnabled() { shown.add(this); }
void VirtualCamera::onDisabled() {
  shown.remove(this);
  // When enabled again, the camera then jumps to its goal instead of drifting there from an old
  // position.
  followed_ = nullptr;
}
// When the newest camera is disabled, the one activated before it takes over again.
Ref<VirtualCamera> VirtualCamera::chosen() { return shown.empty() ? nullptr : shown.back(); }

// The position is settled first, because looking at the target depends on it. Shake changes only
// the returned view: in the transform it would add up and disturb the damping of the next frame.
VirtualCamera::View VirtualCamera::film(float seconds) {
  rollOrFollow(seconds);
  SceneObject& me = object();
  if (lookAt) me.lookAt(lookAt->position());
  View view{me.position(), me.rotation(), fieldOfView, far};
  if (shake > 0) {
    shaken_ += seconds * shakeSpeed;
    // The offset is along the camera's own axes. A shake of 1 moves it by at most 0.1 units per
    // axis and turns it by at most 2 degrees.
    view.position += view.rotation * Vector3{sway(shaken_, 1), sway(shaken_, 2), 0} * (0.1f * shake);
    view.rotation =
        view.rotation * rotationOf(Vector3{sway(shaken_, 3), sway(shaken_, 4), sway(shaken_, 5)} * (2 * shake));
  }
  return view;
}

void VirtualCamera::rollOrFollow(float seconds) {
  SceneObject& me = object();
  if (track) {
    me.setPosition(track->positionAt(distanceOn(*track, trackPosition, trackUnit)));
  } else if (follow) {
    Quaternion turned = follow->rotation();
    Vector3 goal = follow->position() + turned * followOffset;
    Vector3 behind = turned.inverse() * (goal - me.position());  // in the target's space
    // Damping applies only if this target was already followed; a new one is reached at once. With
    // a damping of 1 s, a frame of 0.1 s closes about 37% of the gap on that axis.
    if (follow == followed_)
      behind = {behind.x * dampingFactor(damping.x, seconds), behind.y * dampingFactor(damping.y, seconds),
                behind.z * dampingFactor(damping.z, seconds)};
    me.setPosition(me.position() + turned * behind);
    followed_ = follow;
  }
}

void CameraBrain::filmAll() {
  brains.each([](CameraBrain& brain) { brain.film(); });
}

void CameraBrain::onEnabled() {
  brains.add(this);
  // Without a live camera the next film() calls change(), and with shows_ false that is a cut, not
  // a blend from a stale view.
  live_ = before_ = nullptr;
  shows_ = false;
}

void CameraBrain::onDisabled() { brains.remove(this); }

void CameraBrain::film() {
  Ref<VirtualCamera> chosen = VirtualCamera::chosen();
  if (!chosen) return;
  if (chosen != live_) change(chosen);
  view_ = live_->film(frameTime());
  if (blended_ < 1) {
    // Without before_, from_ stays fixed for the rest of the blend.
    if (before_) from_ = before_->film(frameTime());
    blended_ = std::min(blended_ + frameTime() / blendSeconds, 1.0f);
    view_ = mix(from_, view_, eased(Ease::inOutQuad, blended_));
  }
  show(view_);
}

void CameraBrain::change(Ref<VirtualCamera> to) {
  // An interrupted blend continues from its current view; otherwise the old camera keeps moving during the blend.
  before_ = blended_ >= 1 ? live_ : nullptr;
  // Must precede the next film(), which overwrites the last view shown.
  from_ = view_;
  live_ = to;
  blended_ = shows_ && blend == CameraBlend::easeInOut && blendSeconds > 0 ? 0 : 1;
  shows_ = true;
}

void CameraBrain::show(const VirtualCamera::View& view) {
  SceneObject& me = object();
  me.setPosition(view.position);
  // Tilt is added only here and never stored in view_, so a blend that starts from view_ doesn't
  // apply it twice.
  me.setRotation(view.rotation * rotationOf({-tilt, 0, 0}));
  if (Ref<Camera> camera = me.find<Camera>()) {
    camera->fieldOfView = view.fieldOfView;
    camera->far = view.far;
  }
}

}  // namespace platform
