/*
 * Lets a swarm of icons burst from a point and fly to a target. Init must come first: it builds
 * the pool on first use, resets the icons and scatters them. FlyToLocation then sends them off
 * with random durations, and arrive handles the landing of each. Icon 0 is always shown, so the
 * sound and the arrival callback hang on it.
 */
#include "ui/overlay/FlyAnimation.h"

#include "core/utilities/Panels.h"
#include "platform/interface/Tweens.h"
#include "presentation/sound/TripVolumes.h"

DESCRIPTION(FlyAnimation, Component, refRect, canvasGroup, itemIcon, spred, container, audioSource, collectionSound)

namespace {

constexpr int iconWidth = 50;

// Divides by a whole number, keeping the proportions: a picture 128 wide is halved to 64, and one
// 40 wide stays as it is. Wider pictures end up from 50 to just under 100.
Vector2 iconSize(const Texture& picture) {
  Vector2 pixels{static_cast<float>(picture.width()), static_cast<float>(picture.height())};
  return pixels / static_cast<float>(std::max(picture.width() / iconWidth, 1));
}

}  // namespace

void FlyAnimation::Init(Asset<Texture> _icon, int _count, Vector2 _spawnPos) {
  OnStarted.removeAll();
  OnCompleteCustom.removeAll();
  panels::show(canvasGroup, true);
  if (!audioSource) audioSource = object().find<SoundSource>();
  if (!inited) makePool();
  int shown = std::clamp(_count, 1, maxCount);
  for (int i = 0; i < itemRects.count(); ++i) {
    // The pool is reused, so movements of an earlier flight must end before the icons are put
    // back. The scale is reset too, since DisapearAnimation shrinks it to 0.
    stopTweens(itemRects[i]);
    itemRects[i]->setAnchoredPosition(_spawnPos);
    itemRects[i]->setSize(iconSize(*_icon));
    itemRects[i]->object().setScale(1);
    itemImages[i]->texture = _icon;
    itemImages[i]->setEnabled(i < shown);
    // A single icon waits at the spawn point; only a group is scattered.
    if (i < shown && shown > 1)
      slideTo(itemRects[i], GetRandomPointInVector(spred->size(), _spawnPos, 1), rng().real(0, 1.5f),
              {.ease = Ease::outExpo, .snapToUnits = true});
  }
}

void FlyAnimation::makePool() {
  inited = true;
  for (int i = 0; i <= maxCount; ++i) {
    Ref<SceneObject> icon = itemIcon->object().copy(container);
    itemRects.add(icon->find<Rectangle>());
    itemImages.add(icon->find<Image>());
  }
  // The template goes once it has been copied, so the pool can be built only once; inited sees to
  // that.
  itemIcon->destroy();
}

Sequence FlyAnimation::FlyToLocation(Ref<SceneObject> _parent, std::function<void()> _onReached,
                                     std::function<void()> action, std::function<void()> _onComplete) {
  co_await seconds(1);
  firstArrival = action;
  Vector2 target = GetPosition(_parent);
  for (int i = 0; i < itemRects.count(); ++i)
    slideTo(itemRects[i], target, rng().real(0.75f, 1.5f),
            {.ease = Ease::inExpo, .snapToUnits = true, .then = {this, [this, i] { arrive(i); }}});
  if (_onReached) _onReached();
  // The longest flight takes 1.5 s, so all icons have landed before the completion callback runs
  // and the canvas is hidden.
  co_await seconds(2);
  if (_onComplete) _onComplete();
  panels::show(canvasGroup, false);
}

void FlyAnimation::arrive(int icon) {
  // Durations are random, so icon 0 need not land first. It restarts the sound, while the others
  // start it only if nothing is playing.
  if (icon == 0) {
    audioSource->stop();
    if (firstArrival) firstArrival();
  }
  if (!audioSource->isPlaying()) {
    audioSource->clip = collectionSound;
    audioSource->volume = musicSlider();
    audioSource->play();
  }
  itemImages[icon]->setEnabled(false);
}

Sequence FlyAnimation::DisapearAnimation() {
  co_await seconds(1.5f);
  for (int i = 0; i < itemImages.count(); ++i)
    scaleTo(&itemImages[i]->object(), 0, rng().real(0.5f, 1.5f),
            {.ease = Ease::inOutCirc, .then = {this, [this, i] { itemImages[i]->setEnabled(false); }}});
}

// Converts a place in the scene into an anchored position by moving a helper there and reading it
// back. This holds only if refRect shares the icons' parent and anchors.
Vector2 FlyAnimation::GetPosition(Ref<SceneObject> _origin) {
  Ref<Rectangle> widget = _origin->find<Rectangle>();
  refRect->object().setPosition(widget ? widget->centre() : _origin->position());
  return refRect->anchoredPosition();
}

// Spreads to both sides: a size of 200 by 100 at rate 1 reaches 200 left and right and 100 up and
// down.
Vector2 FlyAnimation::GetRandomPointInVector(Vector2 _vector2, Vector2 _startVector, float rate) {
  return _startVector - Vector2{rng().real(-rate, rate) * _vector2.x, rng().real(-rate, rate) * _vector2.y};
}
