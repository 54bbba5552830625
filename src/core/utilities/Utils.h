// Interface and audio helpers: widget edges, canvas positions, scrolling to an item, and ducking. Of these the game
// uses only the last.
#pragma once

#include "platform/drawing/Camera.h"
#include "platform/interface/Canvas.h"
#include "platform/interface/Rectangle.h"
#include "platform/interface/ScrollView.h"
#include "platform/sound/SoundSource.h"

namespace KSUtils {

ENUM(TransformLerpEnum, Position, Rotation, Scale)
ENUM(Space, Local, World)

class Utils {
 public:
  // A widget's distances to its parent's edges.
  static void SetLeft(Ref<Rectangle> rt, float left);
  static void SetRight(Ref<Rectangle> rt, float right);
  static void SetTop(Ref<Rectangle> rt, float top);
  static void SetBottom(Ref<Rectangle> rt, float bottom);

  // Where a point of the world appears, in canvas units from the canvas's pivot.
  static Vector2 WorldToCanvasPosition(Ref<Canvas> canvas, Ref<Camera> camera, Vector3 position);
  static Rect RectTransformToScreenSpace(Ref<Rectangle> transform);

  // The scroll position (0 to 1) that centres a point or an item of the content.
  static Vector2 CalculateFocusedScrollPosition(Ref<ScrollView> scrollView, Vector2 focusPoint);
  static Vector2 CalculateFocusedScrollPosition(Ref<ScrollView> scrollView, Ref<Rectangle> item);
  static void FocusAtPoint(Ref<ScrollView> scrollView, Vector2 focusPoint);
  static void FocusOnItem(Ref<ScrollView> scrollView, Ref<Rectangle> item);
  static Sequence LerpToScrollPositionCoroutine(Ref<ScrollView> scrollView, Vector2 targetNormalizedPos, float speed);
  static Sequence FocusAtPointCoroutine(Ref<ScrollView> scrollView, Vector2 focusPoint, float speed);
  static Sequence FocusOnItemCoroutine(Ref<ScrollView> scrollView, Ref<Rectangle> item, float speed);

  // Moves an object to a point, or to another object; only positions.
  static Sequence Lerp(Ref<SceneObject> from, Vector3 toVector, Ref<SceneObject> to, float time,
                       TransformLerpEnum transformLerpEnum, Space space);
  // Ducks the second source while the first plays; runs until stopped.
  static Sequence SetAudioSourcePriority(Ref<SoundSource> source1, Ref<SoundSource> source2, float maxVolume,
                                         float minVolume);
};

}  // namespace KSUtils
