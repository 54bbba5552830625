/*
 * Moves a strip of cards on by timer, arrow or drag. The scroll bar's value is the one record of
 * the position: the shown card is worked out from it, and so are the dots and the timer's next
 * card whenever the view moves. An arrow tap or a drag begins the timer's wait again.
 */
#include "ui/screens/Announcement.h"

#include "ui/ScreenTools.h"

DESCRIPTION(Announcement, Component, left, right, scrollRect, allCards, circles, circleState, circleHighlight,
            currentValue, SetCard, SwitchCard, AutoScroll)

void Announcement::onStart() {
  screens::onTap(left, this, [this] { stepByArrow(false); });
  screens::onTap(right, this, [this] { stepByArrow(true); });
  scrollRect->moved.add(this, [this](Vector2 position) {
    ListenerMethod(position);
    // ListenerMethod has just set scrollCount to the shown card; this moves it on by one, or back
    // to the first after the last.
    ResetRange(neighbour);
    if (scrollRect->isDragged()) AutoScroll();
  });
  SetCard(0);
  ResetRange(neighbour);
  AutoScroll();
}

void Announcement::AutoScroll() {
  scrollWhatNew.stop();
  // The running sequence is stopped first, so that no more than one timer turns the cards.
  scrollWhatNew = start(advanceForever());
}

Sequence Announcement::advanceForever() {
  while (true) {
    co_await seconds(5);
    // A strip that is being dragged is left alone, and another full 5 s pass before the next try.
    if (scrollRect->isDragged()) continue;
    SetCard(scrollCount);
    ResetRange(neighbour);
  }
}

void Announcement::SetCard(int index) {
  scrollRect->horizontalBar->setValue(currentValue * static_cast<float>(index));
  SetCircles(index);
}

void Announcement::stepByArrow(bool direction) {
  const int cards = allCards.count();
  // Adding cards - 1 steps back without going below zero: with 5 cards, card 0 leads to (0 + 4) %
  // 5 = 4.
  SwitchCard(direction, (shownCard() + (direction ? 1 : cards - 1)) % cards, true);
}

void Announcement::SwitchCard(bool direction, int count, bool isclicked) {
  ScrollBar& bar = *scrollRect->horizontalBar;
  if (count == neighbour)
    bar.setValue(bar.value() + (direction ? bar.handleSize() : -bar.handleSize()));
  else
    bar.setValue(currentValue * static_cast<float>(count));
  // At the bar's end the product equals the number of cards, one past the last dot, hence the
  // limit: 1 * 5 gives 5, which becomes 4.
  SetCircles(std::min(truncated(bar.value() * static_cast<float>(allCards.count())), allCards.count() - 1));
  ResetRange(count);
  if (isclicked) AutoScroll();
}

int Announcement::shownCard() const {
  constexpr float tolerance = 0.01f;  // the view may come to rest a fraction of a pixel short of a card
  // With a distance of 0.25, a bar resting at 0.499 gives 1.996, which alone would be cut to card
  // 1; the tolerance lifts it to 2.006 and so to card 2.
  return truncated(scrollRect->horizontalBar->value() / currentValue + tolerance);
}

void Announcement::ListenerMethod(Vector2 /*position*/) {
  scrollCount = shownCard();
  SetCircles(scrollCount);
}

void Announcement::SetCircles(int current) {
  for (int i = 0; i < circles.count(); ++i) {
    circles[i]->icon->texture = circleState[i == current];
    circles[i]->icon->color = circleHighlight[i == current];
  }
}

void Announcement::ResetRange(int count) {
  scrollCount = count == neighbour ? scrollCount + 1 : count;
  if (scrollCount >= allCards.count()) scrollCount = 0;
}
