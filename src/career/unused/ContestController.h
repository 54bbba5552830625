// A card for the menu that plays the top-speed contest in one tap, past the chapter list. The game does not use it.
#pragma once

#include "career/CareerVocabulary.h"

class EditableButton;

class ContestController : public Component {
 public:
  Ref<EditableButton> contest;
  Ref<CanvasGroup> contestCanvasGroup;  // covers the menu until the trip's loading screen shows

  void PlayCompetitiveLevel();  // asks for a sign-in first
  void PlayNow(CareerGenerationType kind);
  void SignedIn();

  DESCRIBED(ContestController)

 protected:
  void onStart() override { start(appear()); }

 private:
  Sequence appear();  // once the app's analytics are ready
};
