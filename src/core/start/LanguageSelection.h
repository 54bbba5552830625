// The language screen. A button's index is its language's number. It opens over the first menu until a language has
// been confirmed.
#pragma once

#include "platform/interface/Control.h"
#include "ui/ScreenType.h"

class LanguageSelection : public ScreenType {
 public:
  Color sel, unSel;
  List<Ref<Button>> Language;
  Ref<Button> confirm;
  Ref<SceneObject> container;
  bool awaitingResponse = false;

  // Shows the screen. The default language is in force until another is picked.
  void Initiate();
  // Shows the screen again, keeping the player's language.
  void Reopen();
  bool isAsking() const { return container->isActive() || firstQuestion.running(); }
  void ChangeButtonColor(int j);
  void LanguageSelectionFunc(int k);
  void ConfirmLanguageSelection();

  DESCRIBED(LanguageSelection)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence askOnFirstStart();
  void close();

  SequenceHandle firstQuestion;
};
