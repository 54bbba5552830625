// General helpers: showing and hiding panels, arithmetic, shuffles and reparenting, and sequences that fade, move,
// scale and shake (started by the caller).
#pragma once

#include "platform/drawing/Camera.h"
#include "platform/drawing/Material.h"
#include "platform/interface/Canvas.h"
#include "platform/interface/Image.h"
#include "platform/motion/Ease.h"
#include "platform/platform.h"
#include "platform/sound/SoundSource.h"

// Groups static functions and keeps no data, so calls affect each other only through the objects
// passed in: two sequences that fade or move the same object overwrite each other's values.
class CommonFunctions {
 public:
  // Panels ----------------------------------------------------------------------------------------------------------
  // Fades a panel to an alpha; at once it takes touches exactly when that isn't 0.
  static void CanVasUpdate(float canvasValue, Ref<CanvasGroup> canvasGroup, float timerValue);
  static void CanVasUpdate(Ref<CanvasGroup> canvasGroup, bool interactable);
  // The same to 1 or 0 over 0.25 s.
  static void CanvasUpdate(Ref<CanvasGroup> canvasGroup, bool _canvasGroup);
  static void CanvasUpdate(bool _canvasGroup, Ref<CanvasGroup> _canvas) { CanvasUpdate(_canvas, _canvasGroup); }

  // Arithmetic ------------------------------------------------------------------------------------------------------
  static float Remap(float value, float from1, float to1, float from2, float to2);  // not clamped
  // 15 between 10 and 20 gives 0.5, and 25 gives 1.5. If a equals b, it divides by 0.
  static float InverseLerp(float x, float a, float b);                              // not clamped
  // Each axis has a tolerance relative to its own size, so a small value doesn't pass for zero:
  // 0.0001 and 0 differ.
  static bool Approximately(Vector3 a, Vector3 b);
  static float Round(float value, int digits);  // halves to even; negative digits round tens, hundreds ...
  static bool Random() { return rng().integer(0, 2) == 0; }

  // Shuffles in place.
  template <class T>
  static List<T>& Randomize(List<T>& list) {
    // Works from the end: with four items, k comes from 0 to 3 and its item goes to place 3, then
    // from 0 to 2 for place 2. This relies on integer() leaving out its upper bound. Lists of none
    // or one stay as they are.
    for (int n = list.count(); n > 1;) {
      int k = rng().integer(0, n);
      --n;
      std::swap(list[n], list[k]);
    }
    return list;
  }
  // A shuffled copy.
  template <class T>
  static List<T> Randomized(const List<T>& list) {
    std::vector<std::pair<int, T>> keyed;
    // Keys come from a range 100 times the count, 0 to 499 for five items, so that equal keys are
    // rare.
    for (const T& item : list) keyed.emplace_back(rng().integer(0, list.count() * 100), item);
    // Sorts by key alone, so T needs no order of its own; items with equal keys keep their order.
    std::ranges::stable_sort(keyed, {}, &std::pair<int, T>::first);
    List<T> shuffled;
    for (auto& [key, item] : keyed) shuffled.add(std::move(item));
    return shuffled;
  }

  // Objects ---------------------------------------------------------------------------------------------------------
  static void ResetTransformWithoutScale(Ref<SceneObject> x);
  // Parents the object and resets its local position and rotation, keeping its scale.
  static void SetParent_Reset_Position_Rotation(Ref<SceneObject> targetTransform, Ref<SceneObject> parent);
  // Empty entries are logged and skipped; the rest are still parented.
  static void GroupByParent(Ref<SceneObject> parent, const List<Ref<SceneObject>>& children);
  // Logs an error if there is none.
  static Ref<SceneObject> FindChild(Ref<SceneObject> parent, const std::string& childPath);
  static void DestroyAllChild(Ref<SceneObject> parent);
  static void DestroyAllChildImmediate(Ref<SceneObject> parent);

  // Sequences: fades ------------------------------------------------------------------------------------------------
  static Sequence ImageFadeIn(Ref<Image> image, float speed, bool setActive);
  // Here `speed` is the alpha lost per second, while ImageFadeIn multiplies its speed by 30: 3
  // here matches 0.1 there.
  static Sequence ImageFadeOut(Ref<Image> image, float speed, bool setActive);
  static Sequence RawImageFadeIn(Ref<Image> image, float speed, bool setActive);
  // Both canvas fades throw if the group is empty. Here the object and its touches are switched
  // before the fade.
  static Sequence CanvasGroupFadeIn(Ref<CanvasGroup> canvasGroup, float speed, bool setActive,
                                    bool interactableAndBocksRaycast);
  // setActive and the touch setting take effect once the panel is clear; until then it keeps its
  // former ones.
  static Sequence CanvasGroupFadeOut(Ref<CanvasGroup> canvasGroup, float speed, bool setActive,
                                     bool interactableAndBocksRaycast);

  // Sequences: motion -----------------------------------------------------------------------------------------------
  static Vector3 SmoothFollow(Vector3 current, Vector3 target, float lerpAmount);
  // Returns the new speed, to be passed in again at the next step; SpringFollow turns it into a
  // position.
  static Vector3 SpringFollowSpeed(Vector3 speed, Vector3 current, Vector3 target, float lerpAmount);
  static Vector3 SpringFollow(Vector3 speed, Vector3 current) { return current + speed; }
  static Sequence SpringMovement(Ref<SceneObject> thisTransform, Ref<SceneObject> targetTransform, bool isSpring,
                                 float speed);
  static Sequence ScaleRoutine(float time, Ref<SceneObject> targetTransform, bool scaleIn);
  static float EaseOutBounce(float x);
  // `decreaseFactor` shortens the shake and doesn't weaken it: with 2 the duration is used up
  // twice as fast. It must be above 0, or the shake never ends.
  static Sequence ShakeRoutine(Ref<SceneObject> targetTransform, float shakeDuration, float shakeAmount,
                               float decreaseFactor);

  // The game does not use these --------------------------------------------------------------------------------------
  static void SetCanvasGroupStatus(Ref<CanvasGroup> canvasgroup, bool status);  // at once
  // Needs from2 to be no greater than to2. 15 mapped from 0..10 to 0..100 is 150 and comes back as
  // 100.
  static float RemapClamped(float value, float from1, float to1, float from2, float to2);
  static Vector3 ClampVector(Vector3 target, Vector3 min, Vector3 max);
  // The original must not be empty, since it is dereferenced.
  template <class T>
  static Ref<T> CopyComponent(const Ref<T>& original, Ref<SceneObject> destination) {
    return destination->addCopyOf(*original).template as<T>();
  }
  static void ResetTransform(Ref<SceneObject> x) { x->resetTransform(); }
  // Gives the object the transform of `parent`, then makes it a root or returns it to its previous parent.
  static void SetParent_ResetTransform_UnsetParent(Ref<SceneObject> target, Ref<SceneObject> parent);
  // Restores the place among the siblings as well.
  static void SetParent_ResetTransform_SetPreviousParent(Ref<SceneObject> target, Ref<SceneObject> parent);
  static Ref<SceneObject> GroupByNewParent(const std::string& parentName, const List<Ref<SceneObject>>& objects);
  static void SetParentByName(const std::string& parentName, Ref<SceneObject> obj);
  static void SetLayerToSceneObject(Ref<SceneObject> object, int layer) { object->setLayerBelow(layer); }
  static Sequence RawImageFadeOut(Ref<Image> image, float speed, bool setActive) {
    return ImageFadeOut(image, speed, setActive);
  }
  static Sequence AudioSourceFade(Ref<SoundSource> audioSource, float volumeToFadeTo, float duration);
  static Sequence MovementFunction(Ref<SceneObject> movObjPos, Ref<SceneObject> startPosLevelStatus,
                                   Ref<SceneObject> endPosLevelStatus, float durationUnit, Ease leanTweenType);
  static Sequence EaseOutBounceRoutine(float time, Ref<SceneObject> targetTransform);
  static Sequence BounceEffectRoutine(float shakeTime, Ref<SceneObject> targetTransform);
  // Shakes the object that carries the camera, so its children shake as well.
  static Sequence CameraShakeRoutine(Ref<Camera> cam, float shakeDuration, float shakeAmount, float decreaseFactor) {
    return ShakeRoutine(cam->object(), shakeDuration, shakeAmount, decreaseFactor);
  }
  // Runs without end, until it is stopped. The directions are factors on the speed, so -1 reverses
  // an axis and 0 halts it.
  static Sequence TileTextureCoroutine(Asset<Material> material, float speed, bool xTiling, bool yTiling,
                                       float xDirection, float yDirection);
};
