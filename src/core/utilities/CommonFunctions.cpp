/*
 * Implements helpers of two kinds: plain functions that finish at once, and sequences that change
 * an object a little, wait, and go on until a condition holds. The fades, ScaleRoutine and
 * ShakeRoutine set an exact final value after their loops, since a loop's last step rarely lands
 * on it. Progress is kept in local variables of the sequence, so stopping one midway leaves its
 * target as the last step set it.
 */
#include "core/utilities/CommonFunctions.h"

#include <cfloat>

#include "core/utilities/Panels.h"
#include "platform/interface/Tweens.h"

// Panels --------------------------------------------------------------------------------------------------------------

void CommonFunctions::CanVasUpdate(float canvasValue, Ref<CanvasGroup> canvasGroup, float timerValue) {
  panels::fadeTo(canvasGroup, canvasValue, timerValue);
}

void CommonFunctions::CanVasUpdate(Ref<CanvasGroup> canvasGroup, bool interactable) {
  if (!canvasGroup) return;
  canvasGroup->interactable = canvasGroup->blocksTouches = interactable;
}

void CommonFunctions::CanvasUpdate(Ref<CanvasGroup> canvasGroup, bool shown) { panels::show(canvasGroup, shown); }

void CommonFunctions::SetCanvasGroupStatus(Ref<CanvasGroup> canvasGroup, bool status) {
  panels::showAtOnce(canvasGroup, status);
}

// Arithmetic ----------------------------------------------------------------------------------------------------------

float CommonFunctions::Remap(float value, float from1, float to1, float from2, float to2) {
  return remap(value, from1, to1, from2, to2);
}

float CommonFunctions::RemapClamped(float value, float from1, float to1, float from2, float to2) {
  float mapped = remap(value, from1, to1, from2, to2);
  if (mapped < from2) return from2;
  return mapped > to2 ? to2 : mapped;
}

float CommonFunctions::InverseLerp(float x, float a, float b) { return (x - a) / (b - a); }

Vector3 CommonFunctions::ClampVector(Vector3 target, Vector3 min, Vector3 max) {
  auto within = [](float value, float min, float max) { return value < min ? min : std::min(value, max); };
  return {within(target.x, min.x, max.x), within(target.y, min.y, max.y), within(target.z, min.z, max.z)};
}

bool CommonFunctions::Approximately(Vector3 a, Vector3 b) {
  auto near = [](float a, float b) {
    // The tolerance grows with the values: around 1000 it is about 0.001. The tiny second term
    // keeps it above 0, as the strict comparison would otherwise find two zeros unequal.
    return std::abs(b - a) < std::max(0.000001f * std::max(std::abs(a), std::abs(b)), 8 * FLT_TRUE_MIN);
  };
  return near(a.x, b.x) && near(a.y, b.y) && near(a.z, b.z);
}

float CommonFunctions::Round(float value, int digits) {
  // With -2 digits m is 0.01, so 1234 becomes 12.34, then 12, then 1200.
  float m = std::pow(10.0f, static_cast<float>(digits));
  return std::nearbyint(value * m) / m;
}

// Objects -------------------------------------------------------------------------------------------------------------

void CommonFunctions::ResetTransformWithoutScale(Ref<SceneObject> x) {
  x->setAngles({});
  x->setLocalPosition({});
}

void CommonFunctions::SetParent_Reset_Position_Rotation(Ref<SceneObject> target, Ref<SceneObject> parent) {
  // The parent comes first, since the local position set afterwards is relative to it.
  target->setParent(parent);
  ResetTransformWithoutScale(target);
}

void CommonFunctions::SetParent_ResetTransform_UnsetParent(Ref<SceneObject> target, Ref<SceneObject> parent) {
  SetParent_Reset_Position_Rotation(target, parent);
  target->setParent(nullptr);
}

void CommonFunctions::SetParent_ResetTransform_SetPreviousParent(Ref<SceneObject> target, Ref<SceneObject> parent) {
  Ref<SceneObject> previous = target->parent();
  // Read before the move, as it counts places under the old parent.
  int place = target->siblingIndex();
  SetParent_Reset_Position_Rotation(target, parent);
  target->setParent(previous);
  target->setSiblingIndex(place);
}

void CommonFunctions::GroupByParent(Ref<SceneObject> parent, const List<Ref<SceneObject>>& children) {
  for (const Ref<SceneObject>& child : children) {
    if (child)
      child->setParent(parent);
    else
      logError("Children array has null elements");
  }
}

Ref<SceneObject> CommonFunctions::GroupByNewParent(const std::string& parentName,
                                                   const List<Ref<SceneObject>>& objects) {
  Ref<SceneObject> parent = SceneObject::make(parentName);
  Vector3 sum;
  for (const Ref<SceneObject>& object : objects)
    if (object) sum += object->position();
  // The parent takes its place before the children are attached, so moving it doesn't move them:
  // objects at x 2 and 6 put it at 4. An empty list is left out, as it would divide by 0.
  if (!objects.empty()) parent->setPosition(sum / static_cast<float>(objects.count()));
  GroupByParent(parent, objects);
  return parent;
}

void CommonFunctions::SetParentByName(const std::string& parentName, Ref<SceneObject> obj) {
  if (Ref<SceneObject> parent = findObject(parentName))
    obj->setParent(parent);
  else
    logError("No gameobject found in that name!");
}

Ref<SceneObject> CommonFunctions::FindChild(Ref<SceneObject> parent, const std::string& childPath) {
  Ref<SceneObject> child = parent->child(childPath);
  if (!child) logError("Child : " + childPath + " not found in parent : " + parent->name() + "!");
  return child;
}

void CommonFunctions::DestroyAllChild(Ref<SceneObject> parent) {
  for (const Ref<SceneObject>& child : parent->children()) child->destroy();
}

void CommonFunctions::DestroyAllChildImmediate(Ref<SceneObject> parent) {
  for (const Ref<SceneObject>& child : parent->children())
    if (child) child->destroyNow();
}

// Fades ---------------------------------------------------------------------------------------------------------------

Sequence CommonFunctions::ImageFadeIn(Ref<Image> image, float speed, bool setActive) {
  return RawImageFadeIn(image, 30 * speed, setActive);
}

Sequence CommonFunctions::RawImageFadeIn(Ref<Image> image, float speed, bool setActive) {
  image->object().setActive(setActive);
  // Starts from 0 whatever alpha the image had. The speed is alpha per second, so 2 takes half a
  // second; it must be above 0, or the loop never ends.
  for (float alpha = 0; alpha < 0.99f;) {
    alpha += frameTime() * speed;
    image->color.a = std::min(alpha, 1.0f);
    co_await nextFrame;
  }
  image->color.a = 1;
}

Sequence CommonFunctions::ImageFadeOut(Ref<Image> image, float speed, bool setActive) {
  for (float alpha = 1; alpha > 0.01f;) {
    alpha -= frameTime() * speed;
    image->color.a = std::max(alpha, 0.0f);
    co_await nextFrame;
  }
  image->color.a = 0;
  // Set only now, so that false hides the object after the fade and not before it.
  image->object().setActive(setActive);
}

Sequence CommonFunctions::CanvasGroupFadeIn(Ref<CanvasGroup> group, float speed, bool setActive, bool touchable) {
  if (!group) throw Error("Canvas Group");
  group->object().setActive(setActive);
  CanVasUpdate(group, touchable);
  for (float alpha = 0; alpha < 0.99f;) {
    alpha += frameTime() * speed;
    group->alpha = alpha;
    co_await nextFrame;
  }
  // The alpha isn't limited in the loop and may pass 1 by part of a step, as from 0.98 to 1.03.
  group->alpha = 1;
}

Sequence CommonFunctions::CanvasGroupFadeOut(Ref<CanvasGroup> group, float speed, bool setActive, bool touchable) {
  if (!group) throw Error("Canvas Group");
  for (float alpha = 1; alpha > 0.01f;) {
    alpha -= frameTime() * speed;
    group->alpha = alpha;
    co_await nextFrame;
  }
  group->alpha = 0;
  group->object().setActive(setActive);
  CanVasUpdate(group, touchable);
}

Sequence CommonFunctions::AudioSourceFade(Ref<SoundSource> audioSource, float volumeToFadeTo, float duration) {
  float from = audioSource->volume;
  // With a duration of 0 the loop is skipped, so nothing is divided by 0 and the volume jumps to
  // its goal.
  for (float elapsed = 0; elapsed < duration;) {
    elapsed += frameTime();
    audioSource->volume = blend(from, volumeToFadeTo, elapsed / duration);
    co_await nextFrame;
  }
  audioSource->volume = volumeToFadeTo;
}

// Motion --------------------------------------------------------------------------------------------------------------

Vector3 CommonFunctions::SmoothFollow(Vector3 current, Vector3 target, float lerpAmount) {
  // Each call covers a share of the remaining way: from 0 towards 10, an amount of 0.2 gives 2,
  // then 3.6.
  return blend(current, target, lerpAmount);
}

Vector3 CommonFunctions::SpringFollowSpeed(Vector3 speed, Vector3 current, Vector3 target, float lerpAmount) {
  // At rest and 10 away, with an amount of 0.2, the wanted speed is 5 and the new one 1. Much of
  // the old speed is carried over, so the mover gathers speed and can overshoot.
  return blend(speed, (target - current) * 0.5f, lerpAmount);
}

Sequence CommonFunctions::SpringMovement(Ref<SceneObject> mover, Ref<SceneObject> target, bool isSpring, float speed) {
  Vector3 velocity;
  // Both positions are read anew each frame, so a moving target is followed. Once within 0.01 the
  // mover is left where it stands, without being set on the target.
  while (distance(mover->position(), target->position()) > 0.01f) {
    Vector3 from = mover->position(), to = target->position();
    if (isSpring) {
      // The stored velocity stays free of `speed`, which scales only the step taken. Without the
      // spring, `speed` is the share of the remaining way covered each frame.
      velocity = SpringFollowSpeed(velocity, from, to, 0.2f);
      mover->setPosition(SpringFollow(velocity * speed, from));
    } else {
      mover->setPosition(SmoothFollow(from, to, speed));
    }
    co_await nextFrame;
  }
}

Sequence CommonFunctions::MovementFunction(Ref<SceneObject> movObjPos, Ref<SceneObject> startPosLevelStatus,
                                           Ref<SceneObject>, float durationUnit, Ease leanTweenType) {
  // The motion runs by itself; the wait below only lasts as long, so that a caller can go on when
  // it should be over.
  moveTo(movObjPos, startPosLevelStatus->localPosition(), durationUnit, {.ease = leanTweenType});
  co_await seconds(durationUnit);
}

Sequence CommonFunctions::ScaleRoutine(float time, Ref<SceneObject> target, bool scaleIn) {
  // Active from the start, so that growing and shrinking are both seen. A time of 0 skips the loop
  // and goes straight to the final scale.
  target->setActive(true);
  float from = scaleIn ? 0 : 1, to = scaleIn ? 1 : 0;
  target->setScale(from);
  for (float elapsed = 0; elapsed < time; elapsed += frameTime()) {
    target->setScale(blend(from, to, elapsed / time));
    co_await nextFrame;
  }
  target->setScale(to);
  if (!scaleIn) target->setActive(false);
}

// Follows four parabolas for x from 0 to 1. The first reaches 1 at x = 1/2.75; the later ones dip
// to 0.75, 0.9375 and 0.984375, so each rebound is a quarter as deep as the one before, and x = 1
// gives 1.
float CommonFunctions::EaseOutBounce(float x) {
  constexpr float n = 7.5625f, d = 2.75f;
  if (x < 1 / d) return n * x * x;
  if (x < 2 / d) return n * (x - 1.5f / d) * (x - 1.5f / d) + 0.75f;
  if (x < 2.5f / d) return n * (x - 2.25f / d) * (x - 2.25f / d) + 0.9375f;
  return n * (x - 2.625f / d) * (x - 2.625f / d) + 0.984375f;
}

Sequence CommonFunctions::EaseOutBounceRoutine(float time, Ref<SceneObject> target) {
  co_await nextFrame;
  target->setScale(0);
  for (float remaining = time; remaining > 0; remaining -= frameTime()) {
    // With a time of 2 and 1.5 remaining, x is 0.25 and the scale about 0.47.
    target->setScale(EaseOutBounce(1 - remaining / time));
    co_await nextFrame;
  }
}

Sequence CommonFunctions::BounceEffectRoutine(float shakeTime, Ref<SceneObject> target) {
  co_await nextFrame;
  while (shakeTime > 0) {
    // Time is taken off at double rate, so a shakeTime of 3 lasts about 1.5 seconds. The scale
    // swings between 0.8 and 1.6.
    shakeTime -= 2 * frameTime();
    target->setScale(0.8f + 0.8f * (0.5f + 0.5f * std::sin(pi * shakeTime)));
    co_await nextFrame;
  }
}

Sequence CommonFunctions::ShakeRoutine(Ref<SceneObject> target, float shakeDuration, float shakeAmount,
                                       float decreaseFactor) {
  co_await nextFrame;
  Vector3 rest = target->localPosition();
  float step = frameTime();
  while (shakeDuration > 0) {
    // Offsets are taken from the resting place and not from the last one, so the object can't
    // drift away.
    target->setLocalPosition(rest + rng().insideSphere() * shakeAmount);
    shakeDuration -= frameTime() * decreaseFactor;
    co_await seconds(step);
  }
  target->setLocalPosition(rest);
}

Sequence CommonFunctions::TileTextureCoroutine(Asset<Material> material, float speed, bool xTiling, bool yTiling,
                                               float xDirection, float yDirection) {
  // Read once, so an offset set elsewhere in the meantime is overwritten.
  Vector2 offset = material->offset();
  while (true) {
    if (xTiling) offset.x += frameTime() * speed * xDirection;
    if (yTiling) offset.y += frameTime() * speed * yDirection;
    material->setOffset(offset);
    co_await nextFrame;
  }
}
