// The card of one season: its poster and its progress. The lobby has one for each season, and the main menu shows the
// season under way on one.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

class LobbySampleCard : public Component {
 public:
  Ref<Button> chapterBtn;
  Ref<CanvasGroup> shadow, unlockNow;
  Ref<Image> seasonPoster, seasonTitle, selectionColor;
  Ref<Label> seasonName, remainingNumber;
  Ref<Image> remainingBar;
  Ref<CanvasGroup> goingOn, locked, completed;  // at most one of them shows
  Ref<Label> goingOnText;                       // "New" until a level has been won

  void showSeason(int season);  // name and pictures
  // Fades a group over 0.5 s. It takes touches if `isInteract` is set.
  void CanvasGroupStatus(Ref<CanvasGroup> group, float range, bool rayCast, bool isInteract);

  DESCRIBED(LobbySampleCard)
};
