// The door panel of the cab. DoorScript shows it at a stop and colours its buttons.
//
// Each button lies on that side of the picture where its doors are: the two change places while the camera looks
// against the direction of travel.
#pragma once

#include "platform/interface/Image.h"
#include "platform/platform.h"
#include "platform/sound/SoundClip.h"

class LocalizedText;
class TweenScale;

class DoorControl : public Component {
 public:
  Ref<SceneObject> container;
  List<Ref<Button>> DoorB;  // left, right
  Ref<SoundSource> doorSoundOpen;
  List<Asset<SoundClip>> hingedSounds, slidingSounds;  // opening, closing
  Ref<TweenScale> anim;                                // the prompt, with the buttons on it
  Ref<LocalizedText> title;                            // of the prompt
  List<Asset<Texture>> doorState;
  List<Color> doorStateStatus;  // of a button: normal, pressed, wrong

  List<Ref<Image>> arrows;     // on the buttons, pointing outwards
  bool changedPlaces = false;  // the left doors' button is on the right

  void paint(int button, int colorIndex) const;
  void askToClose(bool asked) const;  // false: to open
  void sayBoarding() const;
  // Shown, or gone so lately that a finger may still be on its way to a button.
  bool hasJustLeft() const;

  DESCRIBED(DoorControl)

 protected:
  void onLateFrame() override;

 private:
  bool isPressed() const;
  void changePlaces();
  void say(const char* words) const;

  double lastOffered_ = -INFINITY;  // real time
};
