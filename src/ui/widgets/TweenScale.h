// Pops a widget in and out within about a frame, and wiggles it to draw the eye.
#pragma once

#include "platform/platform.h"

class TweenScale : public Component {
 public:
  static inline Event<> onCompleteCallBack;
  bool isClosed = false;

  void OnOpen();
  void OnOpen(Vector3 target);  // also activates the object
  void OnClose();
  void OnClose(Vector3 target);                      // deactivates the object 0.1 s later, in a pause too
  void OnComplete() { onCompleteCallBack.raise(); }  // the game does not use it
  Sequence Wiggle();

  DESCRIBED(TweenScale)

 private:
  void popIn(Vector3 target);
};

// Markers without behaviour. The game does not use them.
class TweenAlpha : public Component {
 public:
  DESCRIBED(TweenAlpha)
};

class TweenWiggle : public Component {
 public:
  static inline Event<> onCompleteCallBack;
  void WiggleNow() {}

  DESCRIBED(TweenWiggle)
};
