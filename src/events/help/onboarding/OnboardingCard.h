// The card on which a guide tells new players what to do next.
#pragma once

#include "ui/widgets/EditableButton.h"

class OnboardingCard : public Component {
 public:
  Ref<Rectangle> rectTransform;  // its own
  Ref<Image> character, bubble, target;
  Ref<Label> responseText, messageText;
  Ref<EditableButton> continueBtn;
  Ref<Button> closeBtn;  // says no; may be missing

  DESCRIBED(OnboardingCard)

 protected:
  void onCreated() override { rectTransform = object().find<Rectangle>(); }
};
