// The door panel of the cab. DoorScript shows it at a stop and colours its buttons.
#pragma once

#include "platform/interface/Image.h"
#include "platform/platform.h"

class TweenScale;

class DoorControl : public Component {
 public:
  Ref<SceneObject> container;
  List<Ref<Button>> DoorB;  // left, right
  Ref<SoundSource> doorSoundOpen;
  Ref<TweenScale> anim;  // the prompt
  List<Asset<Texture>> doorState;
  List<Color> doorStateStatus;  // of a button: normal, pressed, wrong

  DESCRIBED(DoorControl)
};
