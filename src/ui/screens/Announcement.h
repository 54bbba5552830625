// The news carousel of the main menu: a strip of cards with a dot for each. It moves on by itself every 5 s.
#pragma once

#include "platform/interface/ScrollView.h"
#include "platform/platform.h"
#include "ui/widgets/EditableButton.h"

class Announcement : public Component {
 public:
  static constexpr int neighbour = -1;  // in place of a card's index

  Ref<Button> left, right;
  Ref<ScrollView> scrollRect;  // its horizontal bar holds the position: 0 the first card, 1 the last
  List<Ref<EditableButton>> allCards, circles;
  List<Asset<Texture>> circleState;  // a dot's picture: normal, current
  List<Color> circleHighlight;       // its colour
  float currentValue = 0.25f;        // the bar's distance from one card to the next
  int scrollCount = 0;               // the card that the next automatic step shows
  SequenceHandle scrollWhatNew;

  void AutoScroll();  // starts the 5 s anew
  void SetCard(int index);
  // Moves to card `count`, or for `neighbour` by the bar's handle in that direction (true: on).
  void SwitchCard(bool direction, int count, bool isclicked);
  void ListenerMethod(Vector2 position);  // follows the scroll view
  void SetCircles(int current);
  void ResetRange(int count);  // sets scrollCount; wraps to the first card

  DESCRIBED(Announcement)

 protected:
  void onStart() override;

 private:
  int shownCard() const;
  void stepByArrow(bool direction);
  Sequence advanceForever();
};
