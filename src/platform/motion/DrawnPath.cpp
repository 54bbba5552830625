#include "platform/motion/DrawnPath.h"

namespace platform {

DESCRIPTION(DrawnPath, Component, spline, mark, marks, start, end)

void DrawnPath::onLateFrame() {
  if (!spline || !mark) return;
  marks = std::clamp(marks, 0, maxMarks);
  if (laid_.count() != marks || spline->version() != version_) layMarks();
  for (int i = 0; i < laid_.count(); ++i) {
    bool shown = fractionOf(i) >= start && fractionOf(i) <= end;
    if (laid_[i] && laid_[i]->isActive() != shown) laid_[i]->setActive(shown);
  }
}

float DrawnPath::fractionOf(int i) const { return (static_cast<float>(i) + 0.5f) / static_cast<float>(marks); }

void DrawnPath::layMarks() {
  if (mark->findBelow<DrawnPath>(Among::all)) {  // it would copy itself endlessly
    mark = nullptr;
    throw Error(object().path() + ": the mark of a drawn path can't draw one itself");
  }
  while (laid_.count() > marks) {
    if (laid_.back()) laid_.back()->destroy();
    laid_.pop_back();
  }
  while (laid_.count() < marks) laid_.add(mark->copy(object()));
  for (int i = 0; i < laid_.count(); ++i)
    if (laid_[i]) laid_[i]->setPosition(spline->positionAt(spline->distanceAt(fractionOf(i))));
  version_ = spline->version();
}

}  // namespace platform
