// A question with three answers, of which one is right. A wrong one leaves, and the question stays.
#pragma once

#include "platform/platform.h"

ENUM(ChooseMiniGameOptions, Option_None, Option_Wrong1, Option_Wrong2, Option_Correct)

class Choose3MiniGame : public Component {
 public:
  Ref<Label> question;
  Ref<Button> wrongButton1, wrongButton2, correctButton;
  Ref<SceneObject> miniGameCanvas;

  ChooseMiniGameOptions optionState = ChooseMiniGameOptions::Option_None;  // pressed last; the mission clears it

  void Init();

  DESCRIBED(Choose3MiniGame)

 protected:
  void onFrame() override;

 private:
  Sequence ShakeAndHide(Ref<Button> button);
  Sequence ShowCorrectAnswerAnimation();
};
