// Widgets that play by themselves once they are shown. Without pictures they do nothing. The game does not
// use them.
#pragma once

#include "platform/interface/Image.h"
#include "platform/platform.h"

class TweenBase;
class UIElement;

// An endless flip-book.
class SpriteAnimation : public Component {
 public:
  List<Asset<Texture>> sprites;
  Ref<Image> targetImage;
  float timeDelay = 0.1f;  // seconds per picture

  DESCRIBED(SpriteAnimation)

 protected:
  void onStart() override { start(play()); }

 private:
  Sequence play();
};

// A half-transparent wall of station pictures; every second a random tile fades in with a new one.
class TileShow : public Component {
 public:
  List<Ref<Image>> images;
  List<Asset<Texture>> stationImages;
  int temp = 0;  // the tile that is fading in

  DESCRIBED(TileShow)

 protected:
  void onStart() override { start(play()); }

 private:
  Sequence play();
};

// Moves a group of widgets in.
class ThoughtController : public Component {
 public:
  Ref<TweenBase> tweenBase;
  List<Ref<UIElement>> allElements;

  DESCRIBED(ThoughtController)

 protected:
  void onStart() override;
};
