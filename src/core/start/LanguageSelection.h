// The player picks the game's language. A button's place in the list is the language that it stands for. The screen
// opens over the first menu by itself until a language has been confirmed.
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
  // The same for a player who comes back to it: their language stays.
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
