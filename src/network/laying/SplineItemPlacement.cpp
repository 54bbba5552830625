/*
 * Moves the control points of resultSpline: placeBeside() puts them to the right of the source's
 * points, and climb() rewrites only their heights. placeBeside() takes the height from the source
 * as well, so running it after climb() undoes the climb.
 */
#include "network/laying/SplineItemPlacement.h"

DESCRIPTION(SplineItemPlacement, Component, sourceSpline, resultSpline, temp, ofset, minHeight, maxHeight, startPoint,
            endPoint, setObjects, setHeight)

Sequence SplineItemPlacement::placeBeside() {
  for (int i = 0; i < resultSpline->pointCount(); ++i) {
    temp->position = sourceSpline->distanceOf(i);
    // The follower has to take up its new position before right() is read, or the offset would
    // point the way of the previous one.
    temp->refresh();
    resultSpline->controlPoint(i)->setPosition(sourceSpline->controlPoint(i)->position() +
                                               temp->object().right() * ofset);
  }
  resultSpline->refresh();
  co_await nextFrame;
  logNote("different Splines assigned");
}

Sequence SplineItemPlacement::climb() {
  int points = resultSpline->pointCount();
  float perHeight = (maxHeight - minHeight) / static_cast<float>(points);
  logNote("perHeight: " + text(perHeight));
  for (int i = 0; i < points; ++i) {
    Vector3 place = resultSpline->controlPoint(i)->localPosition();
    place.y = i < startPoint ? minHeight
              : i < endPoint ? minHeight + perHeight * static_cast<float>(i - startPoint)
                             : maxHeight;
    resultSpline->controlPoint(i)->setLocalPosition(place);
  }
  co_await nextFrame;
}
