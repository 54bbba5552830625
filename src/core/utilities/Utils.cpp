#include "core/utilities/Utils.h"

namespace KSUtils {

void Utils::SetLeft(Ref<Rectangle> rt, float left) {
  rt->setOffsets({left, rt->lowerLeftOffset().y}, rt->upperRightOffset());
}
void Utils::SetRight(Ref<Rectangle> rt, float right) {
  rt->setOffsets(rt->lowerLeftOffset(), {-right, rt->upperRightOffset().y});
}
void Utils::SetTop(Ref<Rectangle> rt, float top) {
  rt->setOffsets(rt->lowerLeftOffset(), {rt->upperRightOffset().x, -top});
}
void Utils::SetBottom(Ref<Rectangle> rt, float bottom) {
  rt->setOffsets({rt->lowerLeftOffset().x, bottom}, rt->upperRightOffset());
}

Vector2 Utils::WorldToCanvasPosition(Ref<Canvas> canvas, Ref<Camera> camera, Vector3 position) {
  Vector3 view = camera->worldToView(position);
  Ref<Rectangle> area = canvas->object().find<Rectangle>();
  return (Vector2{view.x, view.y} - area->pivot()) * area->size();
}

Rect Utils::RectTransformToScreenSpace(Ref<Rectangle> transform) {
  Vector3 scale = transform->object().worldScale(), position = transform->object().position();
  Vector2 size = transform->size() * Vector2{scale.x, scale.y};
  return {position.x - size.x / 2, position.y - size.y / 2, size.x, size.y};
}

Vector2 Utils::CalculateFocusedScrollPosition(Ref<ScrollView> scrollView, Vector2 focusPoint) {
  const Rectangle& content = *scrollView->content;
  Vector2 view = content.object().parent()->find<Rectangle>()->size();
  Vector2 scale{content.object().scale().x, content.object().scale().y};
  Vector2 size = content.size() * scale, focus = focusPoint * scale, position = scrollView->position();
  if (scrollView->horizontal && size.x > view.x) position.x = clamp01((focus.x - view.x * 0.5f) / (size.x - view.x));
  if (scrollView->vertical && size.y > view.y) position.y = clamp01((focus.y - view.y * 0.5f) / (size.y - view.y));
  return position;
}

Vector2 Utils::CalculateFocusedScrollPosition(Ref<ScrollView> scrollView, Ref<Rectangle> item) {
  const Rectangle& content = *scrollView->content;
  Vector3 centre = content.object().toLocal(item->centre());
  return CalculateFocusedScrollPosition(scrollView, Vector2{centre.x, centre.y} + content.size() * content.pivot());
}

void Utils::FocusAtPoint(Ref<ScrollView> scrollView, Vector2 focusPoint) {
  scrollView->setPosition(CalculateFocusedScrollPosition(scrollView, focusPoint));
}

void Utils::FocusOnItem(Ref<ScrollView> scrollView, Ref<Rectangle> item) {
  scrollView->setPosition(CalculateFocusedScrollPosition(scrollView, item));
}

Sequence Utils::LerpToScrollPositionCoroutine(Ref<ScrollView> scrollView, Vector2 target, float speed) {
  Vector2 initial = scrollView->position();
  for (float t = 0; t < 1; t += speed * realFrameTime()) {
    scrollView->setPosition(initial + (target - initial) * (1 - (1 - t) * (1 - t)));
    co_await nextFrame;
  }
  scrollView->setPosition(target);
}

Sequence Utils::FocusAtPointCoroutine(Ref<ScrollView> scrollView, Vector2 focusPoint, float speed) {
  co_await LerpToScrollPositionCoroutine(scrollView, CalculateFocusedScrollPosition(scrollView, focusPoint), speed);
}

Sequence Utils::FocusOnItemCoroutine(Ref<ScrollView> scrollView, Ref<Rectangle> item, float speed) {
  co_await LerpToScrollPositionCoroutine(scrollView, CalculateFocusedScrollPosition(scrollView, item), speed);
}

Sequence Utils::Lerp(Ref<SceneObject> from, Vector3 toVector, Ref<SceneObject> to, float time,
                     TransformLerpEnum transformLerpEnum, Space space) {
  if (transformLerpEnum != TransformLerpEnum::Position) co_return;
  bool inWorld = space == Space::World;
  auto place = [&](const Ref<SceneObject>& object) { return inWorld ? object->position() : object->localPosition(); };
  Vector3 begin = place(from), end = to ? place(to) : toVector;
  for (float f = 0; f <= 0.99f;) {
    f += frameTime() / time;
    Vector3 now = begin + (end - begin) * std::min(f, 1.0f);
    inWorld ? from->setPosition(now) : from->setLocalPosition(now);
    co_await nextFrame;
  }
}

Sequence Utils::SetAudioSourcePriority(Ref<SoundSource> source1, Ref<SoundSource> source2, float maxVolume,
                                       float minVolume) {
  constexpr float step = 0.1f;
  while (true) {
    if (source1->isPlaying()) {
      if (source2->volume > minVolume) source2->volume -= step;
    } else if (source2->volume < maxVolume) {
      source2->volume += step;
    }
    co_await nextFrame;
  }
}

}  // namespace KSUtils
