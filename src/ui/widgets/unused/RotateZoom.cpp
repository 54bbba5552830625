/*
 * Turns an object with one finger and scales it with two. onLateFrame stores the finger's x, and
 * turn compares it with the x of the next frame to get the direction. m_inc counts the frames with
 * one finger and returns to 0 only when no finger is left.
 */
#include "ui/widgets/unused/RotateZoom.h"

#include "platform/interface/Input.h"

DESCRIPTION(RotateZoom, Component, m_objecttorotate, m_minScale, m_maxScale)

namespace {

constexpr int ignoredFrames = 10;
constexpr float dragSpeed = 200;  // degrees a second

// Whole pixels, so a shift from 100.2 to 100.9 counts as no movement. Needs at least one touch.
float firstFingerX() { return std::trunc(touches()[0].position.x); }

}  // namespace

void RotateZoom::onFrame() {
  if (touches().empty()) m_inc = 0;
  if (!m_objecttorotate) return;
  if (touches().count() == 1) turn();
  if (touches().count() == 2) pinch();
}

void RotateZoom::onLateFrame() {
  if (m_inc >= ignoredFrames && !touches().empty()) m_firstpoint = firstFingerX();
}

void RotateZoom::turn() {
  if (m_inc == 0) m_firstpoint = m_secondpoint = firstFingerX();
  // Skips the first 10 frames, which leaves time for a second finger to land before anything
  // turns.
  if (++m_inc <= ignoredFrames) return;
  m_secondpoint = firstFingerX();
  if (m_firstpoint == m_secondpoint) return;
  // Only the direction of the drag matters, not its length: moving right turns by a negative
  // angle.
  m_objecttorotate->turn({0, m_firstpoint > m_secondpoint ? 1.0f : -1.0f, 0}, dragSpeed * frameTime());
}

void RotateZoom::pinch() {
  const Touch &a = touches()[0], &b = touches()[1];
  const float apart = std::hypot(a.position.x - b.position.x, a.position.y - b.position.y);
  if (a.phase == TouchPhase::began || b.phase == TouchPhase::began) {
    initialFingersDistance = apart;
    initialScale = m_objecttorotate->scale();
  } else if ((a.phase == TouchPhase::moved || b.phase == TouchPhase::moved) && initialFingersDistance > 0) {
    auto scaled = [&](float axis) {
      // Works from the scale at the start of the pinch, so steps do not add up: scale 1 with
      // fingers going from 200 to 300 apart gives 1.5. Each axis is limited by itself.
      return std::min<float>(std::max<float>(axis * apart / initialFingersDistance, m_minScale), m_maxScale);
    };
    m_objecttorotate->setScale({scaled(initialScale.x), scaled(initialScale.y), scaled(initialScale.z)});
  }
}
