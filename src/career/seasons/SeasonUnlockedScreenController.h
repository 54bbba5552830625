// The pop-up for a price in gems that the player cannot pay. It lies on the menu dialog's layer, and offers the store
// and a way to play on: the open season, or the career.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "ui/ScreenType.h"

// One offer.
class SeasonGemsSampleCard : public Component {
 public:
  Ref<Image> unlockIconImage, unlockChapterImage;
  Ref<Label> messageText, buttonText;
  Ref<Button> mechanismBtn;

  DESCRIBED(SeasonGemsSampleCard)
};

class SeasonUnlockedScreenController : public Component {
 public:
  Ref<CanvasGroup> insufficientGems;  // the panel
  Ref<SceneObject> dialogBox;         // the dialog's own box, hidden while the pop-up takes its place
  Ref<Label> shortfall;               // the price and the player's gems
  Ref<Button> closeBtn;
  Ref<SeasonGemsSampleCard> gotoStoreBtn, seasonCardBtn, challengeCardBtn;
  Ref<CanvasGroup> seasonCard, challengeCard;

  // `screenNames`: seasonChapter offers the open season, any other the career. `isClosedCompletely` is false if a
  // prompt on the dialog's layer is to stay when the pop-up closes.
  void Initialized(ScreenNames screenNames, bool isClosedCompletely, int price);
  void CloseAllScreen(bool isClosedCompletely);
  void hide();             // only the panel
  void giveWayToDialog();  // at once

  DESCRIBED(SeasonUnlockedScreenController)

 protected:
  void onStart() override { giveWayToDialog(); }

 private:
  void goToStore();
  void offerSeason();
  void continueSeason();
  void leaveFor(ScreenNames screen);
};
