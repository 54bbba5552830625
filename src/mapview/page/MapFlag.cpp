/*
 * Gives a level's flag one of three looks and keeps pinned widgets over their places as the camera
 * moves. Being next outweighs the level's state, so exactly one look is active.
 */
#include "mapview/page/MapFlag.h"

#include "core/records/SeasonCareerData.h"
#include "platform/interface/Tweens.h"

namespace {
constexpr float nod = 14;  // of the next level's pin, in canvas units
}

DESCRIPTION(PinnedToMap, Component, place)
DESCRIPTION(MapFlag, PinnedToMap, button, won, next, locked, numbers)

void MapFlag::show(int level, State_Chapter_Level state, bool isNext) {
  // Levels count from 0, but players see them from 1.
  for (const Ref<Label>& number : numbers) number->text = text(level + 1);
  next->setActive(isNext);
  won->setActive(!isNext && state == State_Chapter_Level::finished);
  locked->setActive(!isNext && state != State_Chapter_Level::finished);
  if (!isNext) return;
  object().setSiblingIndex(object().parent()->childCount());
  const Ref<Rectangle> pin = next->find<Rectangle>();
  slideTo(pin, pin->anchoredPosition() + Vector2{0, nod}, 0.7f, {.ease = Ease::inOutQuad, .pingPong = true});
}

void PinnedToMap::onCameraFrame() {
  const Ref<Camera> camera = Camera::main();
  if (!place || !camera) return;
  const Vector3 point = camera->worldToScreen(place->position());
  // The depth in point.z is dropped, so the widget stays in the plane z = 0.
  object().setPosition({point.x, point.y, 0});
}
