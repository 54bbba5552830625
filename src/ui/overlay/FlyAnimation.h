// The layer on which reward icons burst out of a point and fly to a counter.
#pragma once

#include <functional>

#include "platform/interface/Image.h"
#include "platform/sound/SoundSource.h"

class FlyAnimation : public Component {
 public:
  static constexpr int maxCount = 30;

  Ref<Rectangle> refRect;  // converts positions
  Ref<CanvasGroup> canvasGroup;
  Ref<Image> itemIcon;   // the icons are copies of it
  Ref<Rectangle> spred;  // icons burst up to its size away
  Ref<SceneObject> container;
  Ref<SoundSource> audioSource;
  Asset<SoundClip> collectionSound;
  List<Ref<Rectangle>> itemRects;  // the pool, made for the first flight
  List<Ref<Image>> itemImages;
  bool inited = false;
  Event<> OnCompleteCustom, OnStarted;

  void Init(Asset<Texture> _icon, int _count, Vector2 _spawnPos);  // the burst
  // The icons leave after 1 s (`_onReached`), the first arrives (`action`), and 3 s after the call the layer is hidden
  // (`_onComplete`). Each function may be empty.
  Sequence FlyToLocation(Ref<SceneObject> _parent, std::function<void()> _onReached, std::function<void()> action,
                         std::function<void()> _onComplete);
  Sequence DisapearAnimation();  // shrinks the icons away instead; the game does not use it

  Vector2 GetPosition(Ref<SceneObject> _origin);  // as an anchored position on this layer
  static Vector2 GetRandomPointInVector(Vector2 _vector2, Vector2 _startVector, float rate);

  DESCRIBED(FlyAnimation)

 private:
  void makePool();
  void arrive(int icon);

  std::function<void()> firstArrival;
};
