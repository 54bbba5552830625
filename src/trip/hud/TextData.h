// One slot of the driving HUD.
#pragma once

#include "platform/interface/Image.h"
#include "platform/platform.h"

class TweenScale;

ENUM(TextTypes, currentspeedLimit, trainSpeed, upcomingStation, upcomingSignal, upcomingSwitch, upcomingLimit, time,
     passengerDoor, aiTrain, station, none)

class TextData : public Component {
 public:
  TextTypes type_ = TextTypes::none;
  Ref<SceneObject> container;  // its own object unless another is named
  Ref<Image> icon;
  Ref<Label> label, value, unit;
  List<Ref<Label>> additionalText;
  List<Ref<Image>> indication;
  Ref<TweenScale> tween;        // its object shrinks during a pause
  Ref<CanvasGroup> hiddenItem;  // faded to hide the slot
  Ref<CanvasGroup> hoverItem;   // dimmed by rank in the list of what lies ahead

  float currentValue = 0;  // the number that `value` shows

  // Writes the text with this key into `value`. {0} is the number, {1} the name, and {2} the number as metres. Does
  // nothing if key and number are those already shown.
  void Show(std::string_view key, int number, const std::string& name = {});
  bool Shows(std::string_view key, int number) const;

  DESCRIBED(TextData)

 protected:
  void onCreated() override;

 private:
  std::string shownKey_, pattern_;  // the key, and its text in the player's language
};
