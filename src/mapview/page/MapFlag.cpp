#include "mapview/page/MapFlag.h"

#include "core/records/SeasonCareerData.h"

DESCRIPTION(MapFlag, Component, place, button, won, next, locked, numbers)

void MapFlag::show(int level, State_Chapter_Level state, bool isNext) {
  for (const Ref<Label>& number : numbers) number->text = text(level + 1);
  next->setActive(isNext);
  won->setActive(!isNext && state == State_Chapter_Level::finished);
  locked->setActive(!isNext && state != State_Chapter_Level::finished);
  if (isNext) object().setSiblingIndex(object().parent()->childCount());
}

void MapFlag::onCameraFrame() {
  const Ref<Camera> camera = Camera::main();
  if (!place || !camera) return;
  const Vector3 point = camera->worldToScreen(place->position());
  object().setPosition({point.x, point.y, 0});
}
