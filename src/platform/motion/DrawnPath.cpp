/*
 * Keeps a row of copies of `mark` on the spline and shows those whose fraction lies between start
 * and end. A copy is made when it is first shown. Laid copies are placed again when the number of
 * marks or the spline's version changes.
 */
#include "platform/motion/DrawnPath.h"

#include <numbers>

namespace platform {

DESCRIPTION(DrawnPath, Component, spline, mark, marks, areTurned, start, end)

void DrawnPath::onLateFrame() {
  if (!spline || !mark) return;
  if (mark->findBelow<DrawnPath>(Among::all)) {  // it would copy itself endlessly
    mark = nullptr;
    throw Error(object().path() + ": the mark of a drawn path can't draw one itself");
  }
  marks = std::clamp(marks, 0, maxMarks);
  const bool haveMoved = laid_.count() != marks || spline->version() != version_;
  version_ = spline->version();
  // Surplus copies are destroyed before resize() forgets them.
  for (int i = marks; i < laid_.count(); ++i)
    if (laid_[i]) laid_[i]->destroy();
  laid_.resize(static_cast<std::size_t>(marks));

  for (int i = 0; i < marks; ++i) {
    const bool isShown = fractionOf(i) >= start && fractionOf(i) <= end;
    const bool isNew = isShown && !laid_[i];
    if (isNew) laid_[i] = mark->copy(object());
    if (!laid_[i]) continue;
    // Hidden copies move too, as showing them again doesn't place them.
    if (isNew || haveMoved) place(i);
    if (laid_[i]->isActive() != isShown) laid_[i]->setActive(isShown);
  }
}

// The middle of equal stretches: four marks lie at 0.125, 0.375, 0.625 and 0.875.
float DrawnPath::fractionOf(int i) const { return (static_cast<float>(i) + 0.5f) / static_cast<float>(marks); }

void DrawnPath::place(int i) {
  const auto [position, direction] = spline->sampleAt(spline->distanceAt(fractionOf(i)));
  laid_[i]->setPosition(position);
  if (areTurned)
    laid_[i]->setRotation(
        rotationAbout({0, 0, 1}, std::atan2(direction.y, direction.x) * 180 / std::numbers::pi_v<float>));
}

}  // namespace platform
