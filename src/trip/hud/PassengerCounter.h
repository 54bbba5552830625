// The number of passengers, shown while the doors are open, with an arrow for everyone who boards or alights.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/platform.h"

class PassengerCounter : public Component {
 public:
  Ref<SceneObject> parent;  // the panel
  Ref<Label> count;
  Ref<Image> up, down;
  std::array<Color, 3> colors;  // of the number: after a fall, unused, after a rise

  int currentPassengerCount = 0;  // people, as last given; each stands for several passengers
  Ref<CanvasGroup> countRectTransform, upRectTransform, downRectTransform;

  void PassengerCountEnable();    // the doors have opened
  void PassengerCountDisplaed();  // they have closed
  // Takes the number of people in the train; `isAddingOnly` for someone who boards. Ignored unless the doors are open.
  void UpdateValue(int newValue, bool isAddingOnly);
  void UpdateNegativeValue();  // someone alights

  DESCRIBED(PassengerCounter)

 protected:
  void onStart() override;

 private:
  void flashArrow(bool rising);
  void showCount();

  int shownPerPerson_ = 3;  // drawn anew at each stop
};
